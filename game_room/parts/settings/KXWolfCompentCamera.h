#pragma once
#include <functional>
#include <string>

#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;

// One picture from the phone's album, or from its camera. A newer call takes over what an older one waits for.
class KXWolfCompentCamera {
 public:
  using Picked = std::function<void(const std::string& file)>;
  explicit KXWolfCompentCamera(RoomContext& room) : m_room(room) {}

  void openAlbum(Picked picked);
  void openCamera(Picked picked);

 private:
  RoomContext& m_room;
  Lifetime m_pick;
};

}  // namespace kx::room
