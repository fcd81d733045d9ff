#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

enum class menuItem : std::uint8_t {
  Item_LightOn = 1,
  Item_LightPause,
  Item_MicOn,
  Item_MicOff,
  Item_SoundEffect,
  Item_MicAllOn,
  Item_MicAllOff,
  Item_CameraAllOn,
  Item_CameraAllOff,
  Item_SitOff,
  Item_Action,
  Item_Replace,
  Item_Remind,
  Item_VideoOn,
  Item_VideoOff,
  Item_ClearSupportNum,
  Item_ZoomIn,
  Item_ZoomOut,
};

inline constexpr double KXWolfMenuViewWidth = 100;
enum class MenuPlace : std::uint8_t {
  BelowArrow,     // its middle
  EndsWithArrow,  // its right edge
  FromArrow,      // its upper left corner
  AboveButton
};

// What may be done with a seat: a dark list whose upper left corner lies at that point of the window, or as near as the
// screen lets it. A choice or a tap beside it closes it. Without items nothing opens.
Ref<HostView> showFunctionMenu(RoomContext& room, HostView& layer, Point corner, const std::vector<menuItem>& items,
                               const LifeSign& owner, std::function<void(menuItem chosen)> choose);
// The same below a control, or above it.
Ref<HostView> showFunctionMenu(RoomContext& room, HostView& layer, const HostView& control,
                               const std::vector<menuItem>& items, const LifeSign& owner,
                               std::function<void(menuItem chosen)> choose, MenuPlace place = MenuPlace::BelowArrow);

}  // namespace kx::room
