/*
 * Acts for the guests of a matchmaking show who don't act themselves. While no round runs, look
 * gives guests without tags a description after a pause; while one runs, it sets a timer for
 * whoever may choose. When that timer fires the room is asked again, since the guests may have
 * changed meanwhile. What comes of it goes through the matchmaking functions, which change the
 * room and tell it.
 */
#include "local_service/games/matchmaking/ShowGuests.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "local_service/games/matchmaking/matchmaking.h"
#include "local_service/room/Room.h"
#include "platform/time/Loop.h"

namespace kx::service {
namespace {

std::vector<std::string> guestIds(const Room& room) {
  std::vector<std::string> guests;
  for (const Value& guest : room.info()["marry_infos"].items()) guests.push_back(guest["kanuid"].text());
  return guests;
}

}  // namespace

ShowGuests::ShowGuests(Loop& loop, Room& room, std::string_view person, int draw)
    : m_loop(loop), m_room(room), m_person(person), m_choices(draw) {}

void ShowGuests::look() {
  if (m_room.roundRuns()) return chooseSoon();
  for (const std::string& guest : guestIds(m_room)) describe(guest);
}

void ShowGuests::describe(const std::string& guest) {
  const bool isDescribed = !m_room.seats().find(guest)["tags"].text().empty();
  // The insertion fails for somebody who is pondering already, so repeated looks start one timer.
  if (isDescribed || guest == m_person || !m_pondering.insert(guest).second) return;
  matchmaking::beginDescribing(m_room, guest);
  m_loop.after(PonderingSeconds, m_life, [this, guest] {
    m_pondering.erase(guest);
    matchmaking::describe(m_room, guest, m_room.find(guest)["tags"].text("慢热"));
  });
}

void ShowGuests::chooseSoon() {
  const std::string chooser = matchmaking::whoChooses(m_room);
  // The flag goes up last, so a pass that finds no chooser doesn't block the next.
  if (chooser.empty() || chooser == m_person || std::exchange(m_isChoosing, true)) return;
  m_loop.after(ChoosingSeconds, m_life, [this, chooser] {
    m_isChoosing = false;
    // Somebody whose seat is kept and who is still in the room gets another 15 seconds.
    const bool isBackSoon = isAway(chooser) && m_room.find(chooser);
    if (matchmaking::whoChooses(m_room) == chooser && !isBackSoon) return choose(chooser);
    chooseSoon();
  });
}

// Every third time nobody pleases, nor whoever has gone. Else whoever has given most, or one after the other.
void ShowGuests::choose(const std::string& chooser) {
  std::vector<std::string> suitors;
  for (const std::string& guest : guestIds(m_room)) {
    if (matchmaking::suits(m_room, chooser, guest) && !isAway(guest)) suitors.push_back(guest);
  }
  // Refusals count too. With three suitors and no supporter among them, choice 4 takes the suitor
  // at index 1, while choice 5 refuses all, as 5 % 3 is 2.
  const int choice = m_choices++;
  if (suitors.empty() || choice % 3 == 2 || !m_room.find(chooser)) return matchmaking::refuseAll(m_room, chooser);
  for (const Value& supporter : m_room.seats().find(chooser)["contribute_list"].items()) {
    const std::string id = supporter["kanuid"].text();
    if (std::ranges::count(suitors, id)) return matchmaking::accept(m_room, chooser, id);
  }
  matchmaking::accept(m_room, chooser, suitors[std::size_t(choice) % suitors.size()]);
}

bool ShowGuests::isAway(const std::string& guest) const { return m_room.seats().isKeptFor(guest); }

}  // namespace kx::service
