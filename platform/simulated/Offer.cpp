/*
 * Builds the record for `onCall` from the words after the first and the arguments. An absent
 * argument uses up no name: "a b c" with {nothing, 1, 2} gives b = 1, c = 2.
 */
#include "platform/simulated/Offer.h"

#include <string>
#include <vector>

#include "platform/values/Text.h"

namespace kx {

void Offer::report(const Host& host, std::string_view call, std::initializer_list<std::optional<Value>> arguments) {
  if (!host.onCall) return;
  const std::vector<std::string> words = split(call, " ");
  Record named = Value::map();
  std::size_t word = 1;
  for (const std::optional<Value>& argument : arguments) {
    if (!argument) continue;
    if (words.size() == 1) return host.onCall(call, *argument);
    if (word < words.size()) named.set(words[word++], *argument);
  }
  host.onCall(words[0], named);
}

}  // namespace kx
