#pragma once
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"

namespace kx::room {

class RoomContext;

// Shares the room over the app's panel: to its feed, to friends and groups; whoever runs the room can call its fans.
class KXWolfComponentShare {
 public:
  explicit KXWolfComponentShare(RoomContext& room) : m_room(room) {}
  void showBuninessShareView(const RoomId& roomId, std::string_view scene, std::string_view activityType,
                             std::string_view activityId);

 private:
  bool runsRoom() const;
  void shared(const std::string& result);
  void showOlderPanel();
  void sendTo(const std::string& id, int kind);
  void shareWithFans();

  RoomContext& m_room;
  Lifetime m_life;
};

}  // namespace kx::room
