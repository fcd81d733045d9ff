/*
 * Keeps the seats of the couple game in step with the server's lists and reads the couples from
 * them. A whole list refills the seats, a single record refreshes one guest, and the const methods
 * count what the seats then hold. currentGameStep has to be set before a list comes, since it
 * decides how records find their seats.
 */
#include "game_room/modes/couple_show/KXWolfRoomModeLCNMDataPool.h"

#include <algorithm>
#include <string_view>

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {
namespace {

Couple::Partner partnerOf(const KXWolfRoomUserModel& user) { return {user.name, user.avatar, user.like_value}; }

}  // namespace

void KXWolfRoomModeLCNMDataPool::updateEterGame(const Value& list) {
  SeatPool::updateEterGame({});
  for (const auto& seat : seats) seat->position = seat->seatIndex;
  int place = 0;
  std::string crowned;
  for (const Value& record : list.items()) {
    if (++place > SeatCount) break;
    const int number = asInt(record["position"]);
    // A first record with position 5 goes to seat 5, but in the last stage to seat 1. A record
    // whose position names no seat is skipped, yet still uses up its place.
    KXWolfRoomUserModel* guest = seat(number) ? seat(currentGameStep == Couples ? place : number) : nullptr;
    if (!guest) continue;
    guest->update(record);
    if (guest->crown == 1) crowned = guest->kanuid;
  }
  wearCrown(crowned);
}

// During a round only guests come back to their seats. That news knows neither their hearts nor their choice.
void KXWolfRoomModeLCNMDataPool::upSeatUpdate(const Value& record) {
  KXWolfRoomUserModel* guest = getItemByKanuId(record["kanuid"].text());
  if (currentGameStep == Gathering || !guest) return SeatPool::upSeatUpdate(record);
  guest->update(record.copy()
                    .set("position", guest->position)
                    .set("crown", guest->crown)
                    .set("like_value", guest->like_value)
                    .set("like_kanuid", guest->like_kanuid));
}

void KXWolfRoomModeLCNMDataPool::wearCrown(const UserId& kanuid) {
  for (const auto& guest : seats) guest->crown = guest->isHaveSeatUser() && guest->kanuid == kanuid;
}

int KXWolfRoomModeLCNMDataPool::getGameGuestCount() const {
  return int(std::ranges::count_if(seats, [](const auto& seat) { return seat->isHaveSeatUser(); }));
}

int KXWolfRoomModeLCNMDataPool::getMacthCount() const {
  int chosenBack = 0;
  for (const auto& guest : seats) {
    const KXWolfRoomUserModel* chosen = getItemByKanuId(guest->like_kanuid);
    // A pair is met from both sides: if 1 and 2 chose each other and 3 chose 1, the sum is 2 and
    // the result 1.
    chosenBack += guest->isHaveSeatUser() && chosen && chosen->like_kanuid == guest->kanuid;
  }
  return chosenBack / 2;
}

std::vector<Couple> KXWolfRoomModeLCNMDataPool::couples() const {
  std::vector<Couple> all;
  for (int i = 1; i < SeatCount; i += 2) {
    if (seat(i)->isHaveSeatUser() && seat(i + 1)->isHaveSeatUser())
      all.push_back({partnerOf(*seat(i)), partnerOf(*seat(i + 1))});
  }
  return all;
}

std::vector<Couple> KXWolfRoomModeLCNMDataPool::couplesFromFirst() const {
  const auto free = std::ranges::find_if(seats, [](const auto& seat) { return !seat->isHaveSeatUser(); });
  std::vector<Couple> all = couples();
  // With the first free seat at index 3 this keeps 3 / 2 = 1 couple. The seats before it are
  // taken, so the list is at most shortened here.
  all.resize(std::size_t(free - seats.begin()) / 2);
  return all;
}

}  // namespace kx::room
