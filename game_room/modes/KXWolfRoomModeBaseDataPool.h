#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game_room/state/KXWolfRoomUserModel.h"
#include "platform/values/Value.h"

namespace kx::room {

Value recordOf(const KXWolfRoomUserModel& user);  // what others read of somebody who sits

// The seats of one mode. Seat i is `seats[i - 1]`; without seats the pool finds nobody and is full.
struct KXWolfRoomModeBaseDataPool {
  Value hostInfo, guestInfo, backgroundImages, stickGiftData;
  int currentGameStep = 0;
  std::vector<std::unique_ptr<KXWolfRoomUserModel>> seats;

  virtual ~KXWolfRoomModeBaseDataPool() = default;
  KXWolfRoomUserModel* getItemByKanuId(const std::string& kanuid) const;  // nothing: not seated
  KXWolfRoomUserModel* seat(int position) const;                          // from 1; nothing: there is none
  virtual bool checkSeatIsFull(int seatType) const;
  virtual void updateEterGame(const Value& list);         // all seats anew, by "position"
  virtual void upSeatUpdate(const Value& record);         // one user sits down
  virtual void underSeatByKanuId(const std::string& kanuid);
  virtual void exchangeGameGuestData(int from, int to);
};

}  // namespace kx::room
