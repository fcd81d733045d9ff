#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

// The people of the feature, what they write, and what others say to it. All is written down once, in
// "data/waves.json"; what the person with the phone changes stays so for as long as the service runs. Replies are made
// of copies, with all that follows from who reads and from the hour.
class Waves {
 public:
  enum Kind : int { Thoughts = 0, Worry = 1, Answer = 2 };  // as requests name them
  Waves(const Value& data, const Value& person, std::function<double()> unixTime);

  // ---- People
  Value user(std::string_view id) const;                   // as posts and comments name him
  Value profile(std::string_view id) const;                // absent when nobody knows him
  Value listOf(std::string_view userId, Kind kind) const;  // rows of his page: what he pinned, then the newest

  Value identityFor(std::string_view answers) const;  // of a newcomer, made of what he chose
  std::string answerInChat();                         // what people say to each other in private

  // ---- Posts
  Value post(std::string_view id) const;                                 // absent when it is gone
  Value feed(std::string_view name, std::string_view first = "") const;  // rows; a post may be asked to come first
  Value answersTo(std::string_view worryId, bool newest) const;
  Value drift(bool onlyWorry);                   // something of a stranger, another one each time
  std::string write(Value post);                 // by the person; gives its id
  void pin(std::string_view id, bool isPinned);  // above his others, alone
  void remove(std::string_view id) { m_posts.remove(id); }

  // ---- Comments, each with the replies under it
  Value comments(std::string_view postId, bool folded = false) const;
  Value replies(std::string_view postId, std::string_view commentId) const;
  Value comment(std::string_view postId, std::string_view text, std::string_view under);  // by the person
  void uncomment(std::string_view postId, std::string_view commentId);

  // ---- What is kept of somebody, a post or a comment. Writing into it changes it for good.
  Value person(std::string_view id) const { return m_people[id]; }
  Value me() const { return person(m_me); }
  Value kept(std::string_view postId) const { return m_posts[postId]; }
  Value keptComment(std::string_view postId, std::string_view commentId) const;

 private:
  Value row(const Value& entry) const;
  std::vector<std::string> answersOf(std::string_view worryId) const;
  Value show(const Value& comment, const Value& post) const;
  Value threadOf(std::string_view postId, std::string_view commentId) const;
  std::string ago(const Value& time) const;

  const std::string m_me;
  const std::function<double()> m_unixTime;
  Value m_people = Value::map(), m_posts = Value::map(), m_feeds;  // people and posts by their ids
  const Value m_identities, m_smallTalk;
  int m_written = 0, m_said = 0;
  std::size_t m_drifted = 0;
};

// The text that opens a page of the feature.
std::string pageGoto(std::string_view page, const Value& params);

}  // namespace kx::service
