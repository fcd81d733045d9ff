#include "nimbus/core/Posts.h"

#include <algorithm>
#include <utility>

#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"

namespace kx::nimbus {
namespace {

void add(Record record, std::string_view key, std::int64_t by) {
  record.set(key, std::max<std::int64_t>(0, record[key].whole() + by));
}

void like(Record post, bool liked) {
  if (isOne(post["isLike"]) == liked) return;
  post.set("isLike", liked ? 1 : 0);
  add(post, "likeNum", liked ? 1 : -1);
}

void reward(Record post, const Value& news) {
  const std::int64_t count = news["count"].whole();
  post.set("lightNum", std::max(post["lightNum"].whole() + count, news["total"].whole()));
  if (count > 0) post.set("isReward", 1);
}

void vote(Record info, const Value& index, const Value& desc) {
  if (isOne(info["voted"])) return;
  for (Record& option : info.part("options").parts()) {
    if (!sameId(option["index"], index)) continue;
    option.set("selected", 1);
    add(option, "count", 1);
    break;
  }
  add(info, "totalCount", 1);
  info.set("voted", 1).set("showComment", 1).set("desc", desc);
}

}  // namespace

Value postOf(const Value& row) { return row["source"].isMap() ? row["source"] : row; }
Value postIdIn(const Value& news) { return news.has("feedId") ? news["feedId"] : news["feedid"]; }
Value worryIdIn(const Value& answer) {
  return answer.has("refFeedId") ? answer["refFeedId"] : answer["ext"]["refFeedId"];
}

Posts::Posts(NimbusContext& nimbus) : m_nimbus(nimbus) {
  auto& events = nimbus.host().events;
  events.on(Noti::FeedStatus, m_life, [this](const Value& message) { heard(payloadOf(message)); });
  events.on(Noti::Answered, m_life, [this](const Value& message) { answered(payloadOf(message)); });
  events.on(Noti::RefreshTheme5BottomView, m_life, [this](const Value& message) { commentHeard(payloadOf(message)); });
  events.on(Noti::RemarkName, m_life, [this](const Value& message) {
    const Value news = payloadOf(message);
    if (news.has("data")) authorChanged(news["uid"], "remark", news["data"]);
  });
  events.on(Noti::RefreshProfilePhoto, m_life, [this](const Value& message) {
    const Value photo = payloadOf(message)["photo"];
    if (isPhoto(photo.text())) authorChanged(m_nimbus.user().id(), "photo", photo);
  });
}

// ---- Posts that come

Value Posts::take(const Value& post, std::string_view from) {
  const std::string id = post["feedid"].text();
  if (id.empty()) return post;
  Known& known = m_posts[id];
  if (known.post != post) known.post.clear().merge(post);
  for (const std::string_view count : {"likeNum", "lightNum", "commentNum"}) {
    if (!post.has(count)) known.post.set(count, 0);
  }
  // Where a comment stands on the card itself, the number belongs to that.
  known.keepsComments = from == SourceFrom::feed && post.has("commentItem");
  return known.post;
}

Value Posts::takeRow(const Value& row, std::string_view from) {
  if (!row["source"].isMap()) return take(row, from);
  return row.copy().set("source", take(row["source"], from));
}

void Posts::watch(const Value& post, const LifeSign& owner, Heard heard) {
  const auto known = m_posts.find(post["feedid"].text());
  if (known == m_posts.end()) return;
  auto& watchers = known->second.watchers;
  std::erase_if(watchers, [](const Watcher& each) { return !each.owner.on(); });
  watchers.push_back({owner, std::move(heard)});
}

// ---- What happens to them

// Whoever hears of it may take in other posts meanwhile.
void Posts::tell(const Known& known, const Value& news) {
  const std::vector<Watcher> watchers = known.watchers;
  for (const Watcher& each : watchers) {
    if (each.owner.on()) each.heard(news);
  }
}

void Posts::heard(const Value& news) {
  const auto found = m_posts.find(postIdIn(news).text());
  if (found == m_posts.end()) return;
  Known& known = found->second;
  const std::string type = news["types"].text();
  if (type == "like") like(known.post, isOne(news["isLike"]));
  if (type == "star") reward(known.post, news);
  if (type == "dislike") known.post.set("isDislike", 1);
  if (type == "share") add(known.post, "shareNum", 1);
  if (type == "thank") known.post.set("alreadyThanks", true);
  if (type == "comment" && !known.keepsComments) {
    const std::int64_t count = known.post["commentNum"].whole() + news["count"].whole();
    known.post.set("commentNum", std::max({count, news["total"].whole(), std::int64_t(0)}));
  }
  tell(known, news);
}

// The answer names its worry. One that doesn't may belong to any.
void Posts::answered(const Value& answer) {
  const Value worry = worryIdIn(answer);
  const Value news = Value::map({{"types", "answer"}});
  std::vector<Known> told;
  for (auto& [id, known] : m_posts) {
    const bool isAsked = worry.text().empty() ? known.post.has("answerNum") : id == worry.text();
    if (!isAsked) continue;
    const int emotion = int(answer["emotion"].whole());
    if (emotion == 1 || emotion == 2) add(known.post, emotion == 1 ? "comfortNum" : "angerNum", 1);
    answer.has("answerNum") ? void(known.post.set("answerNum", answer["answerNum"])) : add(known.post, "answerNum", 1);
    told.push_back(known);
  }
  for (const Known& known : told) tell(known, news);
}

void Posts::authorChanged(const Value& userId, std::string_view key, const Value& value) {
  std::vector<Known> told;
  for (auto& [id, known] : m_posts) {
    Record author = known.post.part("userVo");
    if (!sameId(author["userId"], userId)) continue;
    author.set(key, value);
    told.push_back(known);
  }
  for (const Known& known : told) tell(known, Value::map({{"types", "author"}}));
}

void Posts::set(const Value& post, std::string_view key, const Value& value) {
  const auto known = m_posts.find(post["feedid"].text());
  if (known == m_posts.end()) return;
  known->second.post.set(key, value);
  tell(known->second, Value::map({{"types", key}}));
}

void Posts::voted(const Value& feedId, const Value& index, const Value& desc) {
  const auto known = m_posts.find(feedId.text());
  if (known == m_posts.end() || !known->second.post["voteInfo"].has("icon")) return;
  vote(known->second.post.part("voteInfo"), index, desc);
  tell(known->second, Value::map({{"types", "vote"}}));
}

// ---- Comments

void Posts::likeComment(const Value& comment, std::string_view source, const LifeSign& owner,
                        std::function<void(const ApiReply& reply, bool liked)> done) {
  const std::string id = comment["commentid"].text();
  if (!m_likes.insert(id).second) return;
  const bool liked = !isOne(comment["isLike"]);
  const Value fields = Value::map({{"feedid", comment["feedid"]},
                                   {"commentid", id},
                                   {"toggle", liked ? "1" : "0"},
                                   {"source", source.empty() ? Value() : Value(source)}});
  m_nimbus.api().call(URLType::CommentLike, fields, m_life,
                      [this, id, liked, owner, done = std::move(done)](const ApiReply& reply) {
                        m_likes.erase(id);
                        if (reply.ok && owner.on()) done(reply, liked);
                      });
}

void Posts::commentLiked(const Value& post, const Value& answer) {
  const auto known = m_posts.find(post["feedid"].text());
  if (known == m_posts.end()) return;
  Record comment = known->second.post.part("commentItem");
  comment.set("isLike", answer["status"].num()).set("likeCount", answer["count"].num());
  tell(known->second, Value::map({{"types", "comment.like"}}));
}

// Another page's news of the comment that stands on a card.
void Posts::commentHeard(const Value& news) {
  for (auto& [id, known] : m_posts) {
    Record comment = known.post.part("commentItem");
    if (!sameId(news["commentid"], comment["commentid"])) continue;
    if (news["types"].text() == "like") return commentLiked(known.post, news);
    add(comment, "childCount", news["countType"].text() == "add" ? 1 : -1);
    return tell(known, Value::map({{"types", "comment.replies"}}));
  }
}

}  // namespace kx::nimbus
