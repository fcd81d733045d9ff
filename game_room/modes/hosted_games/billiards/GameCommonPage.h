#pragma once
#include <functional>
#include <string_view>
#include <utility>

#include "foundation/sheet/PopoverContainerView.h"
#include "platform/views/HostListAdapter.h"

namespace kx::room {

class RoomContext;

// A sheet of the game's menu, with a title above what it shows.
struct GameCommonPage {
  static constexpr double Height = 500, TitleHeight = 50;  // for a screen 375 points wide
  GameCommonPage(RoomContext& room, HostView& layer, std::string_view title, double height = Height);

  // An object that goes with the sheet: `T(body, sheet, more...)`, with `body` to be filled.
  template <class T, class... More>
  T& fill(More&&... more) const {
    return body.make<T>(sheet, std::forward<More>(more)...);
  }

  PopoverContainerView& sheet;
  HostView& titleBar;
  HostCell& body;
};

}  // namespace kx::room
