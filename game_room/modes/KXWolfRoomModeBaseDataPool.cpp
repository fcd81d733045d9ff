#include "game_room/modes/KXWolfRoomModeBaseDataPool.h"

#include <algorithm>
#include <utility>

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

Record recordOf(const KXWolfRoomUserModel& user) {
  return Value::map({{"kanuid", user.kanuid},
                     {"uid", user.uid},
                     {"name", user.name},
                     {"sex", user.sex},
                     {"age", user.age},
                     {"avatar", user.avatar},
                     {"position", user.position},
                     {"mic_status", user.mic_status},
                     {"video_status", user.video_status},
                     {"user_status", user.user_status},
                     {"maskState", user.maskState}});
}

KXWolfRoomUserModel* KXWolfRoomModeBaseDataPool::getItemByKanuId(const UserId& kanuid) const {
  if (kanuid.empty()) return nullptr;
  const auto found = std::ranges::find(seats, kanuid, [](const auto& seat) { return seat->kanuid; });
  return found == seats.end() ? nullptr : found->get();
}

KXWolfRoomUserModel* KXWolfRoomModeBaseDataPool::seat(int position) const {
  const int index = indexOf(position);
  return index >= 0 && index < int(seats.size()) ? seats[std::size_t(index)].get() : nullptr;
}

bool KXWolfRoomModeBaseDataPool::checkSeatIsFull(int) const {
  return std::ranges::all_of(seats, [](const auto& seat) { return seat->isHaveSeatUser(); });
}

void KXWolfRoomModeBaseDataPool::updateEterGame(const Value& list) {
  for (const auto& seat : seats) seat->recycleData();
  for (const Value& record : list.items()) upSeatUpdate(record);
}

void KXWolfRoomModeBaseDataPool::upSeatUpdate(const Value& record) {
  KXWolfRoomUserModel* seat = this->seat(asInt(record["position"]));
  if (!seat) return;
  // Nobody sits twice, also when the news of his getting up was lost.
  KXWolfRoomUserModel* old = getItemByKanuId(record["kanuid"].text());
  if (old && old != seat) old->recycleData();
  seat->update(record);
}

void KXWolfRoomModeBaseDataPool::underSeatByKanuId(const UserId& kanuid) {
  if (KXWolfRoomUserModel* seat = getItemByKanuId(kanuid)) seat->recycleData();
}

void KXWolfRoomModeBaseDataPool::exchangeGameGuestData(int from, int to) {
  if (from == to || !seat(from) || !seat(to)) return;
  std::swap(seats[std::size_t(indexOf(from))], seats[std::size_t(indexOf(to))]);
  for (const int place : {from, to}) seat(place)->seatIndex = seat(place)->position = place;
}

}  // namespace kx::room
