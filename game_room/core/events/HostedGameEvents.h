#pragma once
#include <string_view>

// Events from modes with a hosted game to the page.
namespace kx::room {

// The game leaves little room for the chat: the user may pull it up, or not any more.
struct OfferWideChat {
  static constexpr std::string_view name = "OfferWideChat";
  bool on = false;
};

}  // namespace kx::room
