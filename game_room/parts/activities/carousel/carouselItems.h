#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "platform/values/Value.h"

namespace kx {
class HostView;
}

namespace kx::room {

class RoomContext;

// Activities with a meaning of their own
enum acivity_id : int { SpringHost = 7, NewPlayerGift = 900, NoobTasks = 1001, WolfBaby = 1127, NearbyTask = 20000 };

enum class acivity_type : std::uint8_t { common, noob, newPlayerGift, spring, nearbyTask, webView, jds, monster };
acivity_type typeOf(const Value& entry);

inline constexpr double CarouselWidth = 90;

// One page of the activity carousel. It shows an entry and reads from it how much time is left.
class CarouselItem {
 public:
  virtual ~CarouselItem() = default;
  virtual void updateUI(const Value& entry) = 0;
  virtual void onTick(const Value& entry) {}  // a second later
};
// `jump` leads to another room.
using CarouselJump = std::function<void(const std::string& gotoText)>;
std::unique_ptr<CarouselItem> makeCarouselItem(acivity_type type, HostView& page, RoomContext& room,
                                               const CarouselJump& jump);

}  // namespace kx::room
