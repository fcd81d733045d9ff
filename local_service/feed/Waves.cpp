/*
 * Keeps the posts, comments and people of a small community in memory and shapes them into what
 * its pages show. The constructor turns the relative times of the data into real ones; from then
 * on m_people and m_posts, keyed by id, are what the writing methods change and the reading ones
 * look through. Reading goes outward in layers: user() and show() dress people and comments,
 * post() a single post, row() a list entry, and feed(), listOf() and answersTo() whole lists.
 * These work on copies, so what is made for display stays out of the store.
 */
#include "local_service/feed/Waves.h"

#include <algorithm>
#include <numeric>
#include <set>
#include <utility>
#include <vector>

#include "local_service/core/ServiceSettings.h"
#include "platform/time/dateText.h"
#include "platform/values/Json.h"

namespace kx::service {
namespace {

constexpr double Minute = 60, Hour = 3600, Day = 86400;
constexpr int ShownReplies = 2, ShownFaces = 4;

// In the data "me" is whoever has the phone, and times are minutes before the service began.
void settle(Record record, const std::string& me, double begun) {
  if (record["userId"].text() == "me") record.set("userId", me);
  if (record.has("ago")) record.set("createTime", std::int64_t(begun - record["ago"].num() * Minute)).remove("ago");
  // Unlike "ago", "joined" keeps its key, so a record must be settled just once: a second round
  // would take the seconds for minutes.
  if (record.has("joined")) record.set("joined", begun - record["joined"].num() * Minute);
  for (const std::string_view list : {"comments", "childs", "meteors"}) {
    for (const Record& comment : record.part(list).parts()) settle(comment, me, begun);
  }
}

Waves::Kind tabOf(const Value& post) {
  const auto theme = post["theme"].whole();
  return theme == WorryTheme ? Waves::Worry : theme == AnswerTheme ? Waves::Answer : Waves::Thoughts;
}

std::vector<Value> newestFirst(std::vector<Value> posts) {
  std::ranges::stable_sort(posts, std::greater(), [](const Value& post) { return post["createTime"].num(); });
  return posts;
}

std::string_view kindOf(const Value& post) {
  if (post.has("voteInfo")) return "VOTE";
  return post.has("audioFeedVo") ? "AUDIO" : post.has("pics") ? "PIC" : "TEXT";
}

// His go, with what was answered to them. Of the others he has liked none.
void forgetIn(Record comments, std::string_view user) {
  // Backwards, because removeAt moves up whatever follows: going forwards, the second of two
  // neighbouring comments by him would be skipped.
  for (int at = comments.size(); at-- > 0;) {
    if (comments[at]["userId"].text() == user) {
      comments.removeAt(at);
    } else {
      forgetIn(comments.part(at).remove("isLike").part("childs"), user);
    }
  }
}

int countOf(const Value& comments) {
  int count = 0;
  // Folded threads count for nothing, with all below them. One comment with 2 answers, a folded
  // one with 5 and one alone make 3 + 0 + 1 = 4.
  for (const Value& comment : comments.items()) count += comment["isFolded"] ? 0 : 1 + comment["childs"].size();
  return count;
}

int placeOfComment(const Value& comments, std::string_view id) {
  for (int i = 0; i < comments.size(); ++i) {
    if (comments[i]["commentid"].text() == id) return i;
  }
  return -1;
}

// All read it: answers stand below their worry, and what drifts finds its reader alone.
bool isForAll(const Value& post) {
  return post["theme"].whole() != AnswerTheme && post["ext"]["busiType"].text() != "drift";
}

}  // namespace

// The parameters are JSON text within JSON text, so whoever follows the link parses twice.
std::string pageGoto(std::string_view page, const Value& params) {
  return toJson(Value::map({{"m", Value::map({{"a", "goto_vela_page"}, {"t", page}, {"prm", toJson(params)}})}}));
}

Waves::Waves(Record data, const ServiceSettings& settings)
    : m_settings(settings),
      m_me(settings.person["kanuid"].text()),
      m_feeds(data.part("feeds")),
      m_identities(data["identities"]),
      m_pairs(data["pairs"]),
      m_rewards(data["rewards"]) {
  // What was written by night is as old as it says, or from as long before midnight.
  const double begun = now(), night = settings.isNight() ? begun : begun + double(leftToday()) - Day;
  for (const Record& each : data.part("people").parts()) {
    // Has to come before the person is filed, since it turns the id "me" into the real one, which
    // becomes the key.
    settle(each, m_me, begun);
    m_people.set(each["userId"].text(), each);
  }
  const Value person = settings.person;
  me().set("name", person["name"]).set("photo", person["avatar"]).set("sex", person["sex"]);
  for (const Record& post : data.part("posts").parts()) {
    // At 14:00 leftToday() gives 36,000, so night is begun + 36,000 - 86,400, the last midnight,
    // and a post with "ago" 30 is from 23:30 the evening before.
    settle(post, m_me, post["atNight"] ? night : begun);
    m_posts.set(post["feedid"].text(), post);
  }
}

double Waves::now() const { return m_settings.unixTime(); }

std::string Waves::localDate(const Value& time, const char* format) const {
  return dateText(time.num() + m_settings.secondsEastOfUtc, format);
}

// From 86,400 at midnight itself down to 1 in the last second, never 0.
std::int64_t Waves::leftToday() const {
  constexpr std::int64_t Length = 86'400;
  return Length - (std::int64_t(now()) + m_settings.secondsEastOfUtc) % Length;
}

std::int64_t Waves::leftThisWeek() const {
  const std::int64_t weekday = Value(localDate(now(), "%u")).whole();  // Monday is 1
  return leftToday() + (7 - weekday) * std::int64_t(Day);
}

std::string Waves::ago(const Value& time) const {
  // Units are cut, not rounded: 119 seconds are one minute and 47 hours one day. A time that still
  // lies ahead gives a negative number and reads as just now. From seven days on the date stands
  // there, with its year unless it is this one.
  const double passed = now() - time.num();
  const auto count = [passed](double unit) { return std::to_string(int(passed / unit)); };
  if (passed < Minute) return "刚刚";
  if (passed < Hour) return count(Minute) + "分钟前";
  if (passed < Day) return count(Hour) + "小时前";
  if (passed < 7 * Day) return count(Day) + "天前";
  const bool isThisYear = localDate(time, "%Y") == localDate(now(), "%Y");
  return localDate(time, isThisYear ? "%-m月%-d日" : "%Y年%-m月%-d日");
}

// ---- People

Record Waves::user(std::string_view id) const {
  const Value known = m_people[id];
  Record user = Value::map({{"userId", id}, {"name", known["name"].text()}, {"photo", known["photo"].text()}});
  if (const Value isMachine = known["companionAi"]) user.set("ext", Value::map({{"companionAi", isMachine}}));
  for (const std::string_view key : {"remark", "minicard", "showInteract"}) {
    if (const Value told = known[key]) user.set(key, told);
  }
  return user;
}

Value Waves::users() const {
  Record users = Value::map();
  for (const std::string& id : m_people.keys()) users.set(id, user(id));
  return users;
}

void Waves::forgetMe() {
  const auto isMine = [this](const Value& written) { return written["userId"].text() == m_me; };
  // Ids are gathered first and removed afterwards. An answer to his worry is known as such only
  // while the worry is there, and the loop must not lose entries under its feet.
  std::vector<std::string> gone;
  for (const auto& [id, post] : m_posts.entries()) {
    if (isMine(post) || isMine(m_posts[post["refFeedId"].text()])) gone.emplace_back(id);
  }
  // m_feeds may still list these ids; feed() passes over those without a record.
  for (const std::string& id : gone) m_posts.remove(id);
  for (const std::string& id : m_posts.keys()) {
    Record post = kept(id), vote = post.part("voteInfo");
    forgetIn(post.part("comments"), m_me);
    for (const std::string_view mark : {"isLike", "isReward", "isDislike"}) post.remove(mark);
    if (!vote["voted"].flag()) continue;
    // Takes his vote back: of 12 for his option and 40 in all, 11 and 39 stay. However many
    // options he has selected, the total loses one.
    for (Record& option : vote.part("options").parts()) {
      if (option["selected"].flag()) option.set("count", option["count"].whole() - 1).set("selected", 0);
    }
    vote.set("totalCount", vote["totalCount"].whole() - 1).set("voted", 0).set("showComment", 0).remove("desc");
  }
  for (const std::string& id : m_people.keys()) person(id).remove("remark").remove("litOn");
  Record left = me().copy();
  for (const std::string_view earned :
       {"desc", "lightCount", "commentCount", "likeCount", "tags", "starCount", "meteors"})
    left.remove(earned);
  left.set("register", 0).set("lightCount", 0).set("meteors", Value::list()).set("activeRole", left["userRoles"][0]);
  m_people.set(m_me, left);
  m_privateAnswers.clear();
  m_owedAnswers.clear();
}

void Waves::welcome() { me().set("register", 1).set("joined", now()); }

Value Waves::identityFor(std::string_view answers) const {
  // The same answers give the same identity, in whatever order: "12" and "21" both add up to 49 +
  // 50 = 99, which leads to index 3 of 4 identities. There has to be at least one identity, or the
  // remainder has no divisor.
  return m_identities[std::accumulate(answers.begin(), answers.end(), 0u) % m_identities.size()];
}

void Waves::answerInChat(std::string_view userId) {
  for (int i = m_owedAnswers.size(); i-- > 0;) {
    if (m_owedAnswers[i]["userId"].text() == userId) m_owedAnswers.removeAt(i);
  }
}

void Waves::answerInPrivate(std::string_view userId, std::string_view text, std::string_view answer) {
  m_privateAnswers.add(Value::map({{"userId", userId}, {"text", text}, {"at", now()}}));
  // Before hearInPrivate, or it would drop the new answer along with those still owed.
  answerInChat(userId);
  hearInPrivate(userId, answer);
}

void Waves::hearInPrivate(std::string_view userId, std::string_view text) {
  // Goes to the end, and Thinking is the same for all, so while the clock goes forward the list
  // stays sorted by "at", as privateAnswers() needs it.
  m_owedAnswers.add(Value::map({{"userId", userId}, {"theirs", 1}, {"at", now() + Thinking}, {"text", text}}));
}

Value Waves::privateAnswers() {
  // Nothing comes by itself: what is due moves over when somebody asks, and keeps the time at
  // which it was due. The first one that isn't due ends the search.
  while (!m_owedAnswers.empty() && m_owedAnswers[0]["at"].num() <= now()) {
    m_privateAnswers.add(m_owedAnswers[0]);
    m_owedAnswers.removeAt(0);
  }
  return m_privateAnswers;
}

Value Waves::meet() {
  constexpr double Between = 10 * Minute;
  const double now = this->now();
  const bool sharesNothing = listOf(m_me, Answer).empty();  // all of them have answered somebody
  if (m_pairs.empty() || sharesNothing || now - m_metAt < Between) return {};
  // Set only when a pair is given, so that asking too early doesn't prolong the wait.
  m_metAt = now;
  // Goes round: with 3 pairs 0, 1, 2, 0. The check for an empty list above also keeps the
  // remainder from dividing by zero. The copy leaves m_pairs without the photos.
  Record pair = m_pairs[m_met++ % m_pairs.size()].copy();
  return pair.set("remotePhoto", person(pair["remoteUserId"].text())["photo"])
      .set("userId", m_me)
      .set("photo", me()["photo"]);
}

Value Waves::profile(std::string_view id) const {
  if (!m_people.has(id)) return {};
  Record profile = m_people[id].clone();
  const std::string litOn = profile["litOn"].text();  // the meteors travel until the next day
  if (!litOn.empty() && litOn != today()) profile.part("picture").set("showClarity", true);
  // The first tag is read before "tags" goes, so the order of the calls matters.
  profile.set("oneself", id == m_me).set("tag", profile["tags"][0]).remove("tags").remove("meteors").remove("litOn");
  profile.set("onlineTime", std::int64_t(now() - profile["joined"].num()));
  return profile.set("starThreshold", 1000).set("postCount", listOf(id, Thoughts).size());
}

Value Waves::listOf(std::string_view userId, Kind kind) const {
  std::vector<Value> posts;
  for (const auto& [id, post] : m_posts.entries()) {
    if (post["userId"].text() == userId && tabOf(post) == kind && (userId == m_me || !post["privacy"].flag()))
      posts.push_back(post);
  }
  posts = newestFirst(std::move(posts));
  // Pinned posts move to the front and nothing else changes its order: of times 5, 4 and 3 with 4
  // pinned comes 4, 5, 3.
  std::ranges::stable_partition(posts, [](const Value& post) { return post["top"].flag(); });
  Record rows = Value::list();
  for (const Value& post : posts) rows.add(row(post["feedid"]));
  return rows;
}

// ---- Posts

Record Waves::post(std::string_view id) const {
  const Value record = m_posts[id];
  if (!record) return {};
  const std::string author = record["userId"].text();
  Record told = record.copy();
  // feed() takes "inFeed", "forVisitors" and "picked" from the record itself, and comments() its
  // list, so they needn't go out with each post.
  for (const std::string_view own : {"comments", "inFeed", "forVisitors", "picked", "assistant"}) told.remove(own);
  Record post = told.clone();
  post.set("userVo", user(author)).set("isOwner", author == m_me ? 1 : 0).set("feedTypeEnum", kindOf(record));
  post.set("createTimeFormat", ago(record["createTime"])).set("commentNum", countOf(record["comments"]));
  post.set("isLike", record["isLike"].whole());
  const std::string place = record["place"].text();
  post.set("recommendTimeFormat", post["createTimeFormat"].text() + (place.empty() ? "" : " · " + place));
  const auto worryPage = [](std::string_view worry) {
    return pageGoto("NimbusHelpDetailPage.vela", Value::map({{"feedId", worry}}));
  };
  if (record["theme"].whole() == WorryTheme) {
    const std::vector<std::string> answers = answersOf(id);
    Record faces = Value::list();
    // Six answers give the number 6 and four faces.
    for (const std::string& answer : answers) {
      if (faces.size() < ShownFaces) faces.add(user(m_posts[answer]["userId"].text())["photo"]);
    }
    post.set("answerNum", answers.size()).set("answerPics", faces).set("detailGoto", worryPage(id));
  }
  if (const Value worry = m_posts[record["refFeedId"].text()]) {
    const std::string worryId = worry["feedid"].text();
    post.set("title", worry["title"]).set("viewNum", worry["viewNum"]).set("refUserId", worry["userId"]);
    post.set("answerNum", answersOf(worryId).size());
    // A private worry lends its title, but gives no way to its page.
    if (!worry["privacy"].flag()) post.set("refGoto", worryPage(worryId));
    post.set("ext", Value::map({{"refFeedId", worryId}}));
    post.set("detailGoto", pageGoto("FeedDetailView.vela", Value::map({{"feedid", id}, {"type", "2"}})));
  }
  return post;
}

// A row of a list: a post by its id, or something else, which stands as it is but for a post that it may hold.
Record Waves::row(const Value& entry) const {
  if (entry.isMap()) {
    // Without the clone the post made below would take the place of its id in m_feeds, and the
    // next call would find no id there.
    Record row = entry.clone();
    if (const Value inner = row["source"]["feedVo"]) {
      Record post = this->post(inner.text());
      post.set("detailGoto", pageGoto("FeedDetailView.vela", Value::map({{"feedid", inner}})));
      const std::string author = pageGoto("NimbusProfilePage.vela", Value::map({{"userId", post["userId"]}}));
      post.part("userVo").set("avatarGoto", author);
      row.part("source").set("feedVo", post);
    }
    return row;
  }
  const std::string id = entry.text();
  const Value source = post(id);
  return Value::map({{"theme", source["theme"]},
                     {"logid", "log" + id},
                     {"logmap", Value::map({{"ele_wave_id", id}})},
                     {"source", source}});
}

std::vector<Value> Waves::newest() const {
  std::vector<Value> posts, ids;
  for (const auto& [id, post] : m_posts.entries()) {
    if (isForAll(post)) posts.push_back(post);
  }
  std::ranges::reverse(posts);  // of two in the same second the later one comes first
  for (const Value& post : newestFirst(std::move(posts))) ids.push_back(post["feedid"]);
  return ids;
}

Value Waves::feed(std::string_view name, std::string_view first) const {
  const Value listed = m_feeds[name];
  std::vector<Value> entries =
      name == "newest" ? newest() : std::vector<Value>(listed.items().begin(), listed.items().end());
  // Also takes out the post that is to stand first, or it would be there twice. Maps pass, as they
  // aren't posts.
  std::erase_if(entries, [&](const Value& entry) {
    const Value record = m_posts[entry.text()];
    return !entry.isMap() && (!record || record["privacy"].flag() || entry.text() == first);
  });
  if (m_posts.has(first)) entries.insert(entries.begin(), first);
  Record rows = Value::list();
  for (const Value& entry : entries) {
    const Value record = m_posts[entry.text()];
    Record shown = row(entry), source = shown.part("source");
    // source is part of shown, so what changes in it below is in the row that has been added
    // already.
    rows.add(shown);
    if (!record) continue;
    source.merge(record["inFeed"].clone());
    if (!m_people[m_me]["register"].flag()) source.merge(record["forVisitors"].clone());
    const Value said = comments(entry.text());
    if (source["showsComments"]) {
      Record few = Value::list();
      for (int i = 0; i < std::min(said.size(), 3); ++i) few.add(said[i]);
      source.set("commentList", few);
    }
    // Only unfolded threads are in said, so a picked one that is folded, gone or a mere reply sets
    // no commentItem.
    if (const int picked = placeOfComment(said, record["picked"].text()); picked >= 0)
      source.set("commentItem", said[picked]);
    const Value when = source["commentItem"]["createTimeFormat"];
    if (record["theme"].whole() == CommentTheme && when)
      source.set("createTimeFormat", when).set("recommendTimeFormat", when);
    if (record["theme"].whole() == CommentTheme) {
      const Value page = Value::map({{"feedid", entry}, {"firstCommentId", record["picked"]}});
      source.set("detailGoto", pageGoto("FeedDetailView.vela", page));
    }
  }
  return rows;
}

std::vector<std::string> Waves::answersOf(std::string_view worryId) const {
  std::vector<std::string> ids;
  for (const auto& [id, post] : m_posts.entries()) {
    if (post["refFeedId"].text() == worryId && !post["privacy"].flag()) ids.emplace_back(id);
  }
  return ids;
}

// Below each stands what the asker said to it.
Value Waves::answersTo(std::string_view worryId, bool newest) const {
  std::vector<Value> answers;
  for (const std::string& id : answersOf(worryId)) answers.push_back(post(id));
  if (newest) answers = newestFirst(std::move(answers));
  Record rows = Value::list();
  for (const Value& each : answers) {
    Record answer = each.copy();
    const Value id = answer["feedid"];
    Record said = Value::list();
    for (const Value& comment : comments(id.text()).items()) {
      if (sameId(comment["user"]["userId"], answer["refUserId"])) said.add(comment);
    }
    answer.set("commentList", said);
    rows.add(Value::map({{"theme", answer["theme"]}, {"source", answer}}));
  }
  return rows;
}

// What never came goes first, and of that whatever is by somebody who hasn't been heard for longest.
Record Waves::drift(Drifting kind) {
  // When anything will do, the calls take turns: an odd count brings a worry, an even one
  // something else. Calls for one kind leave the turn as it is.
  const bool isWorry = kind == Anything ? m_drifted++ % 2 == 1 : kind == OnlyWorries;
  std::vector<std::string> drifting, fresh;
  std::set<std::string> answered;
  for (const auto& [id, post] : m_posts.entries()) {
    if (post["userId"].text() == m_me) answered.insert(post["refFeedId"].text());
  }
  for (const auto& [id, post] : m_posts.entries()) {
    if (!post["drifts"] || (post["theme"].whole() == WorryTheme) != isWorry) continue;
    drifting.emplace_back(id);
    if (!answered.contains(std::string(id))) fresh.emplace_back(id);
  }
  const std::vector<std::string>& wanted = fresh.empty() ? drifting : fresh;
  if (wanted.empty()) return {};
  const auto authorOf = [this](const std::string& id) { return m_posts[id]["userId"].text(); };
  // Pairs are compared by the first number, then by the second: never come and author heard at 2,
  // (0, 2), goes before (0, 5), and both before (3, 1).
  const std::string next = *std::ranges::min_element(
      wanted, {}, [&](const std::string& id) { return std::pair(m_came[id], m_heard[authorOf(id)]); });
  m_came[next] = m_heard[authorOf(next)] = ++m_arrivals;
  return post(next);
}

std::string Waves::write(Record post) {
  // Comments draw on the same counter, and forgetMe() doesn't set it back, so an old id still
  // listed in m_feeds never means a new post.
  const std::string id = "written" + std::to_string(++m_written);
  // Must be asked before userId is filled in, since only the missing id tells that the post is
  // his.
  const bool isMine = !post.has("userId");
  if (isMine) post.set("userId", m_me);
  m_posts.set(id, post.set("feedid", id).set("createTime", std::int64_t(now())));
  Record recommended = m_feeds.part("recommend");  // which begins with an announcement
  if (isMine && isForAll(post)) recommended.insert(recommended[0].isMap() ? 1 : 0, id);
  return id;
}

void Waves::pin(std::string_view id, bool isPinned) {
  Record pinned = kept(id);
  // Clears the whole tab first, the post itself included, so at most one of his posts there is
  // pinned. After the last line this loop would undo it.
  for (const auto& [other, post] : m_posts.entries()) {
    if (post["userId"].text() == m_me && tabOf(post) == tabOf(pinned)) kept(other).set("top", 0);
  }
  pinned.set("top", isPinned ? 1 : 0);
}

// ---- Comments

Record Waves::show(const Value& comment, const Value& post, std::string_view inSight) const {
  const Value childs = comment["childs"];
  Record shown = comment.copy().remove("childs").remove("uniformLabels").clone();
  Record user = this->user(comment["userId"].text());
  user.set("uniformLabels", comment["uniformLabels"].clone());
  user.set("action", pageGoto("NimbusProfilePage.vela", Value::map({{"userId", comment["userId"]}})));
  shown.set("feedid", post["feedid"]).set("owner", post["userId"]).set("user", user).set("type", 1);
  shown.set("isCommentOwner", comment["userId"].text() == m_me ? 1 : 0).set("likeCount", comment["likeCount"].whole());
  shown.set("createTimeFormat", ago(comment["createTime"]));
  if (comment["userId"].text() == m_me) shown.set("label", labelFor(post));
  if (childs.empty()) return shown;
  // Two answers at least if there are as many, more if the one in sight is further down: at place
  // 3 of 6 it takes 4, and hasMore is 1. When it isn't there, -1 + 1 leaves the two.
  const int count = std::min(childs.size(), std::max(ShownReplies, placeOfComment(childs, inSight) + 1));
  Record first = Value::list();
  for (int i = 0; i < count; ++i) first.add(show(childs[i], post).set("type", 2));
  return shown.set("childs", first).set("childCount", childs.size()).set("hasMore", childs.size() > count ? 1 : 0);
}

Value Waves::comments(std::string_view postId, bool folded) const {
  const Value post = m_posts[postId];
  Record list = Value::list();
  for (const Value& comment : post["comments"].items()) {
    if (comment["isFolded"].flag() == folded) list.add(show(comment, post));
  }
  return list;
}

Value Waves::commentsFrom(std::string_view postId, std::string_view first) const {
  const Value post = m_posts[postId];
  Record list = Value::list();
  for (const Value& comment : post["comments"].items()) {
    if (comment["isFolded"].flag()) continue;
    const bool isFirst = comment["commentid"].text() == first || placeOfComment(comment["childs"], first) >= 0;
    // The thread that is first or holds it goes to the front, the others keep their order behind
    // it. show() gets the id, too, so that a reply is among those shown.
    list.insert(isFirst ? 0 : list.size(), show(comment, post, first));
  }
  return list;
}

// Finds the thread by its own id or by that of any answer in it, and gives the kept record, not a
// copy, for callers to change.
Record Waves::threadOf(std::string_view postId, std::string_view commentId) {
  for (const Record& thread : kept(postId).part("comments").parts()) {
    if (thread["commentid"].text() == commentId || placeOfComment(thread["childs"], commentId) >= 0) return thread;
  }
  return {};
}

Record Waves::keptComment(std::string_view postId, std::string_view commentId) {
  Record thread = threadOf(postId, commentId);
  const int place = placeOfComment(thread["childs"], commentId);
  return place < 0 ? thread : thread.part("childs").part(place);
}

Value Waves::replies(std::string_view postId, std::string_view commentId) {
  Record list = Value::list();
  for (const Value& reply : threadOf(postId, commentId)["childs"].items())
    list.add(show(reply, kept(postId)).set("type", 2));
  return list;
}

// What the person is there now: who has asked for help, or who helps, if he has chosen that. Below his own posts he is
// their author.
Value Waves::labelFor(const Value& post) const {
  if (post["userId"].text() == m_me) return {};
  constexpr std::string_view Helps = "2";
  const Value me = m_people[m_me], asker = m_posts[post["refFeedId"].text()]["userId"];
  // Comes before the roles: whoever asked is the asker below answers to him, also when he has
  // chosen to help.
  if (sameId(asker, m_me)) return "求助者";
  for (const Value& role : me["userRoles"].items()) {
    if (role["role"].text() == Helps && sameId(role["role"], me["activeRole"]["role"])) return role["name"];
  }
  return {};
}

Value Waves::comment(std::string_view postId, std::string_view text, std::string_view under, std::string_view by) {
  Record post = kept(postId), thread = threadOf(postId, under);
  Record comment = Value::map({{"commentid", "said" + std::to_string(++m_written)},
                               {"userId", by.empty() ? std::string_view(m_me) : by},
                               {"content", text},
                               {"createTime", std::int64_t(now())}});
  if (thread) {
    // An answer to an answer joins the same thread, so threads stay one level deep, as countOf()
    // and placeOfComment() take them. Answers go to the end, new threads to the front.
    thread.part("childs", Value::list()).add(comment);
  } else {
    post.part("comments", Value::list()).insert(0, comment);
  }
  return show(comment, post).set("type", thread ? 2 : 1);
}

void Waves::uncomment(std::string_view postId, std::string_view commentId) {
  Record thread = threadOf(postId, commentId);
  const bool isThread = thread["commentid"].text() == commentId;
  // A thread goes with all its answers, an answer alone.
  Record list = isThread ? kept(postId).part("comments") : thread.part("childs");
  if (const int place = placeOfComment(list, commentId); place >= 0) list.removeAt(place);
}

void count(Record record, std::string_view key, std::int64_t by) {
  // Stops at zero: 3 and -1 make 2, 0 and -1 stay 0.
  record.set(key, std::max<std::int64_t>(0, record[key].whole() + by));
}

}  // namespace kx::service
