#pragma once
#include <random>
#include <string>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

// What people say again and again: each text once in a round, and every round in another order. Before a text comes
// again, half of the others do.
class SmallTalk {
 public:
  // The `draw` decides the order of the texts.
  explicit SmallTalk(const Value& texts, unsigned draw = 0);
  std::string next();  // "" when there are no texts

 private:
  std::vector<std::string> m_left, m_said;  // of this round; the last of `m_left` comes next
  std::minstd_rand m_chance;
};

}  // namespace kx::service
