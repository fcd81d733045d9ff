/*
 * Keeps the notices of what others did and turns them into the rows, buttons and links that the
 * app shows. The notices stay sorted with the newest first, and finding the latest one, the giver
 * of a present and the line below what is new all rely on that order. A notice holds only the ids
 * of its post and comment; both are looked up in Waves whenever a row is built, so a deleted post
 * hides its notices and a deleted comment is marked. Asking for the first page of a kind marks it
 * as read and keeps its rows for the pages that follow.
 */
#include "local_service/feed/Notices.h"

#include <algorithm>
#include <string>
#include <utility>

#include "local_service/feed/Waves.h"
#include "platform/values/Json.h"

namespace kx::service {
namespace {

// As the notices' own page and the app's list of messages name them.
struct Kind {
  // `name` is compared with the "kind" of a notice, while `type` and `number` are what the app
  // receives as "type" and "kind".
  std::string_view name, type;
  int number;
  std::string_view title, icon;
};
constexpr Kind Kinds[] = {{"COMMENT_LIKE", "", 3, "小云穹互动", "nimbus_comment"},
                          {"REWARD", "2", 2, "流光", "nimbus_meteor"},
                          {"VOTE", "3", 4, "投票互动", "nimbus_vote"}};

// Readers of notices see one name.
Record userOf(const Waves& waves, const Value& notice) {
  // A remark that the person has given the user replaces the name, so the rows don't need to know
  // of remarks.
  Record user = waves.user(notice["userId"].text());
  if (const std::string remark = user["remark"].text(); !remark.empty()) user.set("name", remark);
  return user;
}

}  // namespace

// "ago" counts minutes, so 5 becomes a createTime 300 seconds before unixTime. The stable sort
// leaves notices of the same second in the order of the data.
Notices::Notices(const Value& data, Waves& waves, double unixTime, std::function<void()> ring)
    : m_waves(waves), m_ring(std::move(ring)) {
  constexpr double Minute = 60;
  for (const Value& notice : data.items())
    m_notices.push_back(notice.copy().set("createTime", std::int64_t(unixTime - notice["ago"].num() * Minute)));
  std::ranges::stable_sort(m_notices, std::greater(), [](const Value& notice) { return notice["createTime"].num(); });
}

// It is stamped with the present time and put in front, which keeps the order without sorting
// again. The ring comes last, so that whoever answers it already finds the notice.
void Notices::add(Record notice) {
  notice.set("createTime", std::int64_t(m_waves.now())).set("isNew", 1);
  m_notices.insert(m_notices.begin(), std::move(notice));
  m_ring();
}

// With its post.
bool Notices::isLost(const Value& notice) const {
  // A notice without "feedid", such as one with its own picture, can't be lost.
  return notice.has("feedid") && !m_waves.kept(notice["feedid"].text());
}

std::string Notices::giverOf(std::string_view present) const {
  // When several notices name the same present, the newest one counts.
  const auto found =
      std::ranges::find(m_notices, present, [](const Record& notice) { return notice["thanks"].text(); });
  return found == m_notices.end() ? "" : (*found)["userId"].text();
}

Value Notices::kinds() const {
  Record list = Value::list();
  for (const Kind& kind : Kinds) {
    Value latest;
    int news = 0;
    for (const Record& notice : m_notices) {
      if (notice["kind"].text() != kind.name || isLost(notice)) continue;
      // The first match is the newest one, as m_notices is in that order.
      if (!latest) latest = notice;
      news += int(notice["isNew"].whole());
    }
    Record row = Value::map({{"type", kind.type}, {"kind", kind.number}, {"title", kind.title}, {"icon", kind.icon}});
    // The row goes into the list with words for an empty kind. What is set further down has to
    // reach this same row, so `row` must not become a copy of its own.
    list.add(row.set("text", "还没有人来过"));
    if (!latest) continue;
    const Value votes = m_waves.kept(latest["feedid"].text())["voteInfo"]["totalCount"];
    const std::string text = kind.name == "VOTE" ? "你的投票已有 " + votes.text() + " 人参与"
                                                 : userOf(m_waves, latest)["name"].text() + " " + latest["says"].text();
    // Without news the key is left out altogether and not sent as 0.
    if (news) row.set("news", Value::map({{"count", news}}));
    row.set("feed", about(latest)).set("text", text).set("time", m_waves.ago(latest["createTime"]));
  }
  return list;
}

Value Notices::list(std::string_view kind, const Value& thanked, bool begins) {
  if (!begins) return m_listed[kind];
  Record rows = Value::list();
  bool isNew = false;
  for (const Record& notice : m_notices) {
    if (notice["kind"].text() != kind || isLost(notice)) continue;
    // `isNew` holds the flag of the row before until it is exchanged. With the flags 1, 1, 0 the
    // third row finds wasNew true and isNew false, so the line goes in between the second and the
    // third. If all are new or none is, there is no line.
    const bool wasNew = std::exchange(isNew, notice["isNew"].flag());
    if (wasNew && !isNew) rows.add(Value::map({{"type", "line"}}));
    rows.add(row(notice, thanked));
  }
  // Only now, since the loop above still needs the flags to place the line. After this kinds()
  // counts no news for this kind.
  for (Record& notice : m_notices) {
    if (notice["kind"].text() == kind) notice.remove("isNew");
  }
  m_listed.set(kind, rows);
  return rows;
}

Record Notices::row(const Value& notice, const Value& thanked) const {
  const Value who = notice["userId"], post = notice["feedid"], said = notice["commentId"];
  Record row = Value::map({{"user", userOf(m_waves, notice).set("kanuId", who)},
                           {"content", notice["says"]},
                           {"sendTimeFormat", m_waves.ago(notice["createTime"])},
                           {"label", notice["label"]},
                           {"feedid", post},
                           {"commentId", said},
                           {"feed", about(notice)},
                           {"detailGoto", way(notice)},
                           {"buttonList", buttons(notice, thanked)}});
  // The row tells by its post whether it is private, so this has to follow the building of "feed".
  if (row["feed"]["privacy"].flag()) row.set("feedStatusEnum", "PRIVATE");
  if (!said) return row;
  const Value comment = m_waves.keptComment(post.text(), said.text());
  // The notice outlives its comment: the row stays, with a mark in place of the content.
  if (!comment) return row.set("notifyItemDeleteEnum", "COMMENT_DELETE");
  return row.set("comment", Value::map({{"content", comment["content"]}}));
}

// To the very comment, where there is one.
Value Notices::way(const Value& notice) const {
  if (const Value own = notice["goto"]) return own;
  const Value post = notice["feedid"], said = notice["commentId"], theme = m_waves.kept(post.text())["theme"];
  // This page takes the id as "feedId", the detail page below as "feedid"; the two spellings must
  // not be unified.
  if (theme.whole() == WorryTheme) return pageGoto("NimbusHelpDetailPage.vela", Value::map({{"feedId", post}}));
  Record place = Value::map({{"feedid", post}});
  if (theme.whole() == AnswerTheme) place.set("type", "2");
  if (said) place.set("firstCommentId", said).set("showFirstComment", 1);
  return pageGoto("FeedDetailView.vela", place);
}

// What the row shows beside the words.
Record Notices::about(const Value& notice) const {
  if (const Value picture = notice["picture"])
    return Value::map({{"feedTypeEnum", "PIC"}, {"pics", Value::list({Value::map({{"small", picture}})})}});
  Record post = m_waves.post(notice["feedid"].text());
  // The title of a vote lies inside "voteInfo" and is lifted to where the row's post has its
  // title.
  if (const Value title = post["voteInfo"]["title"]) post.set("title", title);
  return post.set("emotion", notice["emotion"]);
}

// Thanks come first: a present already thanked for gets a disabled button, one still open a button
// with the path for thanking. Only a notice without thanks can offer a reply.
Value Notices::buttons(const Value& notice, const Value& thanked) const {
  const std::string thanks = notice["thanks"].text();
  if (!thanks.empty() && thanked[thanks].flag())
    return Value::list({Value::map({{"type", "none"}, {"text", "已感谢"}, {"enable", 0}})});
  if (!thanks.empty()) {
    const std::string path = "v4/nimbus/notify/thank/" + thanks;
    return Value::list({Value::map({{"type", "THANK"}, {"text", "感谢"}, {"action", path}})});
  }
  const Value said = m_waves.keptComment(notice["feedid"].text(), notice["commentId"].text());
  // Replying makes sense only when the comment was written by the one the notice is about. If he
  // merely liked a comment of somebody else, the row gets no buttons.
  if (!sameId(said["userId"], notice["userId"])) return {};
  const Value whom = Value::map({{"remoteId", notice["userId"]}});
  // The action is text within text: "prm" is itself JSON in a string, and the whole is turned into
  // JSON once more below.
  const Value chat = Value::map({{"a", "goto_nimbus_chat"}, {"prm", toJson(whom)}});
  return Value::list(
      {Value::map({{"type", "REPLY"}, {"text", "回复"}}),
       Value::map({{"type", "HAVE_A_CHAT"}, {"text", "聊一聊"}, {"action", toJson(Value::map({{"m", chat}}))}})});
}

}  // namespace kx::service
