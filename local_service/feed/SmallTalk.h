#pragma once
#include <random>
#include <string>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

// What people say again and again: each text once in a round, and every round in another order.
class SmallTalk {
 public:
  explicit SmallTalk(const Value& texts) : m_texts(texts) {}
  std::string next();  // empty: there is nothing to say

 private:
  const Value m_texts;
  std::vector<std::string> m_left;  // in this round, the next one last
  std::string m_said;
  std::minstd_rand m_chance;
};

}  // namespace kx::service
