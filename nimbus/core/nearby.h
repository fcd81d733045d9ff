#pragma once
#include <cstdint>
#include <functional>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {
class Host;
class HostView;
}  // namespace kx

// The app also lists posts among the news from nearby, outside these pages. Taps there lead into them.
namespace kx::nimbus {

enum class NearbyArea : std::uint8_t { Author = 1, Comment, More, Audio, Entrance };
void recordNearbyClick(const Host& host, const Value& post, NearbyArea area, std::string_view source);

// The reader leaves for another page.
void leaveNearby(const Host& host);

// The button that leads to these pages, at the lower edge.
void addNearbyEntrance(HostView& parent, std::function<void()> tapped);

}  // namespace kx::nimbus
