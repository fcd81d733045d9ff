#pragma once
#include <functional>
#include <string_view>

#include "nimbus/core/FeedConfig.h"
#include "platform/values/Value.h"

namespace kx {
class HostTableView;
}

namespace kx::nimbus {

class NimbusContext;

// What a list is to the cards in it. It outlives them.
struct CardOwner {
  NimbusContext& nimbus;
  // Hears of everything that is tapped: what, on which post, and more about it.
  std::function<void(std::string_view action, const Value& post, const Value& info)> act;
  std::string_view from = SourceFrom::feed;
  HostTableView* table = nullptr;          // stands still while meteors fall
  std::function<bool()> isScrolling = {};  // a touch during that rewards nobody
};

// A part of a card hands its taps to the card, which knows the post.
using CardAct = std::function<void(std::string_view action, const Value& info)>;

}  // namespace kx::nimbus
