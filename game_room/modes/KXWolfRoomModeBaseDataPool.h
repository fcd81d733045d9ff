#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game_room/core/state/KXWolfRoomUserModel.h"
#include "game_room/modes/StageMachine.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

Record recordOf(const KXWolfRoomUserModel& user);  // what others read of somebody who sits

// The seats of one mode, by their positions from 1 on; without seats the pool finds nobody and is full.
struct KXWolfRoomModeBaseDataPool {
  Value stickGiftData;
  int currentGameStep = StageChange::None;  // of a show; the room's record has it for all others
  std::vector<std::unique_ptr<KXWolfRoomUserModel>> seats;

  virtual ~KXWolfRoomModeBaseDataPool() = default;
  virtual KXWolfRoomUserModel* getItemByKanuId(const UserId& kanuid) const;  // nothing: not seated
  virtual int indexOf(int position) const { return position - 1; }           // in `seats`
  KXWolfRoomUserModel* seat(int position) const;                             // nothing: there is none
  virtual bool checkSeatIsFull(int seatType) const;
  virtual void updateEterGame(const Value& list);  // all seats anew, by "position"
  virtual void upSeatUpdate(const Value& record);  // one user sits down
  virtual void underSeatByKanuId(const UserId& kanuid);
  virtual void exchangeGameGuestData(int from, int to);
};

}  // namespace kx::room
