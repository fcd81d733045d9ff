#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

// What stands between two signs or blanks, in lower case and with 了 for 啦. Quoted words are somebody else's, and
// those of a title mean nothing: of 《晴天》 only the marks are left.
struct Clause {
  std::string words;
  bool asks = false;  // also without a sign, which people often leave out
};
std::vector<Clause> clausesOf(std::string_view text);

// One of the words, between which there are blanks.
bool mentions(std::string_view said, std::string_view words);

// The key of the first entry that this is about: some words, of which he says one. Empty: it is about none.
std::string topicIn(const Value& topics, std::string_view said);

std::string without(std::string text, std::string_view words);

}  // namespace kx::service
