#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "platform/services/Slot.h"
#include "platform/values/Value.h"

namespace kx {

// The app's gift shelf inside a view of the page: `host.makeGiftPanel(view, listId, white)` gives the older one,
// `host.makeWolfGiftPanel` the newer.
struct HostGiftPanel {
  // Whom the gift is for.
  struct Target {
    std::string id, room, avatar, name;
    int mic = 0;
    Value seats, extra;
  };
  std::function<void(const Target& target)> show;
  std::function<void()> hide;
  std::function<bool()> shown;
  std::function<bool()> loading;
  std::function<double()> boardHeight;
  std::function<void(std::int64_t coins)> setBalance;
  std::function<void(const Value& seats)> updateSeats;

  // What the shelf asks its page for; the page fills these.
  std::function<Value(const Value& gift)> sendParams;
  std::function<Value(const Value& gift)> comboParams;
  std::function<Value()> listParams;
  std::function<Value()> seatParams;

  Slot<const Value&> onSend;   // the chosen gift, with its parameters
  Slot<const Value&> onCombo;
  Slot<> onWillShow;
  Slot<> onWillHide;
};

}  // namespace kx
