#pragma once
#include <functional>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Hosts rise and fall by levels. The whole room hears of a rise; of a fall only the host himself, once.
class KXWolfRoomCpnHostViewPresenter {
 public:
  explicit KXWolfRoomCpnHostViewPresenter(RoomContext& room);
  void showDegradeAlert(const Value& level, const Value& downTime);

 private:
  void showLevelupTips(const std::string& name, int level);
  void tellOfFall(const Value& level, const Value& downTime) const;

  RoomContext& m_room;
  Lifetime m_life;
};

// Whoever leaves the host's seat loses the recommendation that has been paid for. `operateOwner`: the owner takes
// somebody else down.
HostView& showLeaveSeatAlert(RoomContext& room, bool operateOwner, const LifeSign& owner, std::function<void()> leave);

}  // namespace kx::room
