/*
 * Fixes the texts and numbers that stand for actions on cards, lists of posts, post types, themes
 * and events. All of it is known at compile time, so there is no state and no order of
 * initialisation to mind. The texts are views of literals and compare by content: a changed value
 * still compiles, but no longer matches what a server or a stored record holds. The namespaces
 * keep apart names that recur, such as `attraction`, whose text differs between actions and lists.
 */
#pragma once
#include <cstdint>
#include <string_view>

// Texts that the feed shares with servers, statistics and other pages.
namespace kx::nimbus {

// The actions of a card's parts.
namespace ActionType {
// Some texts differ from their names, as `avatar` is "user" and `menuAvatar` is "ownPic", so
// compare with the constant and not with its name. `publish` and `commentContent` differ only in
// case: a comparison that ignores case would mix them up.
inline constexpr std::string_view like = "like", comment = "comment", star = "star", share = "share", image = "image",
                                  audio = "audio", text = "text", avatar = "user", cell = "cell", disLike = "dislike",
                                  menuAvatar = "ownPic", menuMsg = "msgEnter", publish = "publish",
                                  publishHelp = "publishHelp", recHelp = "recHelp", more = "more", thank = "thank",
                                  answer = "answer", other = "other", release = "release", attraction = "attraction",
                                  trends = "trends", tail = "tail", radioParty = "radioParty", voteImage = "voteImage",
                                  mask = "mask", microphone = "microphone", commentContent = "PUBLISH";
}

// The lists that show posts.
namespace SourceFrom {
// `attraction` is "gravitation" here but "attraction" among the actions, so the two can't replace
// each other.
inline constexpr std::string_view feed = "feed", feed_detail = "feed_detail", profile_mine = "profile_mine",
                                  profile_other = "profile_other", home_page = "Homepage", other = "other",
                                  attraction = "gravitation", trends = "trends";
}

// Values of a post's "feedTypeEnum".
namespace FeedCellType {
// Upper case, unlike the actions "audio" and "text".
inline constexpr std::string_view AUDIO = "AUDIO", PIC = "PIC", TEXT = "TEXT";
}

// The page on which the user taps.
enum class PageFrom : std::uint8_t { Default = 0, MainTabList = 1, FullFeedList = 2, Trends };

// A post theme as lists know it.
enum class CellType : std::uint8_t {
  // The numbers are written out because they carry meaning outside the enum: 9 has no name, and a
  // new theme must not shift the others. A number cast to this type may match no enumerator, so a
  // switch needs a way out for it.
  TextCell = 0,
  ImageCell = 1,
  AudioCell = 2,
  HelpCell = 3,
  AnswerCell = 4,
  CommentCell = 5,
  NoticeCell = 6,
  AssistantCell = 7,
  Theme8Cell = 8,
  HotDiscussionCell = 10,
  FeedTopStationView = 11,
  VoteCell = 12,
  // The largest number that the underlying byte can hold.
  EmptyCell = 255
};

// Events between pages.
namespace Noti {
// Match these as whole texts: `RegisterDone` is the beginning of `RegisterDoneAvatar`, and
// `RefreshProfile` that of `RefreshProfilePhoto` and `RefreshProfileName`.
inline constexpr std::string_view FeedStatus = "NIMBUS_BUSINESS_FEED_STATUS", FeedDeleted = "event_feed_delete_finish",
                                  FeedHidden = "event_feed_hide_finish", FeedPublished = "event_publish_feed_finish",
                                  RegisterDone = "NIMBUS_BUSINESS_REGISTER_DONE_NOTI",
                                  RegisterDoneAvatar = "NIMBUS_BUSINESS_REGISTER_DONE_NOTI_AVATAR",
                                  RefreshProfilePhoto = "NIMBUS_BUSINESS_REFRESH_PROFILE_PHOTO",
                                  RefreshProfileName = "NIMBUS_BUSINESS_REFRESH_PROFILE_NAME",
                                  RemarkName = "NIMBUS_CHAT_REMARKS_NAME",
                                  RefreshProfile = "NIMBUS_BUSINESS_REFRESH_PROFILE",
                                  RefreshTheme5BottomView = "NIMBUS_BUSINESS_THEME5_COMMENT_LIKE_STATUS",
                                  insertTopFeedId = "NIMBUS_BUSINESS_INSERT_TOPFEEDID",
                                  Audio = "VELA_NIMBUS_AUDIO_NOTIFICATION",
                                  VoteKeyboard = "NIMBUS_VOTE_COMMEND_SHOW_KEYBOARD",
                                  VoteSuccess = "NIMBUS_VOTE_SUCCESS_EVENT",
                                  VoteComment = "NIMBUS_VOTE_SUCCESS_SHOW_COMMENT_EVENT",
                                  Answered = "NIMBUS_HELP_ANSWER_PUBLISH_SUCCESS",
                                  RadioEnded = "NIMBUS_RADIO_SHOW_ENDED",
                                  NearbyClose = "NIMBUS_BUSINESS_FEED_NEARBY_CLOSE_NOTI";
}

}  // namespace kx::nimbus
