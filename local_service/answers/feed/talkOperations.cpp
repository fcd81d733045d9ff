/*
 * Answers what people say to each other below posts and in private, and holds the helpers for
 * posts, meteors and tasks that postAnswers.h declares. A request usually names a post, which is
 * looked up in Waves; there the answer or comment is stored, and Echoes hears of it so that others
 * can react. Meteors move through changeMeteors, which keeps the balance and the list of records
 * in step, and the streak of days behind a doubled reward is read from those records. Functions
 * that can refuse do so before they change posts or comments. The table at the end ties the paths
 * to the functions.
 */
#include <set>
#include <string>

#include "local_service/answers/feed/postAnswers.h"
#include "local_service/answers/operations.h"
#include "local_service/core/lists.h"
#include "local_service/feed/Echoes.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"

// What people say to each other: answers to worries, and comments.
namespace kx::service {

// The first of the three names with a value wins. If none has one, the empty id goes to the
// lookup, and callers that test its result answer with gone().
std::string postOf(const Request& request) {
  for (const std::string_view key : {"feedid", "feedId", "post_id"}) {
    if (const std::string id = request.text(key); !id.empty()) return id;
  }
  return "";
}

// Takes the text of the first piece only. Content that doesn't parse as a list counts as plain
// words: [{"text":"你好"}] and 你好 both give 你好.
std::string wordsIn(const Request& request) {
  const std::string content = request.text("content");
  const Value pieces = parseJson(content);
  return pieces.isList() ? pieces[0]["text"].text() : content;
}

// Both numbers from the request are clamped, so an index past the end gives an empty page and a
// count of 0 still asks for one row. With 30 rows, index 10 and count 20, the page holds the 12
// rows from 10 to 21, and as 22 < 30, "remain" is 1. It is a flag, not the number of rows left.
Record pageOf(const Request& request, std::string_view key, const Value& rows) {
  constexpr int LongestPage = 12;
  const int from = std::clamp(request.num("index"), 0, rows.size());
  const Value page = partOf(rows, from, std::clamp(request.num("count"), 1, LongestPage));
  const bool hasMore = from + page.size() < rows.size();
  return Value::map({{key, page}, {"index", from}, {"count", page.size()}, {"remain", int(hasMore)}});
}

// Looks for the words anywhere in the text, so they are also found inside a longer sentence.
bool isRude(std::string_view words) {
  constexpr std::string_view Rude[] = {"滚开", "闭嘴", "去死", "傻逼"};
  return std::ranges::any_of(Rude, [words](std::string_view each) { return words.find(each) != words.npos; });
}

namespace {

// The one place here that changes the balance, so that each change has its record. The newest
// record stands first. `by` is negative when meteors are spent. daysInARow depends on "recordType"
// and "createTime", so these must keep their form.
void changeMeteors(const Request& request, std::int64_t by, std::string_view what, std::string_view icon) {
  Record me = waves(request).me();
  count(me, "starCount", by);
  me.part("meteors").insert(0, Value::map({{"icon", icon},
                                           {"recordType", what},
                                           {"createTime", std::int64_t(request.rooms.unixTime())},
                                           {"starCount", by}}));
}

}  // namespace

// Raises the count of the post and that of its writer, but takes nothing from the giver: a caller
// that wants it paid for calls pay first, as thank does.
void light(const Request& request, Record post, std::int64_t meteors) {
  count(post, "lightNum", meteors);
  count(waves(request).person(post["userId"].text()), "lightCount", meteors);
  post.set("isReward", 1);
}

// A balance that just suffices will do: 5 meteors pay a price of 5 and leave 0. On false nothing
// has changed, so the caller can simply refuse.
bool pay(const Request& request, std::int64_t meteors, std::string_view what) {
  if (waves(request).me()["starCount"].whole() < meteors) return false;
  changeMeteors(request, -meteors, what, "nimbus_task_light");
  return true;
}

namespace {

Record tasksOf(const Request& request) {
  Record kept = request.kept;
  return kept.part("tasks");
}

// For how many days in a row, yesterday the last, the record has this.
int daysInARow(const Request& request, std::string_view what) {
  // Collects the local dates with such a record, where several on one day count once, and then
  // steps back from yesterday until a date is missing. With records on the 3rd, 4th and 5th, the
  // result on the 6th is 3; without the one on the 5th it is 0. Today is left out, so payTask adds
  // it.
  constexpr double Day = 86'400;
  const auto dayOf = [&request](const Value& time) { return waves(request).localDate(time, "%Y-%m-%d"); };
  std::set<std::string> days;
  for (const Value& record : waves(request).me()["meteors"].items()) {
    if (record["recordType"].text() == what) days.insert(dayOf(record["createTime"]));
  }
  int count = 0;
  while (days.contains(dayOf(waves(request).now() - (count + 1) * Day))) ++count;
  return count;
}

// Marks the task as done and pays for it without asking whether it was done before; that is up to
// the caller. The reward doubles once the streak, today included, reaches "doubleFromDay": if that
// is 3 and there were two days before today, 2 + 1 >= 3 and 10 meteors become 20.
void payTask(const Request& request, std::string_view task) {
  tasksOf(request).set(task, 1);
  const Value reward = waves(request).rewardFor(task);
  const std::string what = reward["for"].text();
  const bool isDoubled = reward.has("doubleFromDay") && daysInARow(request, what) + 1 >= reward["doubleFromDay"].num();
  changeMeteors(request, reward["meteors"].whole() * (isDoubled ? 2 : 1), what, reward["icon"].text());
}

}  // namespace

// The mark in the tasks makes repeated calls harmless, so callers needn't check whether the task
// is done today. A second call neither pays nor sends the news.
void finishTask(const Request& request, std::string_view task) {
  if (tasksOf(request)[task].flag()) return;
  payTask(request, task);
  request.rooms.onFeedNews("event_task_finish");
}

void renewTasks(const Request& request) {
  // The marks are cleared before "daily" is paid, or its own mark would be lost again. payTask is
  // called directly, so this reward comes without the news that finishTask sends.
  Record tasks = tasksOf(request);
  for (const std::string& task : tasks.keys()) tasks.set(task, 0);
  waves(request).me().set("lit", 0);
  payTask(request, "daily");
}

namespace {

// Pages for answering one worry after another close with the last answer of a round; the next answer begins a new one.
std::int64_t answerOfRound(Record me, std::string_view round, int last) {
  // Runs from 1 to `last` and then starts over. With last = 9, a kept 0 gives 1, 8 gives 9, and 9
  // gives 1 again. `round` names the field that keeps the number, so separate rounds don't disturb
  // each other.
  me.set(round, me[round].whole() % last + 1);
  return me[round].whole();
}
constexpr int LastAnswer = 9, LastOfWomen = 14;

// Whoever hurts others may not speak for a while.
bool isSilenced(const Request& request) {
  constexpr double Silence = 60;
  const double now = request.rooms.unixTime();
  Record me = waves(request).me();
  // Asking has an effect: rude words set the end of the silence to a minute from now, so the
  // comparison below already refuses the request that contains them. More rude words during the
  // silence start the minute again.
  if (isRude(wordsIn(request))) me.set("silentUntil", now + Silence);
  return now < me["silentUntil"].num();
}
// The sentence travels as the data of the answer, and its message stays empty.
Answer silenced() {
  constexpr int Code = 517;
  return {"你刚才的话可能会伤到别人，一分钟后才能继续发言。小云穹希望每颗星星都被温柔对待。", Code, ""};
}

// Below a post, or under a comment there. Whoever wrote that hears it.
Value say(const Request& request, std::string_view text, const std::string& under = "") {
  // An empty `under` means a comment on the post itself. Nothing here checks that the post exists,
  // so callers do that first.
  const std::string id = postOf(request);
  const Value written = waves(request).comment(id, text, under);
  count(waves(request).me(), "commentCount", 1);
  request.rooms.echoes().commented(id, written["commentid"].text(), under);
  return written;
}

// ---- Worries

// The task is to answer a stranger, and pages say that a few words bring nothing.
void rewardAnswer(const Request& request, const Value& worry, std::string_view words) {
  // Counted in characters, not bytes: 谢谢你 has 3 and brings nothing, though it takes 9 bytes in
  // UTF-8.
  constexpr int Enough = 5;
  const bool isOwn = worry["userId"].text() == request.me();
  if (!isOwn && characterCount(words) >= Enough) finishTask(request, "answer");
}

// An answer is a post of its own that points to the worry by "refFeedId". The caller has to check
// the worry and the silence beforehand. The record is returned so that the caller can add what its
// page needs.
Record publishAnswer(const Request& request, const std::string& worry, std::string_view words) {
  const int emotion = request.num("emotion");
  // Emotion 0 leaves the worry's counts alone, 1 raises "comfortNum", and other values raise
  // "angerNum".
  if (emotion) count(waves(request).kept(worry), emotion == 1 ? "comfortNum" : "angerNum", 1);
  const std::string id =
      waves(request).write(Value::map({{"theme", 4}, {"content", words}, {"emotion", emotion}, {"refFeedId", worry}}));
  request.rooms.echoes().posted(id);
  Record post = waves(request).post(id);
  rewardAnswer(request, waves(request).kept(worry), words);
  return post;
}

Answer answers(const Request& request) {
  const Value rows = waves(request).answersTo(postOf(request), request.text("sort") == "new");
  return {pageOf(request, "feeds", rows).set("untilTime", 0)};
}

// The worry comes as "refFeedId", a name that postOf doesn't look for. isSilenced must run before
// anything is published, as it also judges the words of this very request.
Answer answer(const Request& request) {
  const std::string worry = request.text("refFeedId");
  if (!waves(request).kept(worry)) return gone();
  if (isSilenced(request)) return silenced();
  Record post = publishAnswer(request, worry, request.text("content"));
  post.set("answerSendNum", answerOfRound(waves(request).me(), "answers", LastAnswer));
  // Who is upset for a stranger may like to help more of them.
  if (request.num("emotion") == 2)
    post.set("popWindow", true)
        .set("activityGoto", pageGoto("NimbusAnswerHelpPage.vela", Value::map({{"source", "act"}})));
  return {post};
}

// The post named here is the answer that earns the thanks. All refusals come before the payment or
// with it, so a refused request costs nothing. The mark "alreadyThanks" keeps a second request
// from paying again. The thanks then also appear as a comment below the answer.
Answer thank(const Request& request) {
  constexpr int Thanks = 5, AlreadyThanked = 409;
  Record answer = waves(request).kept(postOf(request));
  if (!answer) return gone();
  if (answer["alreadyThanks"]) return refused(AlreadyThanked, "你已经感谢过TA了");
  if (!pay(request, Thanks, "感谢回应")) return refused(TooFewMeteors, "流星不足");
  light(request, answer, Thanks);
  answer.set("alreadyThanks", true);
  return {Value::map({{"cost", Thanks}, {"toast", "已送出 5 颗流星"}, {"comment", say(request, "谢谢你")}})};
}

Answer look(const Request& request) {
  // A post that is gone is passed over quietly, and the page gets the same empty answer.
  if (const Record worry = waves(request).kept(postOf(request))) count(worry, "viewNum", 1);
  return {};
}

Answer strangersWorry(const Request& request) {
  // The named worry is preferred; without it, another one drifts in, so the page needn't handle a
  // missing post.
  const Value wanted = waves(request).post(postOf(request));
  return {wanted ? wanted : waves(request).drift(Waves::OnlyWorries)};
}

// Some worries are answered in private, some in public, and some both ways.
std::string_view wayToAnswer(Record me) {
  // The ways take turns by a counter in the person's record: worries 0, 1 and 2 give B, A and C,
  // and 3 gives B again. Each call uses up a turn, so call it once per worry.
  constexpr std::string_view Ways[] = {"B", "A", "C"};
  const std::int64_t worry = me["worries"].whole();
  me.set("worries", worry + 1);
  return Ways[worry % std::ssize(Ways)];
}

// What drifts to somebody who fishes for it. The one that comes by itself once a day is free. Both are answered in
// private, and what one tells somebody alone stands nowhere else.
Answer salvage(const Request& request) {
  constexpr int Price = 10, NoMeteors = 702;
  const bool isFished = request.text("source") == "gravitation";
  // Payment comes before anything drifts in, and too few meteors have a code of their own here,
  // not TooFewMeteors.
  if (isFished && !pay(request, Price, "接收电波")) return refused(NoMeteors, "流星不足");
  Record post = waves(request).drift(isFished ? Waves::Anything : Waves::OnlyThoughts);
  const bool isWorry = post["theme"].whole() == WorryTheme;
  post.set("type", isWorry ? 1 : 0);
  // wayToAnswer runs for worries alone, so other posts don't use up a turn.
  return {Value::map({{"requestSpaceTime", 1},
                      {"userOnlineInfo", Value::map({{"description", "刚刚在线"}})},
                      {"helpMd5Group", isWorry ? wayToAnswer(waves(request).me()) : "B"},
                      {"driftComment", false},
                      {"feed", post}})};
}

Answer pair(const Request& request) { return {waves(request).meet()}; }

// ---- Comments

Answer comments(const Request& request) {
  const std::string id = postOf(request);
  if (!waves(request).kept(id)) return gone();
  // Each comment is wrapped as "source" here, while folded and replies pass their rows on as they
  // are. "hasFold" tells the page whether there are comments to ask folded for.
  Record rows = Value::list();
  for (const Value& comment : waves(request).commentsFrom(id, request.text("topCommentId")).items())
    rows.add(Value::map({{"source", comment}}));
  return {pageOf(request, "lists", rows).set("hasFold", !waves(request).comments(id, true).empty())};
}
Answer folded(const Request& request) {
  return {pageOf(request, "lists", waves(request).comments(postOf(request), true)).set("hasFold", false)};
}
Answer replies(const Request& request) {
  return {pageOf(request, "lists", waves(request).replies(postOf(request), request.text("commentid")))};
}

// The assistant's proposals: some for this post, then such as fit any. They stay until they have been sent or the
// person asks for others, and none comes twice.
Answer propose(const Request& request) {
  // The person gets ten rounds a day with up to five proposals each. Texts wait in "texts" and
  // move to "proposed" when a round is drawn.
  constexpr int OnOneDay = 10, Together = 5;
  Record post = waves(request).kept(postOf(request));
  if (!post) return gone();
  Record kept = request.kept, assistant = kept.part("assistant"), own = post.part("assistant", Value::map());
  // The first request on a new day fills up the rounds; what was left of the day before doesn't
  // add to them.
  if (const std::string today = waves(request).today(); assistant["day"].text() != today)
    assistant.set("day", today).set("left", OnOneDay);
  Record proposed = own.part("proposed", Value::list());
  const auto isSaid = [comments = post["comments"]](const Value& text) {
    const auto all = comments.items();
    return std::any_of(all.begin(), all.end(), [&](const Value& each) { return each["content"] == text; });
  };
  // Goes backwards, because removing an entry shifts those after it. "change" drops all proposals,
  // otherwise only those that already stand below the post as comments.
  for (int i = proposed.size(); i-- > 0;) {
    if (request.text("source") == "change" || isSaid(proposed[i])) proposed.removeAt(i);
  }
  // A new round is drawn, and counted, only when no proposal is left. If two of five remain, these
  // two are shown again at no cost.
  if (proposed.empty() && assistant["left"].whole() > 0) {
    count(assistant, "left", -1);
    for (Record source : {own.part("texts"), assistant.part("texts")}) {
      // A text leaves its source as it is proposed, which is why it can't come twice. The post's
      // own texts go first: if it has 3, the general ones supply 2.
      for (; proposed.size() < Together && !source.empty(); source.removeAt(0)) proposed.add(source[0]);
    }
  }
  Record texts = Value::list(), data = Value::map({{"remainCount", assistant["left"]}});
  for (const Value& text : proposed.items())
    texts.add(Value::map({{"content", text}, {"logMap", Value::map({{"id", text}})}}));
  // Nothing to propose, for instance because the rounds of the day are used up: the page gets
  // "countEmpty" in place of the texts.
  if (texts.empty()) return {data.set("countEmpty", assistant["none"])};
  return {data.set("texts", texts).set("reason", own["reason"])};
}

// The activity for upset people sends answers as if they were comments.
Answer answerInActivity(const Request& request, const std::string& worry) {
  const Record me = waves(request).me();
  const int last = me["sex"].text() == "F" ? LastOfWomen : LastAnswer;
  Record answer = publishAnswer(request, worry, wordsIn(request));
  // The id of the new post doubles as "commentid", so the page can delete it like a comment;
  // uncomment knows this case. The round has its own field and is longer for women, 14 answers
  // where others have 9.
  return {answer.set("commentid", answer["feedid"])
              .set("answerSendNum", answerOfRound(me, "activityAnswers", last))
              .set("user", Value::map({{"sex", me["sex"]}}))};
}

Answer comment(const Request& request) {
  const std::string id = postOf(request);
  if (!waves(request).kept(id)) return gone();
  if (isSilenced(request)) return silenced();
  // Stands after both checks, so answers in the activity are held to the same rules as comments.
  if (request.text("source") == "act") return answerInActivity(request, id);
  return {say(request, wordsIn(request), request.text("commentid"))};
}
Answer uncomment(const Request& request) {
  const std::string id = request.text("commentid");
  // The id may belong to a post from answerInActivity. It is removed as a post only if the person
  // wrote it; otherwise the id is taken for that of a comment.
  if (const Value answer = waves(request).kept(id); answer && answer["userId"].text() == request.me())
    return waves(request).remove(id), Answer{};  // given in the activity
  const Value comment = waves(request).keptComment(postOf(request), id);
  // Undoes the count that say raised, for his own comments only. The comment must be read before
  // it is removed below, since its writer decides this.
  if (sameId(comment["userId"], request.me())) count(waves(request).me(), "commentCount", -1);
  waves(request).uncomment(postOf(request), id);
  return {};
}

Answer likeComment(const Request& request) {
  const std::string id = postOf(request);
  Record comment = waves(request).keptComment(id, request.text("commentid"));
  if (!comment) return refused(Gone, "评论已删除");
  const int liked = request.num("toggle");
  // The counts move only when the state changes. Liking a comment with 3 likes gives 4, and the
  // same request once more leaves 4. "isLike" is therefore stored after the comparison.
  if (comment["isLike"].whole() != liked) {
    count(comment, "likeCount", liked ? 1 : -1);
    count(waves(request).me(), "likeCount", liked ? 1 : -1);
  }
  comment.set("isLike", liked);
  return {Value::map({{"status", liked},
                      {"count", comment["likeCount"]},
                      {"commentOwnerId", comment["userId"]},
                      {"feedOwnerId", waves(request).kept(id)["userId"]}})};
}

// ---- Notices

Answer kindsOfNotices(const Request& request) {
  return {Value::map({{"list", request.rooms.echoes().notices().kinds()}})};
}
Answer notices(const Request& request) {
  const std::string kind = request.text("notifyListEnum");
  // Without a kind the page gets "COMMENT_LIKE". The "thanks" are the marks that thankFor sets,
  // and the last argument is true for the first page only.
  const Value rows = request.rooms.echoes().notices().list(kind.empty() ? "COMMENT_LIKE" : kind, request.kept["thanks"],
                                                           request.num("index") == 0);
  return {pageOf(request, "lists", rows)};
}

Answer thankFor(const Request& request, std::string_view present) {
  Record kept = request.kept;
  // The mark outlasts this answer and goes into later lists of notices, while the disabled button
  // in the answer changes the page at once.
  kept.part("thanks").set(present, 1);
  request.rooms.echoes().thanked(present);
  return {Value::map(
      {{"toast", "已送出感谢"}, {"button", Value::map({{"type", "none"}, {"text", "已感谢"}, {"enable", 0}})}})};
}
Answer thankForMeteors(const Request& request) { return thankFor(request, "meteors"); }
Answer thankForGoodNight(const Request& request) { return thankFor(request, "goodNight"); }

// ---- In private

Answer answerInPrivate(const Request& request) {
  const std::string whom = request.text("receiver");
  waves(request).answerInPrivate(whom, request.text("content"), request.rooms.nod());
  request.rooms.echoes().answeredInPrivate();
  const Value post = waves(request).kept(postOf(request));
  // A private answer counts for the task as a public one does, but only if the post is a worry.
  if (post["theme"].whole() == WorryTheme) rewardAnswer(request, post, request.text("content"));
  return {};
}

// Those that the phone hasn't heard of.
Answer privateAnswers(const Request& request) {
  const Value all = waves(request).privateAnswers();
  // "from" is the place of the first answer wanted. The size of the whole list serves as a count
  // that reaches the end: of 8 answers, from = 5 gives the last 3.
  return {Value::map({{"list", partOf(all, request.num("from"), all.size())}})};
}

Answer answerInChat(const Request& request) {
  waves(request).answerInChat(request.text("remoteId"));
  return {Value::map({{"text", request.rooms.nod()}})};
}

constexpr Operation TalkOperations[] = {{"v4/nimbus/feed/answerLists", answers, Operation::Anywhere},
                                        {"v4/nimbus/feed/helpSend", answer, Operation::Anywhere},
                                        {"v4/nimbus/feed/answerThanks", thank, Operation::Anywhere},
                                        {"v4/nimbus/notify/thank/meteors", thankForMeteors, Operation::Anywhere},
                                        {"v4/nimbus/notify/thank/goodNight", thankForGoodNight, Operation::Anywhere},
                                        {"v4/nimbus/feed/helpFeedView", look, Operation::Anywhere},
                                        {"v4/nimbus/feed/activityDrift", strangersWorry, Operation::Anywhere},
                                        {"v4/nimbus/drift/salvage", salvage, Operation::Anywhere},
                                        {"v4/nimbus/match/fetch", pair, Operation::Anywhere},
                                        {"v4/nimbus/comment/lists", comments, Operation::Anywhere},
                                        {"v4/nimbus/comment/foldLists", folded, Operation::Anywhere},
                                        {"v4/nimbus/comment/second", replies, Operation::Anywhere},
                                        {"v4/nimbus/comment/recommend", propose, Operation::Anywhere},
                                        {"v4/nimbus/comment/add", comment, Operation::Anywhere},
                                        {"v4/nimbus/comment/del", uncomment, Operation::Anywhere},
                                        {"v4/nimbus/comment/like", likeComment, Operation::Anywhere},
                                        {"v4/nimbus/notify/kinds", kindsOfNotices, Operation::Anywhere},
                                        {"v4/nimbus/notify/lists", notices, Operation::Anywhere},
                                        {"v4/nimbus/drift/reply", answerInPrivate, Operation::Anywhere},
                                        {"v4/nimbus/chat/answers", privateAnswers, Operation::Anywhere},
                                        {"v4/nimbus/chat/say", answerInChat, Operation::Anywhere}};

}  // namespace

std::span<const Operation> talkOperations() { return TalkOperations; }

}  // namespace kx::service
