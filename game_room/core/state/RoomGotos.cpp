/*
 * Builds the goto text that opens the super pet's web panel, with the own user and the room in the
 * page's address.
 */
#include "game_room/core/state/RoomGotos.h"

#include "foundation/page/PageParams.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/serviceAddress.h"
#include "platform/Host.h"
#include "platform/services/HostUserProfile.h"
#include "platform/values/Json.h"

namespace kx::room {

std::string RoomGotos::getSuperPetGotoUrl() const {
  const std::string url = serviceAddress(m_room, m_room.settings().superPet) +
                          "?_bid=1002795&_ui=256&_wk=1&inroom=1&kanuid=" + m_room.host().user.id +
                          "&roomid=" + m_info["roomid"].text();
  // "prm" carries JSON as a text inside the outer JSON, so the parameters are serialized on their
  // own first.
  const std::string params = toJson(Value::map({{"web_url", url}}));
  return toJson(Value::map({{"m", Value::map({{"t", ""}, {"a", "goto_show_web_panel"}, {"prm", params}})}}));
}

}  // namespace kx::room
