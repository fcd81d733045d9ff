#pragma once
#include <cstdint>
#include <functional>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {
class Host;
class HostView;
}  // namespace kx

// The app lists posts among the news from nearby, outside the feature. What is tapped there leads into it.
namespace kx::nimbus {

enum class NearbyArea : std::uint8_t { Author = 1, Comment, More, Audio, Entrance };
void recordNearbyClick(const Host& host, const Value& post, NearbyArea area, std::string_view source);

// The reader leaves for another page.
void leaveNearby(const Host& host);

// The way into the feature, at the lower edge of the page.
void addNearbyEntrance(HostView& parent, std::function<void()> tapped);

}  // namespace kx::nimbus
