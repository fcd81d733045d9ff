/*
 * Holds the six seats in one fixed order and uses that table to translate between position, index
 * and the server's seat id. Records of game guests come in through upSeatUpdate(), which drops
 * other positions. The two beside them go through setupBeside(), which writes the position itself
 * and calls the base directly.
 */
#include "game_room/modes/four_guests/KXWolfRoomModeFourDataPool.h"

#include <algorithm>

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {
namespace {

using Pool = KXWolfRoomModeFourDataPool;

// In the order of the server's seat ids.
constexpr int Positions[] = {Pool::const_host_position, Pool::const_guest_position, 1, 2, 3, 4};

}  // namespace

void KXWolfRoomModeFourMediaGuestModel::update(const Value& record) {
  KXWolfRoomUserModel::update(record);
  fortune_icon = record["fortune_icon"].text();
  // The model is updated again and again, so without this the pictures would pile up.
  contributeAvatar.clear();
  for (const Value& avatar : record["contributeAvatar"].items()) contributeAvatar.push_back(avatar.text());
  crownGame = record["crownGame"].flag();
  crownUrl = record["crownUrl"].text();
  cusHeaddress = record["cusHeaddress"].text();
}

KXWolfRoomModeFourDataPool::KXWolfRoomModeFourDataPool() : SeatPool(int(std::size(Positions))) {
  for (std::size_t i = 0; i < seats.size(); ++i) seats[i]->seatIndex = seats[i]->position = Positions[i];
}

int KXWolfRoomModeFourDataPool::indexOf(int position) const {
  // A position that is not in the table gives 6, one past the last seat.
  return int(std::ranges::find(Positions, position) - std::begin(Positions));
}

void KXWolfRoomModeFourDataPool::upSeatUpdate(const Value& record) {
  if (isGameGuest(asInt(record["position"]))) SeatPool::upSeatUpdate(record);
}

void KXWolfRoomModeFourDataPool::setupBeside(int position, const Value& info) {
  // Without a map the record holds the position alone, which empties the seat.
  Record record = info.isMap() ? info.copy() : Value::map();
  SeatPool::upSeatUpdate(record.set("position", position));
}

void KXWolfRoomModeFourDataPool::updateGameGuestInfoList(const Value& list, const Value& host, const Value& guest,
                                                         bool keepsOthers) {
  if (!keepsOthers) {
    // The presenter sets both again after a full sync.
    bigShowPosition = pluginGameCode = 0;
    updateEterGame({});
  }
  for (int i = 0; i < std::min(list.size(), const_max_gameGuest); ++i) upSeatUpdate(list[i]);
  setupBeside(const_host_position, host);
  setupBeside(const_guest_position, guest);
}

void KXWolfRoomModeFourDataPool::setBigShowPosition(int seatId) {
  // Id 2 gives position 11 and id 3 gives 1, while 0 or 7 means no large seat.
  const bool isSeat = seatId >= 1 && seatId <= int(std::size(Positions));
  bigShowPosition = isSeat ? Positions[seatId - 1] : 0;
}

int KXWolfRoomModeFourDataPool::seatIdOf(int position) {
  return int(std::ranges::find(Positions, position) - std::begin(Positions)) + 1;
}

}  // namespace kx::room
