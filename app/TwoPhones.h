#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <utility>

#include "app/openings.h"
#include "local_service/GameService.h"
#include "local_service/UnsteadyLine.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"
#include "platform/simulated/TestHost.h"

namespace kx {

// What only one of two phones of a person can show, and why.
struct Exception {
  std::string_view part, why;
};

// What stands on a screen: texts and pictures at their places, as somebody sees them who looks for some seconds. What
// slides past isn't compared, and of what counts down only that it does.
class Look {
 public:
  // Moments come in threes. What is at its place in all of them is compared.
  void add(const TestHost& phone) {
    ++m_moment;
    phone.painting([this](const std::string& line) {
      if (line.starts_with("text") || line.starts_with("picture")) see(line);
      return std::string();
    });
  }
  void add(const std::string& fact, const std::string& is) { m_seen[{fact, ""}] = {m_moment, 3, true, {fact + is}}; }

  // Of two phones on which something has opened: what was there before doesn't count.
  static void forget(Look& stayed, Look& came, const Look& before, const Look& beforeThere) {
    for (Look* look : {&stayed, &came}) {
      std::erase_if(look->m_seen, [&](const auto& seen) {
        return before.hasAnywhere(seen.first.what) || beforeThere.hasAnywhere(seen.first.what);
      });
    }
  }

  // The first thing that isn't the same. Empty: there is none.
  static std::string difference(const Look& stayed, const Look& came, std::span<const Exception> exceptions) {
    std::string difference = stayed.missingIn(came, exceptions);
    if (!difference.empty()) return "who stayed sees " + difference;
    difference = came.missingIn(stayed, exceptions);
    return difference.empty() ? "" : "who comes sees " + difference;
  }

 private:
  struct Thing {
    std::string what, place;  // numbers are left out of the first
    auto operator<=>(const Thing&) const = default;
  };
  struct Seen {
    int last = -1;  // the moment
    int inRow = 0;
    bool isSteady = false;
    std::set<std::string> exactly;
  };

  // text 24,40 56x17 "星沙夜局" 14 bold (255,255,255)
  void see(const std::string& line) {
    const auto kind = line.find(' '), place = line.find(' ', kind + 1), size = line.find(' ', place + 1);
    const auto end = line.starts_with("text") ? line.rfind('"') + 1 : std::min(line.find(' ', size + 1), line.size());
    const std::string exactly = line.substr(size + 1, end - size - 1);
    Seen& seen = m_seen[{withoutNumbers(exactly), line.substr(kind + 1, place - kind - 1)}];
    seen.inRow = seen.last == m_moment - 1 && m_moment % 3 != 1 ? seen.inRow + 1 : 1;
    seen.isSteady |= seen.inRow == 3;
    seen.last = m_moment;
    seen.exactly.insert(exactly);
  }
  static std::string withoutNumbers(std::string text) {
    std::erase_if(text, [](char each) { return each >= '0' && each <= '9'; });
    return text;
  }
  bool hasAnywhere(const std::string& what) const {
    const auto found = m_seen.lower_bound({what, ""});
    return found != m_seen.end() && found->first.what == what;
  }
  // Here it was seen to slide along the same row.
  bool slides(const Thing& thing) const {
    const std::string row = thing.place.substr(thing.place.find(','));
    for (auto at = m_seen.lower_bound({thing.what, ""}); at != m_seen.end() && at->first.what == thing.what; ++at) {
      if (!at->second.isSteady && at->first.place.ends_with(row)) return true;
    }
    return false;
  }

  std::string missingIn(const Look& other, std::span<const Exception> exceptions) const {
    for (const auto& [thing, seen] : m_seen) {
      const std::string& exactly = *seen.exactly.begin();
      const auto isIn = [&exactly](const Exception& each) { return exactly.find(each.part) != exactly.npos; };
      if (!seen.isSteady || std::ranges::any_of(exceptions, isIn)) continue;
      const auto same = other.m_seen.find(thing);
      if (same == other.m_seen.end()) {
        if (!other.hasAnywhere(thing.what)) return exactly;
        if (!other.slides(thing))
          return exactly + " at " + thing.place + ", not " + other.m_seen.lower_bound({thing.what, ""})->first.place;
      } else if (seen.exactly.size() == 1 && same->second.exactly.size() == 1 && seen.exactly != same->second.exactly) {
        return exactly + ", not " + *same->second.exactly.begin();
      }
    }
    return "";
  }

  std::map<Thing, Seen> m_seen;
  int m_moment = 0;
};

}  // namespace kx
