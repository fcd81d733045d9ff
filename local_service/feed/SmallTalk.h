#pragma once
#include <random>
#include <string>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

// What people say again and again: each text once in a round, and every round in another order.
class SmallTalk {
 public:
  // The `draw` says in which order.
  explicit SmallTalk(const Value& texts, unsigned draw = 0) : m_texts(texts), m_chance(draw + 1) {}
  std::string next();  // empty: there is nothing to say

 private:
  const Value m_texts;
  std::vector<std::string> m_left;  // in this round, the next one last
  std::string m_said;
  std::minstd_rand m_chance;
};

}  // namespace kx::service
