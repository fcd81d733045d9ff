#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "game_room/core/api/ModeRows.h"
#include "platform/values/Ids.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;
struct AvatarAction;

struct SupportedGuest {
  UserId kanuid;
  std::string name;
  std::string_view title = "的心动榜";  // after the name
  std::string_view unit = "心动";       // after each value
  const Operation& ask = op::allsupportList;
  bool isPaged = true;
  std::string_view guestKey = "user", valueKey = "like_value";  // in its answer
  std::optional<std::int64_t> value = {};                       // the guest's own, where the answer lacks it
};

// Who has raised a guest's heart value, from the highest, with the guest at the bottom. Without `openCard` nobody can
// be tapped. The sheet belongs to its layer, so that it outlives the mode that has opened it.
void showSupportList(RoomContext& room, HostView& layer, const SupportedGuest& guest,
                     std::function<void(const AvatarAction&)> openCard = {});

}  // namespace kx::room
