#pragma once
#include <string_view>

#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::nimbus {

// What a list can show above itself while it loads: a planet on its way, and a saying. Nobody sees it before it is
// faded in.
class FeedHeaderView : public Chained<FeedHeaderView, HostLinearLayout> {
 public:
  explicit FeedHeaderView(PageHost& page);
  void startSvgaView(std::string_view movie);  // in the planet's place

 private:
  Ref<HostSvgaPlayer> m_player;
};

}  // namespace kx::nimbus
