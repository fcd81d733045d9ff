#pragma once
#include <functional>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {

class PageHost;

// One banner: a pill that crosses the page below the top bar.
struct BroadcastItem {
  Value banner;
  double top = 0;
  std::function<void(const std::string& gotoText, const RoomId& roomId)> tapped;
};
Ref<HostView> playBroadcast(PageHost& page, HostView& layer, const BroadcastItem& item, const LifeSign& owner,
                            std::function<void()> end);

}  // namespace kx
