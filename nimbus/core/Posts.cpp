/*
 * Keeps the records of a page's posts in step with the service and with other pages. take() makes
 * or refills one record for each post and list, and watch() adds views to a post. Changes come as
 * events of the host, as calls from the page or as answers to lookUp(); they are written into the
 * records before the watchers hear of them. Except for counts, they also reach m_news, which
 * raises m_changes, and by that number lookUp() knows an outdated answer.
 */
#include "nimbus/core/Posts.h"

#include <algorithm>
#include <utility>

#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/authors.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"

namespace kx::nimbus {
namespace {

void add(Record record, std::string_view key, std::int64_t by) {
  record.set(key, std::max<std::int64_t>(0, record[key].whole() + by));
}

// The same news may arrive twice, so only a change of state counts: isLike 0 and likeNum 4 become
// 1 and 5, and a second like leaves 5.
void like(Record post, bool liked) {
  if (isOne(post["isLike"]) == liked) return;
  post.set("isLike", liked ? 1 : 0);
  add(post, "likeNum", liked ? 1 : -1);
}

// If the post was loaded again since they were given, its number may hold them.
void reward(Record post, const Value& news, bool isNewer) {
  // `count` is what was given now and `total` what the service says; the larger result wins. With
  // lightNum 10, count 5 and total 12 the record gets 15, while a newer record that already has 15
  // stays at 15.
  const std::int64_t count = news["count"].whole();
  post.set("lightNum", std::max(post["lightNum"].whole() + (isNewer ? 0 : count), news["total"].whole()));
  if (count > 0) post.set("isReward", 1);
}

void markVote(Record info, const Value& index, const Value& desc, bool asksWhy) {
  if (asksWhy) info.set("showComment", 1);  // also when the page has heard of its own vote before
  if (isOne(info["voted"])) return;
  for (Record& option : info.part("options").parts()) {
    if (!sameId(option["index"], index)) continue;
    option.set("selected", 1);
    add(option, "count", 1);
    break;
  }
  add(info, "totalCount", 1);
  info.set("voted", 1).set("desc", desc);
}

bool replace(Record post, std::string_view key, const Value& value) {
  if (post[key] == value) return false;
  post.set(key, value);
  return true;
}

// What others have done. An answer that doesn't speak of something changes nothing there.
bool takeCount(Record post, const Value& newer, std::string_view key) {
  if (!newer.has(key) || post[key].whole() == newer[key].whole()) return false;
  post.set(key, newer[key].whole());
  return true;
}

// Two counts compare while both know the same of the reader.
bool countLikes(Record post, const Value& newer) {
  // After a like here the record has isLike 1 and likeNum 5. An answer from before it, with 0 and
  // 4, must not take the number back to 4.
  return isOne(post["isLike"]) == isOne(newer["isLike"]) && takeCount(post, newer, "likeNum");
}

// Unless the reader's own vote may have been lost.
bool countVotes(Record post, const Value& newer, bool isLookedUp) {
  const Value before = post["voteInfo"], now = newer["voteInfo"];
  const auto isSame = [&](std::string_view key) { return before[key].num() == now[key].num(); };
  if (!before.has("icon") || !now.has("icon") || !(isSame("voted") || isLookedUp) || isSame("totalCount")) return false;
  post.set("voteInfo", now.clone());
  return true;
}

// A comment's card tells when that was written, and not its post.
bool takeTimes(Record post, const Value& newer) {
  constexpr int OfComment = int(CellType::CommentCell);
  if (post.has("commentItem") && post["theme"].whole(OfComment) == OfComment) return false;
  int changed = 0;
  for (const std::string_view key : {"createTimeFormat", "recommendTimeFormat"})
    changed += newer.has(key) && replace(post, key, newer[key]);
  return changed > 0;
}

}  // namespace

Value postOf(const Value& row) { return row["source"].isMap() ? row["source"] : row; }
Value postIdIn(const Value& news) { return news.has("feedId") ? news["feedId"] : news["feedid"]; }
Value worryIdIn(const Value& answer) {
  return answer.has("refFeedId") ? answer["refFeedId"] : answer["ext"]["refFeedId"];
}

// The handlers hold `this` and hang on m_life. That is the last member and so the first to be
// destroyed, which ends them while records and watchers still exist.
Posts::Posts(NimbusContext& nimbus) : m_nimbus(nimbus) {
  auto& events = nimbus.host().events;
  onNews(m_life, [this] { ++m_changes; });
  events.on(Noti::FeedStatus, m_life, [this](const Value& message) { heard(payloadOf(message)); });
  events.on(Noti::Answered, m_life, [this](const Value& message) { answered(payloadOf(message)); });
  onPostGone(nimbus.host(), m_life, [this](const Value& post, const Value& worry) { answerGone(post, worry); });
  events.on(Noti::RefreshTheme5BottomView, m_life, [this](const Value& message) { commentHeard(payloadOf(message)); });
  onAuthorNews(nimbus, m_life, [this](const Value& userId, std::string_view key, const Value& value) {
    tellAll(Value::map({{"types", "author"}}),
            [&](const Record& post) { return changeAuthor(post, userId, key, value); });
  });
}

// ---- Posts that come

Value Posts::take(const Value& post, std::string_view from, const void* list) {
  const std::string id = post["feedid"].text();
  if (id.empty()) return post;
  auto& shown = m_posts[id].shown;
  auto own = std::ranges::find(shown, list, &Shown::list);
  if (own == shown.end()) own = shown.insert(own, {list});
  own->cameAt = m_nimbus.host().now();
  // The record is refilled and not replaced, so that views which hold it see the new data. clear()
  // runs before clone(): without the comparison, a record that is given back to take() would be
  // emptied before it is copied.
  if (own->post != post) own->post.clear().merge(post.clone());  // lists may have been given the very same record
  // answerNum gets no 0 here, since answered() and answerGone() go by its presence.
  for (const std::string_view count : {"likeNum", "lightNum", "commentNum"}) {
    if (!post.has(count)) own->post.set(count, 0);
  }
  // Where a comment stands on the card itself, the number belongs to that.
  own->keepsComments = from == SourceFrom::feed && post.has("commentItem");
  return own->post;
}

Value Posts::takeAlone(const Value& post) {
  postCounts(m_nimbus.host(), post);
  return take(post);
}

Value Posts::takeRow(const Value& row, std::string_view from, const void* list) {
  if (!row["source"].isMap()) return take(row, from, list);
  return row.copy().set("source", take(row["source"], from, list));
}

// Entries are never removed from m_posts and don't move when others are added, so the pointer
// holds as long as Posts does. The vectors inside may still change.
Posts::Known* Posts::find(const Value& feedId) {
  const auto known = m_posts.find(feedId.text());
  return known == m_posts.end() ? nullptr : &known->second;
}

// Needs an earlier take(); for an unknown post nothing is noted. Watchers whose owner has gone are
// dropped first, so that they don't pile up.
void Posts::watch(const Value& post, const LifeSign& owner, Heard heard) {
  Known* known = find(post["feedid"]);
  if (!known) return;
  auto& watchers = known->watchers;
  std::erase_if(watchers, [](const Watcher& each) { return !each.owner.on(); });
  watchers.push_back({owner, std::move(heard)});
}

// ---- What happens to them

// Whoever hears of it may take in other posts meanwhile.
void Posts::tell(const Known& known, const Value& news) {
  // A copy, since a handler may call watch() and so change the vector. Each owner is checked just
  // before its turn, as an earlier handler may have ended it.
  const std::vector<Watcher> watchers = known.watchers;
  for (const Watcher& each : watchers) {
    if (each.owner.on()) each.heard(news);
  }
}

// Writes into all posts that the change concerns, and only then tells of it.
void Posts::tellAll(const Value& news, const std::function<bool(Record post)>& change) {
  // `told` holds copies and is used after the loop, because a handler may take in a new post,
  // which could invalidate the iteration over m_posts. `change` returns true for a record that it
  // concerned; watchers of a post are told once, however many of its records changed. m_news hears
  // of it even when no record did.
  std::vector<Known> told;
  for (auto& [id, known] : m_posts) {
    int changed = 0;
    for (const Shown& shown : known.shown) changed += change(shown.post);
    if (changed > 0) told.push_back(known);
  }
  for (const Known& known : told) tell(known, news);
  m_news.tell();
}

void Posts::heard(const Value& news) {
  // Counts don't reach m_news, so m_changes stays as it is and a lookUp() under way needn't ask
  // again.
  if (news["types"].text() == "counts") return counted(news["post"], news["isLookedUp"].flag());
  m_news.tell();
  Known* known = find(postIdIn(news));
  if (!known) return;
  const std::string type = news["types"].text();
  for (Shown& shown : known->shown) {
    Record post = shown.post;
    if (type == "like") like(post, isOne(news["isLike"]));
    // Without "since" the record's time is compared with itself, which isn't newer, so the gift is
    // added. With cameAt 120 and since 100 the record came later, and `count` is left out.
    if (type == "star") reward(post, news, shown.cameAt > news["since"].num(shown.cameAt));
    if (type == "dislike") post.set("isDislike", 1);
    if (type == "share") add(post, "shareNum", 1);
    if (type == "thank") post.set("alreadyThanks", true);
    if (type == "comment" && !shown.keepsComments) {
      // The larger of the own sum and the service's total, but at least 0: 3 comments, count 1 and
      // total 6 give 6, while 0 comments and count -1 give 0.
      const std::int64_t count = post["commentNum"].whole() + news["count"].whole();
      post.set("commentNum", std::max({count, news["total"].whole(), std::int64_t(0)}));
    }
  }
  tell(*known, news);
}

// A post's own page shows what was said to it, and counts that when it loads it.
void Posts::counted(const Value& post, bool isLookedUp) {
  Known* known = find(post["feedid"]);
  if (!known) return;
  int changed = 0;
  for (Shown& shown : known->shown) {
    // Stars given before this moment count as part of the new lightNum, so reward() must not add
    // them again.
    if (post.has("lightNum")) shown.cameAt = m_nimbus.host().now();
    // The reader's own marks are taken only after a look-up, and before the counts: countLikes()
    // needs equal isLike on both sides. For a record with 0 and 4 and an answer with 1 and 5, the
    // number would otherwise stay at 4.
    for (const std::string_view own : {"isLike", "isReward", "isDislike", "alreadyThanks", "privacy", "top"})
      changed += isLookedUp && post.has(own) && replace(shown.post, own, post[own]);
    changed += countLikes(shown.post, post);
    changed += countVotes(shown.post, post, isLookedUp);
    changed += takeTimes(shown.post, post);
    const bool takesAll = shown.list || isLookedUp;
    if (takesAll && !shown.keepsComments) changed += takeCount(shown.post, post, "commentNum");
    if (takesAll) changed += takeCount(shown.post, post, "answerNum");
    for (const std::string_view key : {"shareNum", "lightNum", "comfortNum", "angerNum"})
      changed += takeCount(shown.post, post, key);
  }
  if (changed > 0 || isLookedUp) tell(*known, Value::map({{"types", "counts"}, {"isLookedUp", isLookedUp}}));
}

// The answer names its worry. One that doesn't may belong to any.
void Posts::answered(const Value& answer) {
  const Value worry = worryIdIn(answer);
  tellAll(Value::map({{"types", "answer"}}), [&](Record post) {
    const bool isAsked = worry.text().empty() ? post.has("answerNum") : sameId(post["feedid"], worry);
    if (!isAsked) return false;
    const int emotion = int(answer["emotion"].whole());
    if (emotion == 1 || emotion == 2) add(post, emotion == 1 ? "comfortNum" : "angerNum", 1);
    if (answer.has("answerNum")) post.set("answerNum", answer["answerNum"]);  // the service counts
    return true;
  });
}

// Each page that shows the answer may tell of it.
void Posts::answerGone(const Value& answer, const Value& worry) {
  // insert() reports false for an answer that was counted before, so events from several pages
  // take away only 1. An event without a worry returns before the insert, so a later one that
  // names it still counts.
  if (worry.text().empty() || !m_gone.insert(answer.text()).second) return;
  tellAll(Value::map({{"types", "answer"}}), [&worry](Record post) {
    const bool isIt = sameId(post["feedid"], worry) && post.has("answerNum");
    if (isIt) add(post, "answerNum", -1);
    return isIt;
  });
}

void Posts::set(const Value& post, std::string_view key, const Value& value) {
  m_news.tell();
  Known* known = find(post["feedid"]);
  if (!known) return;
  for (Shown& shown : known->shown) shown.post.set(key, value);
  tell(*known, Value::map({{"types", key}}));
}

void Posts::voted(const Value& feedId, const Value& index, const Value& desc) { vote(feedId, index, desc, true); }

void Posts::votedElsewhere(const Value& news) {
  if (news.has("feedId") && news.has("index")) vote(news["feedId"], news["index"], news["desc"], false);
}

void Posts::vote(const Value& feedId, const Value& index, const Value& desc, bool asksWhy) {
  m_news.tell();
  Known* known = find(feedId);
  if (!known) return;
  bool isVote = false;
  for (Shown& shown : known->shown) {
    if (!shown.post["voteInfo"].has("icon")) continue;
    markVote(shown.post.part("voteInfo"), index, desc, asksWhy);
    isVote = true;
  }
  if (isVote) tell(*known, Value::map({{"types", "vote"}}));
}

// What has changed since the question, the answer may not know.
void Posts::lookUp(const Value& feedId) {
  if (!find(feedId)) return;
  // One Lifetime for each post: restart() drops the answer to an earlier question, so that only
  // the latest is used.
  Lifetime& question = m_lookUps[feedId.text()];
  question.restart();
  m_nimbus.api().call(URLType::FeedLookUp, {{"feedid", feedId}}, question,
                      [this, feedId, changes = m_changes](const ApiReply& reply) {
                        // m_changes counts for all posts together, so a change to another one also
                        // leads to a new question. Asked at 4 and answered at 5, the answer is
                        // dropped.
                        if (changes != m_changes) return lookUp(feedId);
                        lookedUp(feedId, reply);
                      });
}

// Also tells what the lost answer would have told.
void Posts::lookedUp(const Value& feedId, const ApiReply& reply) {
  const Host& host = m_nimbus.host();
  // find() can't return null here: lookUp() has checked it and entries stay. take() has left at
  // least one record in `shown`.
  const Value before = find(feedId)->shown.front().post, &post = reply.data;
  if (reply.code == Refusal::PostGone)
    return postDeleteEvent(host, Value::map({{"feedid", feedId}, {"refFeedId", worryIdIn(before)}}));
  if (!reply.ok) return;
  const auto isNew = [&](std::string_view key) { return post.has(key) && isOne(post[key]) != isOne(before[key]); };
  if (isNew("privacy") || isNew("top")) host.events.post(Noti::RefreshProfile, eventMessage(Value::map()));
  if (isNew("privacy") && isOne(post["privacy"])) postHiddenEvent(host, post);
  // Comes last, since it leads to writes into the record that isNew() compares with. It is an
  // event so that the records of other pages get the answer too.
  postFeedEvent(host, Value::map({{"types", "counts"}, {"post", post}, {"isLookedUp", 1}}));
}

// ---- Comments

void Posts::likeComment(const Value& comment, std::string_view source, const LifeSign& owner,
                        std::function<void(const ApiReply& reply, bool liked)> done,
                        std::function<void(const ApiReply& reply)> tell) {
  const std::string id = comment["commentid"].text();
  const bool liked = !isOne(comment["isLike"]);
  const Value fields = Value::map({{"feedid", comment["feedid"]},
                                   {"commentid", id},
                                   {"toggle", liked ? "1" : "0"},
                                   {"source", source.empty() ? Value() : Value(source)}});
  // `tell` hangs on the host's life and so outlasts the page. `done` needs this object, its owner
  // and a successful answer.
  m_nimbus.api().call(URLType::CommentLike, fields, m_nimbus.host().life(), std::move(tell), m_life,
                      [liked, owner, done = std::move(done)](const ApiReply& reply) {
                        if (reply.ok && owner.on()) done(reply, liked);
                      });
}

void Posts::commentLiked(const Value& comment, const Value& answer) {
  changeComment(comment["commentid"], "comment.like", [&](Record liked) {
    liked.set("isLike", answer["status"].num()).set("likeCount", answer["count"].num());
  });
}

// Another page's news of a comment.
void Posts::commentHeard(const Value& news) {
  if (news["types"].text() == "like") return commentLiked(news, news);
  // Whatever isn't "add" counts as a reply taken away, and the count stops at 0.
  changeComment(news["commentid"], "comment.replies",
                [&](Record comment) { add(comment, "childCount", news["countType"].text() == "add" ? 1 : -1); });
}

// One comment may stand on several cards: its own, and that of the post under which it was written.
void Posts::changeComment(const Value& id, std::string_view what, const std::function<void(Record comment)>& change) {
  tellAll(Value::map({{"types", what}}), [&](Record post) {
    const Record comment = post.part("commentItem");
    const bool isIt = sameId(comment["commentid"], id);
    if (isIt) change(comment);
    return isIt;
  });
}

}  // namespace kx::nimbus
