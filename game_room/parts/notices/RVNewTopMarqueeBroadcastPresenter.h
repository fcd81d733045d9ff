#pragma once
#include <functional>
#include <string>

#include "foundation/lists/ShowQueue.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Wide strips that cross the page below the top bar, one after another, each as fast as the server says.
class RVNewTopMarqueeBroadcastPresenter {
 public:
  using Tapped = std::function<void(const std::string& gotoText, const RoomId& roomId)>;
  RVNewTopMarqueeBroadcastPresenter(RoomContext& room, HostView& layer, Tapped tapped);

 private:
  void play(const Value& strip);
  Ref<HostView> addIcon(HostView& row, const Value& strip, const std::string& name, double side) const;
  void tapped(const std::string& gotoText) const;

  RoomContext& m_room;
  const Ref<HostView> m_layer;
  const Tapped m_tapped;
  ShowQueue<Value> m_queue{[this](const Value& strip) { play(strip); }};
  Owned<HostView> m_strip;
  Lifetime m_life;
};

}  // namespace kx::room
