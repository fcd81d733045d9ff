#pragma once
#include <functional>
#include <memory>
#include <optional>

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
  // Until the server has said whom to follow. Whoever presses again after a while goes on without it.
  bool isAsking() const { return m_asked.has_value(); }
  void pressedAgain();

 private:
  class FollowDialog;
  void requestFollowList();
  void offer(const Value& players);

  RoomContext& m_room;
  std::function<void()> m_goOn, m_leave;
  std::unique_ptr<FollowDialog> m_dialog;
  std::optional<double> m_asked;  // when
  Lifetime m_life;
};

}  // namespace kx::room
