#pragma once
#include <functional>

#include "foundation/widgets/Countdown.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// A small card above the chat that offers something for a while. A new one takes its place.
class WolfMessageMidOperatePresenter {
 public:
  // The chat's column is asked for when there is something to show.
  WolfMessageMidOperatePresenter(RoomContext& room, std::function<HostView&()> column);
  void bringToFront();

 private:
  void show(const Value& message);
  void addWords(HostView& row, const Value& message, int seconds);
  void dismiss();

  RoomContext& m_room;
  const std::function<HostView&()> m_column;
  Owned<HostView> m_card;
  Countdown m_countdown;
  Lifetime m_life;
};

}  // namespace kx::room
