#pragma once
#include <set>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"

namespace kx {
class Loop;
}

namespace kx::service {

class Room;

// The guests of a matchmaking show who have no phone: each describes himself when he has sat down, and whoever may
// choose does, if the room's script doesn't say how. They go by what happens, since hosts decide when stages begin.
class ShowGuests {
 public:
  static constexpr double PonderingSeconds = 4, ChoosingSeconds = 15;

  ShowGuests(Loop& loop, Room& room, std::string_view person, int draw);
  void look();  // after changes of seats and stages

 private:
  void describe(const std::string& guest);
  void chooseSoon();
  void choose(const std::string& chooser);
  bool isAway(const std::string& guest) const;

  Loop& m_loop;
  Room& m_room;
  const std::string m_person;
  std::set<std::string> m_pondering;
  bool m_isChoosing = false;
  int m_choices;
  Lifetime m_life;
};

}  // namespace kx::service
