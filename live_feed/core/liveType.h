#pragma once
#include <cstdint>

#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"

namespace kx::live {

// What a streamer is doing now.
enum class LiveType : std::uint8_t { Unknown, Official, Live, NotLive, Radio, Linking, Chatting, Performing };
LiveType liveTypeOf(const Value& row);

// A small coloured word for it, such as "电台". Hidden when the streamer's state is unknown.
class LiveBadge : public Chained<LiveBadge, HostLabel> {
 public:
  static constexpr double Height = 16;
  LiveBadge();
  void show(LiveType type);
};

}  // namespace kx::live
