#pragma once
#include <functional>
#include <map>
#include <random>
#include <set>
#include <string>
#include <vector>

#include "local_service/core/SmallTalk.h"
#include "local_service/feed/Notices.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class Loop;
}

namespace kx::service {

class Waves;
struct ServiceSettings;

// What comes back from the others seconds and minutes after the person has posted something or said something to them,
// and what they post themselves meanwhile. "data/echoes.json" has their words; some posts are written only "atNight".
//
// A post has "visits": {"after": 40, "likes": 1, "votes": 1, "comments": 1}, in seconds; a worry is "answered". Who
// comes is left to chance, unless "who" names him, and so are his words, unless they stand there; "%" in them is what
// he has voted for. "asker" is whose worry the post answers.
class Echoes {
 public:
  struct Links {
    std::function<void()> ring;                          // the phone hears that something has come back
    std::function<bool(std::string_view user)> isOnAir;  // and doesn't look around meanwhile
    std::function<std::string()> nod;                    // what people say to the person's comments
  };
  Echoes(Loop& loop, const Value& data, Waves& waves, const ServiceSettings& settings, Links links);

  void posted(const std::string& postId);  // by the person
  void closed(const std::string& postId);  // who has read it has, and who comes now comes again
  void opened(const std::string& postId);
  void thanked(std::string_view present);  // for a present of meteors
  // A comment of the person, on a post or `under` another comment. Whoever wrote that answers it, or likes it at least.
  void commented(const std::string& postId, const std::string& commentId, const std::string& under);
  void lit(const std::string& userId);  // somebody's background: tomorrow it is clear
  void answeredInPrivate();             // the phone hears when something has come back

  Notices& notices() { return m_notices; }

 private:
  void write();  // now and then somebody else does
  void expect(const std::string& postId, const Value& visits);
  void visit(const std::string& postId, const Value& visit);
  std::string namedBy(const Value& visit, const Value& post) const;  // empty: anybody may come
  std::string visitorOf(const std::string& postId, const Value& post, const Value& visit);
  std::string askerOf(const Value& post) const;
  std::string vote(Record post);  // gives what was chosen
  int chance(int from, int to);

  Loop& m_loop;
  const Value m_data;
  Waves& m_waves;
  const ServiceSettings& m_settings;
  const std::string m_me;
  Notices m_notices;
  std::minstd_rand m_chance;
  SmallTalk m_people, m_advice, m_welcomes;
  std::map<std::string, SmallTalk, std::less<>> m_comments;  // by what they are about
  std::map<std::string, std::set<std::string>> m_visitors;   // by post: nobody likes one twice
  std::map<std::string, double> m_wroteAt;                   // by who did
  std::vector<Value> m_posts;                                // that others will write, the next one first
  std::map<std::string, Record> m_missed;                    // visits, by the post that was closed
  int m_heard = 0;                                           // comments
  const Links m_links;
  Lifetime m_life;
};

}  // namespace kx::service
