#pragma once
#include <deque>
#include <map>
#include <string>
#include <string_view>

#include "local_service/feed/SmallTalk.h"
#include "platform/values/Value.h"

namespace kx::service {

// What he says who is asked who he is, or for his "city", "age", "sign", "sex" or what he "likes": nothing but what his
// card or page shows. Empty when they don't show it.
std::string introduce(const Value& person, std::string_view asked = "who");

// What people answer: data has a list of answers for each meaning of "Meanings.h". Where one is missing a question is
// answered as any question, and all else as whatever one is told. Nothing comes again within ten answers while its list
// has something else.
class Replies {
 public:
  explicit Replies(const Value& lists, unsigned draw = 0);
  std::string to(std::string_view meaning);                       // empty: there is nothing to say
  std::string to(std::string_view meaning, const Value& person);  // what he says, also of himself
  std::string exactly(std::string_view meaning);                  // empty: there is no list for it

 private:
  std::map<std::string, SmallTalk, std::less<>> m_lists;
  std::deque<std::string> m_latest;
};

}  // namespace kx::service
