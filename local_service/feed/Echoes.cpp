/*
 * Plays the other people around the person's posts and comments, with timers on the loop. A post
 * that is written or opened goes through expect(), which sets a timer for each planned visit.
 * visit() then lets somebody like, vote, comment or answer through Waves, and adds a notice if the
 * post is the person's own. Posts by others come from m_posts on a timer that renews itself, and
 * get visits the same way. Posts and comments are looked up again when a timer fires, since they
 * may be gone or closed by then.
 */
#include "local_service/feed/Echoes.h"

#include <algorithm>
#include <utility>

#include "local_service/core/ServiceSettings.h"
#include "local_service/feed/Waves.h"
#include "platform/time/Loop.h"
#include "platform/values/Text.h"

namespace kx::service {
namespace {

// What people say of a post depends on what it is, and not on its words.
std::string occasionOf(const Value& post) {
  // The order decides where several fit: an answer with pictures is an "answer". visit() also uses
  // the result as a key for m_comments.at(), which throws for a kind without words.
  if (post["theme"].whole() == AnswerTheme) return "answer";
  if (post.has("voteInfo")) return "vote";
  if (post.has("audioFeedVo")) return "voice";
  return post.has("pics") ? "picture" : "words";
}

Record noticeOf(std::string_view kind, const std::string& who, const std::string& says, const Value& postId = {}) {
  return Value::map({{"kind", kind}, {"userId", who}, {"says", says}, {"feedid", postId}});
}

}  // namespace

// Members are set up in the order of their declaration: m_notices gets links.ring before `links`
// is moved into m_links, and m_chance is seeded before it gives seeds to m_people and m_comments.
Echoes::Echoes(Loop& loop, const Value& data, Waves& waves, const ServiceSettings& settings, Links links)
    : m_loop(loop),
      m_data(data),
      m_waves(waves),
      m_settings(settings),
      m_me(settings.person["kanuid"].text()),
      m_notices(data["notices"], waves, settings.unixTime(), links.ring),
      m_chance(unsigned(settings.draw()) + 1),
      m_people(data["people"], m_chance()),
      m_advice(data["advice"], unsigned(settings.draw())),
      m_welcomes(data["welcomes"], unsigned(settings.draw())),
      m_links(std::move(links)) {
  for (const auto& [kind, words] : data["comments"].entries())
    m_comments.try_emplace(std::string(kind), words, unsigned(m_chance()));
  for (const Value& post : data["posts"].items()) m_posts.push_back(post);
  std::ranges::shuffle(m_posts, m_chance);
  if (settings.crowd) write();
}

int Echoes::chance(int from, int to) { return std::uniform_int_distribution(from, to)(m_chance); }

// ---- What the others post

void Echoes::write() {
  constexpr int Soonest = 100, Latest = 300, Between = 1800;  // of the same person's
  if (m_posts.empty()) return;
  m_loop.after(chance(Soonest, Latest), m_life, [this] {
    const bool isNight = m_settings.isNight();
    // The first post that suits the hour and whose author has written nothing for 1800 seconds. If
    // none fits, the next try comes 100 to 300 seconds later.
    const auto next = std::ranges::find_if(m_posts, [&](const Value& post) {
      const auto last = m_wroteAt.find(post["userId"].text());
      return (isNight || !post["atNight"]) && (last == m_wroteAt.end() || m_loop.now() - last->second > Between);
    });
    if (next != m_posts.end()) {
      m_wroteAt[(*next)["userId"].text()] = m_loop.now();
      // Taken out before erase() makes `next` invalid.
      const Value post = *next, visits = post["visits"];
      m_posts.erase(next);
      expect(m_waves.write(post.copy().remove("visits")), visits ? visits : m_data["visits"]["stranger"]);
    }
    write();
  });
}

// ---- What they say of posts

void Echoes::posted(const std::string& postId) {
  const Value post = m_waves.kept(postId), visits = m_data["visits"];
  const bool isAnswer = post["theme"].whole() == AnswerTheme, drifts = post["ext"]["busiType"].text() == "drift";
  expect(postId, visits[isAnswer ? "answer" : drifts ? "drift" : "own"]);
}

// The empty list tells opened() not to send the usual readers again. try_emplace keeps visits that
// are already waiting there.
void Echoes::closed(const std::string& postId) { m_missed.try_emplace(postId, Value::list()); }

// Whoever found it closed comes again. What was closed from the beginning is new to all.
void Echoes::opened(const std::string& postId) {
  const bool isWorry = m_waves.kept(postId)["theme"].whole() == WorryTheme;
  const auto [missed, isNew] = m_missed.try_emplace(postId, Value::list());
  // Emptied but not removed: a second opening still finds the entry, so the usual visits don't
  // start anew.
  const Value visits = std::exchange(missed->second, Value::list());
  expect(postId, isNew ? m_data["visits"][isWorry ? "worry" : "own"] : visits);
}

void Echoes::expect(const std::string& postId, const Value& visits) {
  if (!m_settings.crowd) return;
  constexpr int Least = 80, Most = 130;  // percent
  for (const Value& visit : visits.items()) {
    // Visitors with a name are reserved at once, so that visitorOf() doesn't draw one of them by
    // chance for another visit.
    m_visitors[postId].insert(namedBy(visit, m_waves.kept(postId)));
    // An "after" of 40 falls between 32 and 52 seconds. The captured `visit` hides the method,
    // hence this->.
    m_loop.after(visit["after"].num() * chance(Least, Most) / 100, m_life,
                 [this, postId, visit] { this->visit(postId, visit); });
  }
}

void Echoes::visit(const std::string& postId, const Value& visit) {
  Record post = m_waves.kept(postId);
  if (!post) return;
  // Put aside for opened(), which sends the same visit through expect() again with a new delay.
  if (post["privacy"].flag()) return void(m_missed.try_emplace(postId, Value::list()).first->second.add(visit));
  if (visit["who"].text() == "asker" && sameId(askerOf(post), post["userId"]))
    return;  // nor does anybody thank himself
  const std::string who = visitorOf(postId, post, visit), kind = occasionOf(post),
                    mine = kind == "answer" ? "你的回答" : "你的电波";
  const auto tell = [&](std::string_view does, const std::string& says, const Value& comment = {}) {
    if (post["userId"].text() == m_me) m_notices.add(noticeOf(does, who, says, postId).set("commentId", comment));
  };
  if (visit["answered"]) {
    m_waves.write(Value::map(
        {{"userId", who}, {"theme", int(AnswerTheme)}, {"content", m_advice.next()}, {"refFeedId", postId}}));
    tell("COMMENT_LIKE", "回应了你的烦恼");
  }
  // Stays empty unless this visit votes, and a "%" in the comment then gives way to nothing. The
  // vote has to come before the comment, which may name the option.
  std::string chosen;
  if (visit["votes"] && post.has("voteInfo")) {
    chosen = vote(post);
    tell("VOTE", "参与了你的投票，选了「" + chosen + "」");
  }
  if (visit["likes"]) {
    count(post, "likeNum", 1);
    tell("COMMENT_LIKE", "喜欢了" + mine);
  }
  if (const Value comment = visit["comments"]) {
    const std::string words = comment.isText() ? comment.text() : m_comments.at(kind).next();
    const Value said = m_waves.comment(postId, replaced(words, "%", chosen), "", who)["commentid"];
    if (who == askerOf(post)) m_waves.keptComment(postId, said.text()).set("label", "求助者");
    tell("COMMENT_LIKE", "评论了" + mine, said);
  }
}

// Whose worry the post answers.
std::string Echoes::askerOf(const Value& post) const { return m_waves.kept(post["refFeedId"].text())["userId"].text(); }

std::string Echoes::namedBy(const Value& visit, const Value& post) const {
  const std::string who = visit["who"].text();
  return who == "asker" ? askerOf(post) : who;
}

// A named visitor comes even if he has been there, unless he is the author. Otherwise people are
// drawn until one is neither in m_visitors nor on air, with at most two further draws for each of
// the "people": 10 allow 20. After that the last one drawn comes all the same, so the search ends
// even if nobody is left.
std::string Echoes::visitorOf(const std::string& postId, const Value& post, const Value& visit) {
  const std::string author = post["userId"].text(), who = namedBy(visit, post);
  if (!who.empty() && who != author) return who;
  std::set<std::string>& visitors = m_visitors[postId];
  visitors.insert(author);
  const auto comes = [&](const std::string& user) { return !visitors.contains(user) && !m_links.isOnAir(user); };
  std::string anybody = m_people.next();
  for (int others = 2 * m_data["people"].size(); others > 0 && !comes(anybody); --others) anybody = m_people.next();
  visitors.insert(anybody);
  return anybody;
}

// Raises the option and the total together, so that the total stays in step with the options.
// There must be at least one option to draw from.
std::string Echoes::vote(Record post) {
  Record info = post.part("voteInfo"), options = info.part("options");
  Record option = options.part(chance(0, options.size() - 1));
  count(option, "count", 1);
  count(info, "totalCount", 1);
  return option["text"].text();
}

// ---- What they say to the person

void Echoes::commented(const std::string& postId, const std::string& commentId, const std::string& under) {
  constexpr int Soonest = 15, Latest = 45, Silent = 3;  // of them; the feed's own account likes each and says nothing
  const Value above = m_waves.keptComment(postId, under), answered = above ? above : m_waves.kept(postId);
  const std::string who = answered["userId"].text();
  if (!m_settings.crowd || who == m_me) return;
  const bool isSomebody = std::ranges::count(m_data["people"].items(), Value(who)) > 0;
  // Of three comments to somebody in "people" the first two are answered and the third is liked.
  // Comments to anybody else don't move m_heard, since the count stands behind &&.
  const bool answers = isSomebody && ++m_heard % Silent != 0;
  m_loop.after(chance(Soonest, Latest), m_life, [this, postId, commentId, who, answers] {
    const Record comment = m_waves.keptComment(postId, commentId);
    if (!comment || m_waves.kept(postId)["privacy"].flag()) return;
    if (!answers) count(comment, "likeCount", 1);
    const Value said = answers ? m_waves.comment(postId, m_links.nod(), commentId, who)["commentid"] : commentId;
    const std::string says = answers ? "回复了你的评论" : "喜欢了你的评论";
    m_notices.add(noticeOf("COMMENT_LIKE", who, says, postId).set("commentId", said));
  });
}

void Echoes::lit(const std::string& userId) {
  constexpr int Morning = 60;
  // Fires 60 seconds after the time that leftToday() gives now has run out.
  m_loop.after(double(m_waves.leftToday() + Morning), m_life, [this, userId] {
    if (!m_waves.person(userId).has("litOn")) return;  // the person has joined anew, and lit nothing
    const Value picture = m_waves.person(userId)["picture"]["url"];
    const std::string page = pageGoto("NimbusProfilePage.vela", Value::map({{"userId", userId}}));
    m_notices.add(noticeOf("REWARD", userId, "的背景已经点亮，去看看吧").set("picture", picture).set("goto", page));
  });
}

// Whoever gets thanks may write back, and does.
void Echoes::thanked(std::string_view present) {
  m_waves.hearInPrivate(m_notices.giverOf(present), m_welcomes.next());
  answeredInPrivate();
}

void Echoes::answeredInPrivate() {
  constexpr double Writing = 1;
  m_loop.after(Waves::Thinking + Writing, m_life, [this] { m_links.ring(); });
}

}  // namespace kx::service
