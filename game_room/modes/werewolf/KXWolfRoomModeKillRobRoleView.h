#pragma once
#include <functional>
#include <string>

#include "foundation/question/Sale.h"
#include "foundation/widgets/Countdown.h"
#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;
struct KXWolfRoomModeKillDataPool;

// Before the roles are dealt, players may take one: with a plate of that role, with a card for any, or for coins.
class KXWolfRoomModeKillRobRoleView {
 public:
  // `message` is the stage's. `timeOver` hears when the offer ends by itself.
  KXWolfRoomModeKillRobRoleView(RoomContext& room, HostView& cover, const KXWolfRoomModeKillDataPool& game,
                                const Value& message, std::function<void()> timeOver);

 private:
  void addTitle(HostView& cover, double above);
  void addOffer(HostView& cards, int index, Size size);
  void grab(int index);

  RoomContext& m_room;
  const KXWolfRoomModeKillDataPool& m_game;
  const Value m_offers;
  Ref<HostLabel> m_digit;
  Countdown m_countdown;
  Sale m_role;
};

}  // namespace kx::room
