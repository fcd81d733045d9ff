#pragma once
#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "platform/values/Ids.h"

namespace kx {

// A line as it was written.
struct Draft {
  std::string text;
  UserId kanuid = {};  // whom it mentions; empty: nobody
  std::string name = {};
  bool barrage = false;  // flies over the room, for coins
};

// What somebody has written in one place and nobody has heard: lines that he has begun, and those that he has sent and
// that didn't arrive. The field in which he writes takes the latest one.
class UnsentLines {
 public:
  // A mention without words gives way to any line that has some. What was said several times comes back once.
  void keep(const Draft& line) {
    if (line.text.empty() && (line.kanuid.empty() || !m_lines.empty())) return;
    std::erase_if(m_lines, [](const Draft& each) { return each.text.empty(); });
    drop(line);
    m_lines.push_back(line);
  }
  void drop(const Draft& line) {
    std::erase_if(m_lines, [&line](const Draft& each) { return each.text == line.text && each.kanuid == line.kanuid; });
  }
  Draft take() {  // an empty one when there is none
    if (m_lines.empty()) return {};
    Draft latest = std::move(m_lines.back());
    m_lines.pop_back();
    return latest;
  }

 private:
  std::vector<Draft> m_lines;
};

}  // namespace kx
