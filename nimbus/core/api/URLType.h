/*
 * Describes the requests of the feature as constant rows: a path, the kind of toast on failure,
 * rule bits and the words for a lost answer. `post`, `change` and `empty` begin a row, and the
 * other helpers take a row by value and return it altered, so they can be nested and can derive
 * one row from another. Callers pass a row to `NimbReqHandler::call`, whose wording reads the
 * toast and the words. A row that is built from another must stand after it, as constant
 * initialisers need its value.
 */
#pragma once
#include "foundation/api/Operation.h"

// The requests of the feature, each with the fields that its caller gives. What refuses says why, unless the caller
// does.
namespace kx::nimbus::URLType {

// The rules that `post` and `change` start from. Altering them touches the rows made by either,
// and UserProfileImageChange, which spells its rules out.
constexpr unsigned Usual = AsIs;
// The row names no service and no words of its own. `addressOf` then leaves the path as it is, and
// a lost answer is explained with the general network text unless `perhaps` adds another.
constexpr Operation post(std::string_view path) { return {path, "", Toast::Host, Usual}; }
// Differs from `post` only in the `Once` bit. It suits requests that alter something on the
// service, such as sending a comment or deleting a post, where a second run could do harm.
constexpr Operation change(std::string_view path) { return {path, "", Toast::Host, Usual | Once}; }
// The row is a copy, so FeedLookUp = quiet(FeedDetail) silences the look-up while FeedDetail keeps
// its toast; path and rules, `Needed` among them, are carried over. With `Toast::Lost` instead of
// the default, a refusal shows no words, but a missing answer still does. The comma assigns first
// and then returns the row.
constexpr Operation quiet(Operation row, Toast toast = Toast::None) { return row.toast = toast, row; }
// Takes `Bare` in place of `Usual`, so `AsIs` isn't set either. A request that needs fields from
// its caller should start from `post` or `change`.
constexpr Operation empty(std::string_view path) {
  return {path, "", Toast::Host, Bare};
}  // sent without a single field
// Adds its bit to the rules that are there instead of replacing them: StarTask ends with `Bare |
// Needed`, DriftConfig with `AsIs | Needed`.
constexpr Operation needed(Operation row) { return row.rules |= Needed, row; }
// Combined with `quiet` for RadioMicQueue, which thus has `AsIs | StaysTrue` and shows no toast.
constexpr Operation staysTrue(Operation row) { return row.rules |= StaysTrue, row; }
// For rows that don't come from `change`. RadioRoomKill becomes `Bare | Once`, and
// SingleStarReward shares path, toast and words with StarReward but adds the bit. On a row that
// has it already, nothing changes.
constexpr Operation once(Operation row) { return row.rules |= Once, row; }
// What the user reads when no answer came. If the request may have been done all the same, and should not be made
// twice, `words` tell him where he can see that.
constexpr Operation perhaps(Operation row, std::string_view words) {
  // Only the words are set: toast and rules stay, so a row that must not run twice needs `change`
  // or `once` as well. The row keeps a view, not a copy, so the text must live as long as the row
  // does, as literals do.
  row.otherwise = words;
  return row;
}

// ---- Users
inline constexpr Operation UserProfile = post("v4/nimbus/user/profile"),
                           UserProfileImageCheck = empty("v4/nimbus/photo/check"),
                           UserProfileImageChange = {"v4/nimbus/photo/change", "", Toast::Host, Usual | Once,
                                                     "网络错误"},
                           UserProfileImageWrap = change("v4/nimbus/photo/polish"),
                           UserProfileImageWrapCheck = post("v4/nimbus/photo/polish/check"),
                           UserProfileTagList = post("v4/nimbus/tag/tagList"),
                           UserNameEdit = perhaps(change("v4/nimbus/user/edit"), "网络异常，重新保存前请先查看昵称"),
                           UserFeedlists = post("v4/nimbus/user/feedlists"),
                           FMHostFeedlists = post("v4/nimbus/user/host"),
                           UserActiveRole = change("v4/nimbus/user/activeRole"),
                           Companion = post("v4/nimbus/user/companion"),
                           MyRemarkContent =
                               perhaps(quiet(change("v4/nimbus/intimacy/remark"), Toast::Lost), "修改备注失败");

// ---- Posts
inline constexpr Operation FeedList = post("v4/nimbus/feed/recommend"), FeedNewList = post("v4/nimbus/feed/newest"),
                           FeedDetail = needed(post("v4/nimbus/feed/profile")), FeedLookUp = quiet(FeedDetail),
                           RecommendFeedDetail = post("/v4/nimbus/feed/recommend/profile"),
                           FeedLike = change("v4/nimbus/feed/like"),
                           FeedDislike = undoing(FeedLike, change("v4/nimbus/feed/dislike")),
                           FeedDel = change("v4/nimbus/feed/del"), AudioPlay = quiet(post("v4/nimbus/feed/music/play")),
                           SetPrivacy = change("v4/nimbus/feed/setPrivacy"), SetTop = change("v4/nimbus/feed/setTop"),
                           FeedTrendsList = post("/v4/nimbus/feed/trends"),
                           TrendScategoryList = empty("/v4/nimbus/feed/trends/category"),
                           FeedVoteUrl = change("/v4/nimbus/feed/vote");

// ---- Comments
inline constexpr Operation FeedAIRecommend = post("v4/nimbus/comment/recommend"),
                           CommentList = post("v4/nimbus/comment/lists"), CommentDel = change("v4/nimbus/comment/del"),
                           CommentAdd = perhaps(change("v4/nimbus/comment/add"), "网络异常，重新评论前请先查看评论"),
                           CommentLike = change("v4/nimbus/comment/like"),
                           CommentSecondList = post("v4/nimbus/comment/second"),
                           RubbishCommentLists = post("v4/nimbus/comment/foldLists");

// ---- Meteors, notices, joining, pairs
inline constexpr Operation StarTask = needed(empty("v4/nimbus/star/task")),
                           StarRecord = post("v4/nimbus/star/recordList"),
                           StarReward = perhaps(quiet(post("v4/nimbus/star/reward"), Toast::Lost),
                                                "网络异常，重新打赏前请先查看流星"),
                           SingleStarReward = once(StarReward), NotifyLists = post("v4/nimbus/notify/lists"),
                           RegisterLabel = post("v4/nimbus/register/welcome"),
                           Register = change("v4/nimbus/register/index"),
                           RegisterV2 = change("v4/nimbus/register/indexV2"),
                           RegisterAutoDialog = post("v4/nimbus/register/pop"),
                           GetPairData = post("v4/nimbus/match/fetch"), AcceptPair = change("v4/nimbus/match/receive"),
                           RefusePair = change("v4/nimbus/match/refuse");

// ---- Drifting and publishing
inline constexpr Operation DriftConfig = needed(post("v4/nimbus/drift/config")),
                           DriftSalvage = quiet(post("v4/nimbus/drift/salvage")),
                           DriftReply = quiet(change("v4/nimbus/drift/reply")),
                           AttractionPublishCheck = post("v4/nimbus/feed/check"),
                           AttractionPublish =
                               perhaps(change("v4/nimbus/feed/send"), "网络异常，重新发送前请先查看电波"),
                           HelpPublish = perhaps(change("v4/nimbus/feed/helpSend"), "网络异常，重新发布前请先查看回复");

// ---- Worries and answers
inline constexpr std::string_view PerhapsThanked = "网络异常，重新感谢前请先查看流星";
// AnswerThanks shows how the helpers add up: `change` gives `AsIs | Once` with the host's toast,
// and `perhaps` then adds the words. These have a name of their own, which must be declared before
// the row that uses it.
inline constexpr Operation HelpLook = post("v4/nimbus/feed/helpFeedView"),
                           AnswerList = post("v4/nimbus/feed/answerLists"),
                           AnswerThanks = perhaps(change("v4/nimbus/feed/answerThanks"), PerhapsThanked),
                           HelpText = empty("v4/nimbus/feed/emotionContent"),
                           HelpFeedContent = post("v4/nimbus/feed/activityDrift");

// ---- Radio
inline constexpr Operation RadioRoomCreate =
                               perhaps(change("v4/nimbus/radio/room/create"), "网络异常，重新创建前请先查看电台"),
                           RadioRoomEdit = perhaps(change("/v4/nimbus/radio/room/edit"), "创建失败"),
                           RadioRoomKill =
                               perhaps(once(empty("/v4/nimbus/radio/room/manage/killroom")), "电台节目强制关闭失败"),
                           RadioMiniCard = post("/v4/nimbus/radio/room/minicard"),
                           RadioKick = perhaps(change("/v4/nimbus/radio/room/manage/kick"), "踢出失败"),
                           RadioMicQueue = staysTrue(quiet(post("/v4/nimbus/radio/mic/queue"))),
                           RadioMicPermit = quiet(change("/v4/nimbus/radio/mic/permit"), Toast::Lost),
                           RadioMicKick = perhaps(change("/v4/nimbus/radio/mic/kick"), "被强制下麦失败"),
                           StartVoteCreate = perhaps(quiet(change("v4/nimbus/radio/room/newvote"), Toast::Lost),
                                                     "网络异常，重新创建前请先查看投票"),
                           VoteChoice =
                               perhaps(change("v4/nimbus/radio/room/vote"), "网络异常，重新投票前请先查看投票");

}  // namespace kx::nimbus::URLType
