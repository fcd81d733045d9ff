#pragma once
#include <map>
#include <memory>
#include <string>
#include <utility>

#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// A heart that flies from one guest to another and bursts on his head. Each two show one at a time; the way back is a
// way of its own.
class KXRoomLCNMSendGiftEffecView {
 public:
  KXRoomLCNMSendGiftEffecView(RoomContext& room, HostView& layer);
  ~KXRoomLCNMSendGiftEffecView();

  using Way = std::pair<std::string, std::string>;
  void showEffect(const Way& way, Point from, Point to);  // the heads' centres in the window
  void clearAnimations();

 private:
  struct Flight;
  void burst(const Way& way, Point at);

  RoomContext& m_room;
  const Ref<HostView> m_layer;
  std::map<Way, std::unique_ptr<Flight>> m_flights;
};

}  // namespace kx::room
