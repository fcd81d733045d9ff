#pragma once
#include <functional>
#include <memory>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;
struct AddCarSvgaToWelcomeQueue;
struct AddUserToWelcomeQueue;

// What covers the room when somebody comes in. It plays from its making on and says once, later, that it is over, also
// when there was nothing to see.
class EntryEffect {
 public:
  virtual ~EntryEffect() = default;
  void onEnd(std::function<void()> handler) { m_end = std::move(handler); }

 protected:
  EntryEffect(RoomContext& room, HostView& layer)
      : m_room(room), m_view(layer.add<HostView>().fill().touchable(false)) {}
  void end() const {
    if (const auto tell = m_end) tell();
  }

  RoomContext& m_room;
  const Owned<HostView> m_view;

 private:
  std::function<void()> m_end;
};

// The guest's car, perhaps with him and a partner in it.
std::unique_ptr<EntryEffect> playCar(RoomContext& room, HostView& layer, const AddCarSvgaToWelcomeQueue& car);

// The guest and his close friend, between wings.
std::unique_ptr<EntryEffect> playFriends(RoomContext& room, HostView& layer, const AddUserToWelcomeQueue& entry);

}  // namespace kx::room
