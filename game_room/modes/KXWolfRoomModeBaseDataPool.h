#pragma once
#include <vector>

#include "game_room/core/state/KXWolfRoomUserModel.h"
#include "game_room/modes/StageMachine.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

Record recordOf(const KXWolfRoomUserModel& user);  // what others read of somebody who sits

// Who plays where, as it is asked of every mode. Without seats it finds nobody and is full; `SeatPool` has them.
struct KXWolfRoomModeBaseDataPool {
  Value stickGiftData;
  int currentGameStep = StageChange::None;  // of a show; the room's record has it for all others

  virtual ~KXWolfRoomModeBaseDataPool() = default;
  virtual std::vector<KXWolfRoomUserModel*> users() const { return {}; }     // of all seats, free ones too
  virtual KXWolfRoomUserModel* seat(int position) const { return nullptr; }  // nothing: there is none
  virtual KXWolfRoomUserModel* getItemByKanuId(const UserId& kanuid) const;  // nothing: not seated
  virtual bool checkSeatIsFull(int seatType) const;
  virtual void updateEterGame(const Value& list);  // all seats anew, by "position"
  // The room's record names all who sit: whoever it leaves out has gone while this phone was not connected. Without a
  // list it says nothing of them.
  void keepOnly(const Value& list);
  virtual void upSeatUpdate(const Value& record);  // one user sits down
  virtual void underSeatByKanuId(const UserId& kanuid);
  virtual void exchangeGameGuestData(int from, int to) {}
};

}  // namespace kx::room
