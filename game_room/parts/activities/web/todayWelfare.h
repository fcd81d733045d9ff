#pragma once
#include <functional>

#include "platform/values/Value.h"

// A gift that is cheaper today, for somebody in the room. `sent` hears when it has been paid for.
namespace kx::room {

class RoomContext;

// Offered by the room: once a day, and not for long.
void showTodayWelfareDialog(RoomContext& room, const Value& activity, std::function<void()> sent);
// Asked for by the user.
void showTodayWelfareDialogWithoutAutoDismiss(RoomContext& room, const Value& activity, std::function<void()> sent);

}  // namespace kx::room
