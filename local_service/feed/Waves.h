#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

struct ServiceSettings;

// What a post is, where it is no plain thought.
enum Theme : int { WorryTheme = 3, AnswerTheme = 4, CommentTheme = 5 };

// The people of the feature, what they write, and what others say to it. All is written down once, in
// "data/waves.json"; what the person with the phone changes stays so for as long as the service runs. Replies are made
// of copies, with all that follows from who reads and from the hour.
class Waves {
 public:
  enum Kind : int { Thoughts = 0, Worry = 1, Answer = 2 };  // as requests name them
  Waves(Record data, const ServiceSettings& settings);

  // ---- People
  Record user(std::string_view id) const;                  // as posts and comments name him
  Value users() const;                                     // all, by their ids
  Value profile(std::string_view id) const;                // absent when nobody knows him
  Value listOf(std::string_view userId, Kind kind) const;  // rows of his page: what he pinned, then the newest

  void forgetMe();  // as if the person had never been here: nobody has written to him, nor he to anybody
  void welcome();   // he is a member from now on
  Value identityFor(std::string_view answers) const;  // of a newcomer, made of what he chose
  void answerInChat(std::string_view userId);         // he does, and with that all that he has heard
  // What the person has said in private to waves and worries, "userId" and "text", and what came back: "theirs".
  Value privateAnswers();
  void answerInPrivate(std::string_view userId, std::string_view text, std::string_view answer);
  void hearInPrivate(std::string_view userId, std::string_view text);  // he writes
  static constexpr double Thinking = 20;                               // seconds until something comes back
  // What a task brings: "meteors", and for what the record says that they came. Absent when it brings nothing.
  Value rewardFor(std::string_view task) const { return m_rewards[task]; }
  Value meet();  // who floats by, and what both share; absent when somebody has just been there

  // ---- Posts
  Record post(std::string_view id) const;  // absent when it is gone
  // Rows: what is "newest", or a list of the data. A post may be asked to come first.
  Value feed(std::string_view name, std::string_view first = "") const;
  Value answersTo(std::string_view worryId, bool newest) const;
  enum Drifting : std::uint8_t { Anything, OnlyWorries, OnlyThoughts };
  Record drift(Drifting kind);  // something of a stranger, another one each time; no worry that the person has answered
  std::string write(Record post);                // by the person, unless it says by whom; gives its id
  void pin(std::string_view id, bool isPinned);  // above his others, alone
  void remove(std::string_view id) { m_posts.remove(id); }

  // ---- Comments, each with the replies under it
  Value comments(std::string_view postId, bool folded = false) const;
  // One of them, or a reply under it, may be asked to be in sight.
  Value commentsFrom(std::string_view postId, std::string_view first) const;
  Value replies(std::string_view postId, std::string_view commentId);
  // By the person, unless it says by whom.
  Value comment(std::string_view postId, std::string_view text, std::string_view under, std::string_view by = "");
  void uncomment(std::string_view postId, std::string_view commentId);

  // ---- What is kept of somebody, a post or a comment. Writing into it changes it for good.
  Record person(std::string_view id) { return m_people.part(id); }
  Record me() { return person(m_me); }
  double now() const;
  std::string ago(const Value& time) const;
  std::string localDate(const Value& time, const char* format) const;  // where the phone is
  std::string today() const { return localDate(now(), "%Y-%m-%d"); }
  std::int64_t leftToday() const;     // seconds until midnight there
  std::int64_t leftThisWeek() const;  // until Monday begins
  Record kept(std::string_view postId) { return m_posts.part(postId); }
  Record keptComment(std::string_view postId, std::string_view commentId);

 private:
  Record row(const Value& entry) const;
  std::vector<Value> newest() const;
  std::vector<std::string> answersOf(std::string_view worryId) const;
  Record show(const Value& comment, const Value& post, std::string_view inSight = "") const;
  Record threadOf(std::string_view postId, std::string_view commentId);
  Value labelFor(const Value& post) const;

  const ServiceSettings& m_settings;
  const std::string m_me;
  Record m_people = Value::map(), m_posts = Value::map(), m_feeds;  // people and posts by their ids
  Record m_privateAnswers = Value::list(), m_owedAnswers = Value::list();
  const Value m_identities, m_pairs, m_rewards;
  int m_written = 0, m_met = 0;
  double m_metAt = 0;
  int m_drifted = 0, m_arrivals = 0;
  std::map<std::string, int> m_came, m_heard;  // posts that drifted by, and who wrote them: the latest arrival
};

// Adds to a number that somebody or something has, which never falls below 0.
void count(Record record, std::string_view key, std::int64_t by);

// The text that opens a page of the feature.
std::string pageGoto(std::string_view page, const Value& params);

}  // namespace kx::service
