/*
 * Answers the requests about posts: feeds, people and their pages, joining, writing, and what
 * readers do with a post. Waves holds posts and persons, and most changes are made directly on the
 * records it hands out. Echoes hears of new, closed, opened and lit things, and the radio adds its
 * stations to the recommended feed. Whatever costs meteors goes through pay() before anything is
 * changed, so a refusal leaves post and person as they were. The table at the end ties the
 * functions to their paths.
 */
#include <algorithm>
#include <cctype>

#include "local_service/answers/feed/postAnswers.h"
#include "local_service/answers/operations.h"
#include "local_service/feed/Echoes.h"
#include "local_service/feed/Radio.h"
#include "local_service/feed/RadioShow.h"
#include "local_service/town/Rooms.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"
#include "platform/views/Characters.h"

// Lists of posts, their writers, and what readers do with them.
namespace kx::service {
namespace {

constexpr std::string_view Visitor = "visitor";  // who comes for this post has not joined yet
// In meteors, for lighting somebody's background once.
constexpr int LightPrice = 10;
// Values of "theme" in a row of the feed: the announcement that may stand first, and the row with
// the radio stations.
constexpr int NoticeTheme = 6, RadioTheme = 11;

// ---- Lists

Record memberOf(const Request& request) {
  // The general data of a user, joined with what only the person's own record knows. The count of
  // meteors is called "starCount" there and "starNum" in this answer.
  const Value me = waves(request).me();
  return waves(request)
      .user(request.me())
      .merge(Value::map({{"sex", me["sex"]},
                         {"register", me["register"]},
                         {"starNum", me["starCount"]},
                         {"ban", false},
                         {"hide", false}}));
}

bool isMember(const Request& request) { return waves(request).me()["register"].flag(); }

// The notices are cleared before the news goes out, so that whoever looks on hearing it finds none
// left.
void forgetMe(const Request& request) {
  waves(request).forgetMe();
  request.rooms.echoes().notices().clear();
  request.rooms.onFeedNews("event_chats_gone");
  request.rooms.onFeedNews("event_notice_came");  // rather, none is left
}

Record feedPage(const Request& request, const Value& rows) {
  return pageOf(request, "lists", rows).set("user", memberOf(request)).set("pageInfo", "p1").set("requestId", "r1");
}
Record feedOf(const Request& request, std::string_view name) {
  const std::string first = request.text("topFeedId");
  // This must happen before the feed is read and before feedPage() adds the user, as both have to
  // show the state after it. Somebody who is no member has nothing to forget, and no news goes
  // out.
  if (first == Visitor && isMember(request)) forgetMe(request);
  return feedPage(request, waves(request).feed(name, first));
}
// The card of a radio show tells how many listen now.
void tellWhoListens(const Request& request, Record rows) {
  for (Record& row : rows.parts()) {
    const Value name = row["source"]["outerItem"]["radio"];
    // Rows that name no radio, or one whose show isn't found, keep the text they have.
    const RadioShow* const show = name ? request.rooms.radio().show(name.text()) : nullptr;
    if (show)
      row.part("source").part("outerItem").set("leftBottomDesc", std::to_string(show->heardBy()) + " 颗星星正在收听");
  }
}

// Pages that know the radio find it at the top, below an announcement.
Answer recommended(const Request& request) {
  // The radio is brought up to date first, because the numbers of listeners and the stations below
  // are read from it.
  request.rooms.radio().catchUp();
  Record page = feedOf(request, "recommend"), rows = page.part("lists");
  tellWhoListens(request, rows);
  // The stations belong to the first page only, and only to pages that say they can show them.
  if (!request.fields["supportRadio"] || request.num("index") > 0) return {page};
  const Value stations = Value::map({{"list", request.rooms.radio().stations()}});
  // With an announcement in row 0 the radio goes to place 1, otherwise to place 0. It is put in
  // after the page was made, so the page gets one row more than it had.
  const bool hasNotice = rows[0]["theme"].num() == NoticeTheme;
  rows.insert(hasNotice ? 1 : 0, Value::map({{"theme", RadioTheme}, {"source", stations}}));
  rows.part(0).set("radioCell", "1");  // there the page looks whether the list begins with the radio
  return {page};
}
Answer newest(const Request& request) { return {feedOf(request, "newest")}; }

// By rank: what most people like and talk about comes first.
Answer trends(const Request& request) {
  const std::string id = request.text("trendsId");
  const Value rows = waves(request).feed(id);
  std::vector<Value> order(rows.items().begin(), rows.items().end());
  // Sorts a list of its own, by likes and comments together: 12 likes and 3 comments come before
  // 14 likes without a comment. The sort is stable, so posts with equal sums keep the order of the
  // feed.
  std::ranges::stable_sort(order, std::greater(), [](const Value& row) {
    return row["source"]["likeNum"].whole() + row["source"]["commentNum"].whole();
  });
  Record ranked = Value::list();
  for (const Value& row : order) ranked.add(row);
  Record page = feedPage(request, ranked);
  // Ranks go on from the "index" of the page: 0 gives the first row rank 1, and 20 would give it
  // 21. That is why the sorting has to be done on the whole feed, before the page is made.
  for (int place = int(page["index"].whole()); Record & row : page.part("lists").parts()) {
    const Value words = Value::list({Value::map({{"type", "TEXT"}, {"text", std::to_string(++place)}})});
    row.part("source").set("buttonInfo", Value::map({{"content", words}, {"action", ""}})).remove("commentList");
  }
  return {page.set("trendsId", id)};
}

// ---- People

Answer profile(const Request& request) {
  const Value profile = waves(request).profile(request.text("userId"));
  return profile ? Answer{Value::map({{"profile", profile}})} : refused(404, "这颗星星不在云穹里");
}

// Shared by the pages that show a person above a list of posts. `rows` are the posts for the list;
// the person comes from the request.
Answer pageAbout(const Request& request, const Value& rows) {
  const Answer answer = profile(request);
  // A code other than 0 is the refusal of profile(), which goes out unchanged.
  if (answer.code) return answer;
  Record data = answer.data.copy();
  const Value me = waves(request).me();
  data.set("feeds", pageOf(request, "feeds", rows).set("untilTime", 0).set("total", data["profile"]["postCount"]));
  data.set("isComplete", 1);
  return {data.set("loginUser",
                   Value::map({{"userId", request.me()}, {"changePhoto", me["changePhoto"]}, {"popup", me["popup"]}}))};
}

Answer wavesOf(const Request& request) {
  // The number from the request is taken as the kind directly, so the values of Waves::Kind have
  // to stay those that the pages send.
  return pageAbout(request, waves(request).listOf(request.text("userId"), Waves::Kind(request.num("type"))));
}
// What somebody has said on the radio.
Answer showsOf(const Request& request) {
  Record shows = Value::list();
  // The rows are picked out before pageAbout() makes a page of them; picking afterwards would
  // leave pages with gaps.
  for (const Value& row : waves(request).listOf(request.text("userId"), Waves::Thoughts).items()) {
    if (row["source"].has("audioFeedVo")) shows.add(row);
  }
  return pageAbout(request, shows);
}

// Names are Chinese or plain letters and digits, with two signs.
bool isForNames(char32_t code) {
  constexpr char32_t Chinese = 0x3400, LastChinese = 0x9FFF, RareChinese = 0x20000, LastRareChinese = 0x323AF;
  // The test for plain characters also protects isalnum(), which is undefined for values that
  // don't fit an unsigned char.
  if (code < 0x80) return std::isalnum(int(code)) || code == '-' || code == '_';
  return (code >= Chinese && code <= LastChinese) || (code >= RareChinese && code <= LastRareChinese);
}
bool isName(std::string_view text) {
  // Goes on by whole characters, as a Chinese one takes several bytes. Empty text passes: rename()
  // rules it out by length, while remark() accepts it.
  for (std::size_t at = 0; at < text.size();) {
    const Character next = characterAt(text, at);
    if (!isForNames(next.code)) return false;
    at += std::size_t(next.bytes);
  }
  return true;
}

Answer rename(const Request& request) {
  Record me = waves(request).me();
  const std::string name = request.text("name");
  // Counted in characters, not bytes, so two Chinese characters are enough for a name.
  const int length = characterCount(name);
  if (length < 2 || length > 10 || !isName(name)) return refused(400, "昵称支持2-10个字，符号仅支持 - 和 _");
  const bool isNew = me["name"].text() != name;
  // Paying comes after all checks of the name and before it is set. Sending the name one already
  // has costs nothing, since pay() isn't reached then.
  if (isNew && !pay(request, me["starConsumeEditName"].whole(), "修改昵称")) return refused(TooFewMeteors, "流星不足");
  me.set("name", name);
  return {Value::map({{"name", me["name"]}, {"starCount", me["starCount"]}})};
}

Answer chooseRole(const Request& request) {
  waves(request).me().set("activeRole", Value::map({{"role", request.text("role")}}));
  return {};
}

Answer tagsOf(const Request& request) {
  // A clone, so that whatever is done with the answer can't reach the tags in the person's record.
  return {Value::map({{"tagList", waves(request).person(request.text("tagUserId"))["tags"].clone()}})};
}

Answer changeBackground(const Request& request) {
  const Value guid = request.fields["photoId"];
  // The id of the photo is also its url. "showClarity" makes the picture count as lit in isLit(),
  // without anybody paying for it.
  waves(request).me().set("picture", Value::map({{"url", guid}, {"guid", guid}, {"showClarity", true}}));
  request.rooms.onFeedNews("NIMBUS_BUSINESS_REFRESH_PROFILE");
  return {Value::map({{"remind", "背景换好啦"}})};
}
// Lit means that either the person has paid for it, which lightBackground() notes as "litOn", or
// the picture is shown clearly anyway. Only the presence of "litOn" matters here, not the day it
// holds.
bool isLit(const Request& request) {
  const Value whose = waves(request).person(request.text("photoUserId"));
  return whose.has("litOn") || whose["picture"]["showClarity"].flag();
}
Answer checkLight(const Request& request) { return isLit(request) ? refused(403, "已经点亮过了") : Answer{}; }
Answer lightBackground(const Request& request) {
  // Asked again here, before paying, so that a second tap gets the refusal of checkLight() and
  // doesn't cost another 10 meteors.
  if (isLit(request)) return checkLight(request);
  if (!pay(request, LightPrice, "点亮背景")) return refused(TooFewMeteors, "流星不足");
  waves(request).person(request.text("photoUserId")).set("litOn", waves(request).today());
  request.rooms.echoes().lit(request.text("photoUserId"));
  return {};
}

// Whoever joins is a member from now on.
void welcome(const Request& request) {
  waves(request).welcome();
  renewTasks(request);
}
Answer join(const Request& request) {
  // Joining again changes nothing: a member isn't welcomed twice, and the tasks aren't renewed.
  if (!isMember(request)) welcome(request);
  return {memberOf(request).set("starName", "晚风星")};
}

// The others see the new name and face at once.
Answer makeIdentity(const Request& request) {
  const Value identity = waves(request).identityFor(request.text("answerIds"));
  // The order matters: a member is forgotten first, then gets the new name and face, and is
  // welcomed last. Forgetting later could take the new identity away again.
  if (isMember(request)) forgetMe(request);
  waves(request).me().set("name", identity["name"]).set("photo", identity["photo"]);
  welcome(request);
  return {identity.copy().set("userId", request.me())};
}

// What the person calls somebody, for his own eyes.
Answer remark(const Request& request) {
  const std::string name = request.text("remark");
  if (!isName(name)) return refused(400, "备注只能用中英文、数字、-和_");
  // An empty remark is allowed and is stored as such.
  waves(request).person(request.text("remoteUserId")).set("remark", name);
  return {name};
}

// A tap on a companion opens a chat, or the page of a companion who is a machine.
Answer listCompanions(const Request& request) {
  Record data = request.data();
  for (Record& each : data.part("lists").parts()) {
    // The name and the face are looked up at each request, so the list shows what the user is
    // called now.
    const Value user = waves(request).user(each["userId"].text());
    // JSON within JSON: "prm" is itself a text made by toJson(), and the whole action becomes a
    // text once more below.
    const Value chat =
        Value::map({{"a", "goto_nimbus_chat"}, {"prm", toJson(Value::map({{"remoteId", each["userId"]}}))}});
    each.set("name", user["name"]).set("avatar", user["photo"]);
    each.set("action", each.has("companionAi")
                           ? pageGoto("NimbusProfilePage.vela", Value::map({{"userId", each["userId"]}}))
                           : Value(toJson(Value::map({{"m", chat}}))));
  }
  return {data};
}

Answer listTasks(const Request& request) {
  return {request.data().set("totalStarCount", waves(request).me()["starCount"])};
}

// ---- Posts

// For readers outside the feature: whatever they tap leads into it.
Record leadingOn(Record post) {
  // Makes a link to the page of this post; the links differ in one parameter only, which the
  // caller gives by key and value.
  const auto page = [&post](std::string_view key, const Value& value) {
    const Value params = Value::map({{"feedid", post["feedid"]}, {"pagefrom", "directly_goto"}, {key, value}});
    return pageGoto("FeedDetailView.vela", params);
  };
  post.set("interactionGoto", page("from", "nearby")).set("commentGoto", page("isShowKeyboard", 1));
  post.set("showMoreGoto", page("from", {})).set("nimbusGoto", pageGoto("NimbusFeedPage.vela", Value::map()));
  post.set("userAction", pageGoto("NimbusProfilePage.vela", Value::map({{"userId", post["userId"]}})));
  return post.set("loginNimbusUser", true);
}

Answer detail(const Request& request) {
  const Record post = waves(request).post(postOf(request));
  // The test has to come before leadingOn(), which would otherwise add its links to a post that
  // doesn't exist.
  if (!post) return gone();
  return {request.text("source") == "nearby" ? leadingOn(post) : post};
}
Answer nearby(const Request& request) {
  const std::string id = postOf(request);
  const Record post = waves(request).post(id);
  return post ? Answer{leadingOn(post).set("commentList", waves(request).comments(id))} : gone();
}

// Pages ask before they send. A wave may have no words at all, but not blank ones: others would see an empty card.
Answer lookAtWords(const Request& request) {
  const std::string words = wordsIn(request);
  if (isRude(words)) return refused(400, "这句话可能会伤到别人，换一种说法吧");
  return !words.empty() && trimmed(words).empty() ? refused(400, "内容不能为空") : Answer{};
}

// The app keeps photos where they are, and their ids are their places.
Value photo(const Value& id) { return Value::map({{"small", id}, {"origin", id}}); }

Answer send(const Request& request) {
  // The theme begins as 0 for plain words, and each part found below sets its own: 1 for a photo,
  // 2 for a voice, 12 for a vote. The last one found wins, so a post with photo and voice has
  // theme 2 and still carries "pics".
  Record post = Value::map({{"theme", 0}, {"content", wordsIn(request)}, {"share", true}});
  if (request.num("isDrift") == 1) post.set("ext", Value::map({{"busiType", "drift"}}));
  if (const Value photos = parseJson(request.text("imageGuids")); !photos.empty())
    post.set("theme", 1).set("pics", Value::list({photo(photos[0])}));
  if (request.fields.has("voiceGuid")) {
    const Value voice =
        Value::map({{"guid", request.fields["voiceGuid"]}, {"duration", request.fields["duration"].num()}});
    post.set("theme", 2).set("audioFeedVo", voice);
  }
  if (const Value given = parseJson(request.text("vote")); !given.empty()) {
    Record options = Value::list();
    for (const Value& option : given.items()) {
      Record shown =
          Value::map({{"index", options.size() + 1}, {"text", option["text"]}, {"count", 0}, {"selected", 0}});
      // Only a choice with a picture gets "img" at all, since the type of the vote below depends
      // on whether the first choice has it.
      if (!option["img"].text().empty()) shown.set("img", photo(option["img"]));
      options.add(shown);
    }
    post.set("theme", 12)
        .set("voteInfo", Value::map({{"type", options[0].has("img") ? 1 : 0},
                                     {"icon", "nimbus_vote"},
                                     {"tips", "小云穹投票"},
                                     {"title", request.text("title")},
                                     {"totalCount", 0},
                                     {"voted", 0},
                                     {"showComment", 0},
                                     {"options", options}}));
  }
  finishTask(request, "publish");
  // A vote counts for both tasks, as it is published too.
  if (post.has("voteInfo")) finishTask(request, "vote");
  // The post is written before Echoes hears of it, as its id exists only then. The answer reads it
  // back from Waves by that id instead of returning the draft.
  const std::string id = waves(request).write(post);
  request.rooms.echoes().posted(id);
  return {waves(request).post(id)};
}

Answer removeWave(const Request& request) {
  const Value post = waves(request).kept(postOf(request));
  if (!post) return gone();
  // Only the writer may remove a post. A post that isn't found was already answered above, so
  // there is a writer to compare.
  if (post["userId"].text() != request.me()) return refused(403, "只能删除自己的电波");
  waves(request).remove(postOf(request));
  return {};
}

Answer setPrivacy(const Request& request) {
  const std::string id = postOf(request);
  Record post = waves(request).kept(id);
  // Read before the new value is set, because Echoes may hear only of real changes: closing a
  // closed post again tells nothing. Only the value 1 closes.
  const bool wasClosed = post["privacy"].flag(), closes = request.num("privacy") == 1;
  post.set("privacy", request.num("privacy"));
  if (closes && !wasClosed) request.rooms.echoes().closed(id);
  if (!closes && wasClosed) request.rooms.echoes().opened(id);
  return {};
}
Answer setTop(const Request& request) {
  waves(request).pin(postOf(request), request.num("top") == 1);
  return {};
}

Answer like(const Request& request) {
  Record post = waves(request).kept(postOf(request));
  if (!post) return gone();
  const int liked = request.num("toggle");
  // Counts move only if the state changes: "toggle" 1 sent twice adds one like, not two. The post
  // and the person's own total move together, so they must stay under the same condition.
  if (post["isLike"].whole() != liked) {
    count(post, "likeNum", liked ? 1 : -1);
    count(waves(request).me(), "likeCount", liked ? 1 : -1);
  }
  post.set("isLike", liked);
  return {};
}

Answer share(const Request& request) {
  const Record post = waves(request).kept(postOf(request));
  if (!post) return gone();
  // Unlike a like, sharing has no state, so each call counts.
  count(post, "shareNum", 1);
  return {};
}

Answer dislike(const Request& request) {
  waves(request).kept(postOf(request)).set("isDislike", 1);
  return {};
}

// It is a task to light some waves of others.
void lightOneMore(const Request& request) {
  constexpr int Wanted = 3;
  Record me = waves(request).me();
  count(me, "lit", 1);
  // Equal, not at least: the task is finished exactly at the third wave, and the fourth doesn't
  // finish it again.
  if (me["lit"].whole() == Wanted) finishTask(request, "light");
}

// Of too few meteors all are given.
Answer reward(const Request& request) {
  Record post = waves(request).kept(postOf(request)), me = waves(request).me();
  if (!post) return gone();
  // Whoever wants to give 50 and has 30 gives 30.
  const std::int64_t given = std::min<std::int64_t>(request.num("star_count"), me["starCount"].whole());
  // Stops requests for 0 or less and people without any meteors before pay() is reached.
  if (given <= 0 || !pay(request, given, "点亮电波")) return refused(TooFewMeteors, "流星不足");
  // A wave counts for the task only if it is somebody else's and not marked "isReward" yet. The
  // mark is read before light() gets the post.
  if (!post["isReward"].flag() && post["userId"].text() != request.me()) lightOneMore(request);
  light(request, post, given);
  // "remainStarCount" is read after paying, so it is what is left; "starCount" is what was really
  // given, which can be less than was asked for.
  return {Value::map({{"status", 1}, {"starCount", given}, {"remainStarCount", me["starCount"]}})};
}

// What the person got and gave, the newest first.
Answer meteors(const Request& request) {
  // The clone is needed because the loop below replaces "createTime" by a formatted text. Done on
  // the person's own list, the next request would find texts where it expects times.
  Record page = pageOf(request, "recordList", waves(request).me()["meteors"].clone());
  for (Record& row : page.part("recordList").parts())
    row.set("darkIcon", row["icon"]).set("createTime", waves(request).localDate(row["createTime"], "%m-%d %H:%M"));
  return {page};
}

Answer voteOnWave(const Request& request) {
  Record info = waves(request).kept(postOf(request)).part("voteInfo");
  if (!info) return gone();
  // One vote for each post: "voted" is set to 1 at the end of this function, and there is no way
  // here to take it back.
  if (info["voted"].flag()) return refused(409, "你已经投过票了");
  for (Record& option : info.part("options").parts()) {
    if (!sameId(option["index"], request.fields["choiceIndex"])) continue;
    count(option, "count", 1);
    option.set("selected", 1);
    info.set("desc", "已选择「" + option["text"].text() + "」");
  }
  count(info, "totalCount", 1);
  // send() begins a vote with "showComment" 0; it turns to 1 together with "voted".
  info.set("voted", 1).set("showComment", 1);
  return {};
}

// Some paths say little about their answers: "feed/profile" gives a post, not a person, and
// "user/host" gives what somebody said on the radio. "register/indexV2" lets the person join as he
// is, while "register/index" gives him a new name and face.
constexpr Operation NimbusOperations[] = {{"v4/nimbus/feed/recommend", recommended, Operation::Anywhere},
                                          {"v4/nimbus/feed/newest", newest, Operation::Anywhere},
                                          {"v4/nimbus/feed/trends", trends, Operation::Anywhere},
                                          {"v4/nimbus/user/profile", profile, Operation::Anywhere},
                                          {"v4/nimbus/user/feedlists", wavesOf, Operation::Anywhere},
                                          {"v4/nimbus/user/host", showsOf, Operation::Anywhere},
                                          {"v4/nimbus/user/edit", rename, Operation::Anywhere},
                                          {"v4/nimbus/user/activeRole", chooseRole, Operation::Anywhere},
                                          {"v4/nimbus/user/companion", listCompanions, Operation::Anywhere},
                                          {"v4/nimbus/star/task", listTasks, Operation::Anywhere},
                                          {"v4/nimbus/photo/change", changeBackground, Operation::Anywhere},
                                          {"v4/nimbus/photo/polish/check", checkLight, Operation::Anywhere},
                                          {"v4/nimbus/photo/polish", lightBackground, Operation::Anywhere},
                                          {"v4/nimbus/tag/tagList", tagsOf, Operation::Anywhere},
                                          {"v4/nimbus/register/indexV2", join, Operation::Anywhere},
                                          {"v4/nimbus/register/index", makeIdentity, Operation::Anywhere},
                                          {"v4/nimbus/intimacy/remark", remark, Operation::Anywhere},
                                          {"v4/nimbus/feed/profile", detail, Operation::Anywhere},
                                          {"v4/nimbus/feed/recommend/profile", nearby, Operation::Anywhere},
                                          {"v4/nimbus/feed/check", lookAtWords, Operation::Anywhere},
                                          {"v4/nimbus/feed/send", send, Operation::Anywhere},
                                          {"v4/nimbus/feed/del", removeWave, Operation::Anywhere},
                                          {"v4/nimbus/feed/setPrivacy", setPrivacy, Operation::Anywhere},
                                          {"v4/nimbus/feed/setTop", setTop, Operation::Anywhere},
                                          {"v4/nimbus/feed/like", like, Operation::Anywhere},
                                          {"v4/nimbus/feed/share", share, Operation::Anywhere},
                                          {"v4/nimbus/feed/dislike", dislike, Operation::Anywhere},
                                          {"v4/nimbus/star/reward", reward, Operation::Anywhere},
                                          {"v4/nimbus/star/recordList", meteors, Operation::Anywhere},
                                          {"v4/nimbus/feed/vote", voteOnWave, Operation::Anywhere}};

}  // namespace

// The span only points to the table, which lives as long as the program, so callers may keep it.
std::span<const Operation> nimbusOperations() { return NimbusOperations; }

}  // namespace kx::service
