#pragma once
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// Hands the room to the phone's small window, which keeps voice and messages alive without the page and leads back
// into the room. Another one stands for the room while the whole app is in the background.
class KXWolfRoomCpnFloatWindowPresenter {
 public:
  explicit KXWolfRoomCpnFloatWindowPresenter(RoomContext& room);

  void showAppExitWindow();
  void hideAppExitWindow();

 private:
  void showFloatWindow();
  void showOldFloatWindow();
  void showNewFloatWindow();
  void releaseMedia(bool toNewerWindow) const;
  int closeMicrophone() const;
  Record describeRoom() const;
  Record handOver(Record params) const;

  RoomContext& m_room;
  Lifetime m_life;
};

}  // namespace kx::room
