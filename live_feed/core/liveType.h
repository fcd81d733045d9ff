#pragma once
#include <cstdint>

#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"

namespace kx::live {

// What a streamer is doing.
enum class LiveType : std::uint8_t { Unknown, Official, Live, NotLive, Radio, Linking, Chatting, Performing };
LiveType liveTypeOf(const Value& row);

// A small coloured word that says so, such as "电台". Those who do nothing known have none.
class LiveBadge : public Chained<LiveBadge, HostLabel> {
 public:
  static constexpr double Height = 16;
  LiveBadge();
  void show(LiveType type);
};

}  // namespace kx::live
