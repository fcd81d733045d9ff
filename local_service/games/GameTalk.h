#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "local_service/Phrases.h"
#include "platform/values/Value.h"

namespace kx::service {

// Plain answers to plain words about a game, from rows such as "table_talk" in "data/games.json". What can be told by
// now are facts, with a name each; an empty text only says that it is so.
class GameTalk {
 public:
  GameTalk(Value rows, int draw) : m_rows(std::move(rows)), m_remarks(unsigned(draw)) {}

  // Of those lines of which everything is known a question gets the first, and a remark another one each time. What
  // one likes is one of the "tastes", for each user always the same; without a user nobody is asked for his own.
  Value answer(std::string_view line, bool asks, const Value& known, double now, std::string_view user);

 private:
  const Value m_rows;
  unsigned m_remarks;  // by which the next is chosen
  Phrases m_said;
};

// One of the words, between which there are blanks; "room" stands for 这里是干什么的 and the like.
bool isAskedIn(std::string_view said, std::string_view words);

// The rows of a list of "data/games.json", and behind them what people know in any room but a hut, and like anywhere.
Value talkIn(const Value& data, std::string_view list);

std::string nameOf(const Value& user, std::string_view by, std::string_view person);  // 我, 你 or his name
std::string listed(const std::vector<std::string>& names);                            // 老顾、阿远和你

}  // namespace kx::service
