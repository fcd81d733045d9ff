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
  // The `draw` says in which order.
  explicit SmallTalk(const Value& texts, unsigned draw = 0);
  std::string next();  // empty: there is nothing to say

 private:
  std::vector<std::string> m_left, m_said;  // in this round: the next one last, and the latest one last
  std::minstd_rand m_chance;
};

}  // namespace kx::service
