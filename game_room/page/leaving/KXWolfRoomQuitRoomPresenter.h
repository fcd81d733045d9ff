#pragma once
#include <functional>
#include <memory>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// Whoever leaves a room of small games may first follow those he has played with. One object serves one press of the
// close button.
class KXWolfRoomQuitRoomPresenter {
 public:
  explicit KXWolfRoomQuitRoomPresenter(RoomContext& room);
  ~KXWolfRoomQuitRoomPresenter();

  // `goOn`: there is nobody to follow. `leave`: the user has seen the offer and goes.
  void setQuitRoomCallback(std::function<void()> goOn, std::function<void()> leave);

 private:
  class FollowDialog;
  void requestFollowList();

  RoomContext& m_room;
  std::function<void()> m_goOn, m_leave;
  std::unique_ptr<FollowDialog> m_dialog;
  Lifetime m_life;
};

}  // namespace kx::room
