#pragma once
#include <map>
#include <string>
#include <string_view>

#include "local_service/feed/SmallTalk.h"
#include "platform/values/Value.h"

namespace kx::service {

// What somebody wants who says this: "thanks", "goodNight", "wish" for a song ... A few plain words mean one thing
// each. All else is "asked" when it is a question, and "told" when it isn't.
std::string_view meaningOf(std::string_view said);
// What a post is about that everybody reads: "sad", "asked", "glad", "birthday", "wished" or "night"; empty when it is
// none of these.
std::string_view moodOf(std::string_view written);
// Said to others. 摇滚 and 滚烫的火锅 are nothing bad.
bool hurts(std::string_view said);
// The song that somebody wishes for; empty when he doesn't say which.
std::string songIn(std::string_view said);

// What he says who is asked who he is.
std::string introduce(const Value& person);

// What people answer: data has a list of answers for each meaning. Where one is missing a question is answered as any
// question, and all else as whatever one is told.
class Replies {
 public:
  explicit Replies(const Value& lists, unsigned draw = 0);
  std::string to(std::string_view meaning);       // empty: there is nothing to say
  std::string exactly(std::string_view meaning);  // empty: there is no list for it

 private:
  std::map<std::string, SmallTalk, std::less<>> m_lists;
};

}  // namespace kx::service
