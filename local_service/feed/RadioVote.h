#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

// What the listeners of a show vote on, one thing after another.
class RadioVote {
 public:
  void start(std::string_view title, const Value& options);
  int held() const { return m_held; }  // with the one that runs
  bool isOpen() const { return bool(m_vote); }
  Value show() const { return m_vote.clone(); }  // absent when none runs

  bool choose(int choice);         // the person, from 1; false: there is no such choice, or he has voted
  bool goOn(int voters);           // somebody else votes, if there is anybody left; false: it is time to end it
  std::vector<std::string> end();  // gives what was chosen most, which may be several or nothing

 private:
  void count(int choice);

  Record m_vote;
  int m_held = 0, m_paces = 0;
};

}  // namespace kx::service
