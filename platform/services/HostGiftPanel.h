#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "platform/services/Slot.h"
#include "platform/values/Value.h"

namespace kx {

// The app's gift shelf inside a view of the page: `host.makeGiftPanel(view, listId, white)` gives the older one,
// `host.makeWolfGiftPanel` the newer. It lists the gifts and sends them by itself.
struct HostGiftPanel {
  // The receiver of the gift.
  struct Target {
    std::string id, room, avatar, name;
    bool mic = false;  // offers to give to all who sit
    Value seats, extra;
  };
  std::function<void(const Target& target)> show;
  std::function<void()> hide;
  std::function<bool()> shown;  // false from the moment when it begins to hide
  std::function<bool()> loading;
  std::function<double()> boardHeight;
  std::function<void(std::int64_t coins)> setBalance;
  std::function<void(const Value& receivers)> updateSeats;

  // ---- The shelf asks its page for these; the page fills them. Parameters go along with the shelf's own requests.
  std::function<Value()> sendParams;
  std::function<Value()> comboParams;  // for the end of a run, and for gifts that are sent from elsewhere
  std::function<Value()> listParams;
  std::function<Value()> receivers;  // the users who sit and may get a gift: a list of {"kanuid", "avatar"}
  std::function<Value()> seats;      // the users who sit, with names and roles, for the newer shelf

  Slot<> onWillShow;
  Slot<> onWillHide;
};

}  // namespace kx
