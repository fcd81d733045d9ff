#pragma once
#include <functional>
#include <string>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/Ref.h"

namespace kx {
class PopoverContainerView;
}

namespace kx::room {

class RoomContext;

std::string hutAge(const Value& seconds);                      // how long a hut has been open
double heartFill(const Value& value, const Value& threshold);  // how full a pair's heart is, from 0 to 1

// The huts in which pairs of this show sit by themselves, in a sheet from below. A tap on one leads there; the sheet
// stays open until somebody closes it.
using EnterHut = std::function<void(const std::string& gotoText, const RoomId& roomId)>;
Ref<PopoverContainerView> showHutList(RoomContext& room, EnterHut enter);

}  // namespace kx::room
