/*
 * Lists the room-wide controls that fit the current game mode, and carries out the one that is
 * chosen. The sound board and the support numbers have ways of their own; the other items are
 * looked up in a table that gives the request and its toasts. The host's own microphone and camera
 * are kept in step: opening may happen before the request, closing waits for an accepted reply.
 */
#include "game_room/parts/seats/roomControl.h"

#include <string_view>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/api/ShowRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"

namespace kx::room {
namespace {

using enum menuItem;

struct Switch {
  menuItem item;
  const Operation& ask;
  int status;
  std::string_view done, failed;  // empty: the room shows it by itself
};
// The light rows give no texts, so a refusal is silent there too.
constexpr Switch switches[] = {
    {Item_MicAllOff, op::micAllControl, 0, "关麦成功", "关麦失败"},
    {Item_MicAllOn, op::micAllControl, 1, "开麦成功", "开麦失败"},
    {Item_CameraAllOff, op::videoAllControl, 0, "关视频成功", "关视频失败"},
    {Item_CameraAllOn, op::videoAllControl, 1, "开视频成功", "开视频失败"},
    {Item_LightOn, op::flwrLightControl, 1},
    {Item_LightPause, op::flwrLightControl, 0},
};

void clearSupport(RoomContext& room) {
  if (room.store().switches.getSupportNumSwitch() != 1) return;
  room.api().call(op::clearAllSupportNum, {}, room.life(), [&room](const ApiReply& reply) {
    const Value& said = reply.ok ? reply.reply : reply.error;
    // `em` on success and `errmsg` on failure, with `em` as the fallback; if neither has text, no
    // toast appears.
    const std::string text = said[reply.ok ? "em" : "errmsg"].text(said["em"].text());
    if (!text.empty()) room.toast(text, 2);
  });
}

// Of the host, who has closed all. The news of that may be lost.
void closeOwn(const RoomContext& room, menuItem all) {
  if (all == Item_MicAllOff) showOwnMicrophoneClosed(room);
  if (all == Item_CameraAllOff && ownMedia(room).camera) switchOwnCamera(room, false);
}

}  // namespace

std::vector<menuItem> controlItems(const RoomContext& room) {
  const GameType game = room.store().getGameMode();
  const bool isDating = game == GameType::FLWR;
  std::vector<menuItem> items{Item_MicAllOff, Item_MicAllOn};
  if (game == GameType::SSXL_Video || game == GameType::LJZN || game == GameType::LADKW ||
      game == GameType::FourMediaVideo) {
    items.insert(items.end(), {Item_CameraAllOff, Item_CameraAllOn});
  }
  // Offers the opposite of the present state: 0 gives Item_LightOn, any other status
  // Item_LightPause.
  if (isDating) items.push_back(room.store().getAllLightStatus() == 0 ? Item_LightOn : Item_LightPause);
  items.push_back(Item_SoundEffect);
  if (isDating) items.push_back(Item_ClearSupportNum);
  return items;
}

void controlRoom(RoomContext& room, menuItem item) {
  if (item == Item_SoundEffect) return room.events().post(ShowSoundEffectBoard{});
  if (item == Item_ClearSupportNum) return clearSupport(room);
  OwnMedia* const own = room.running.sound ? &room.running.sound->own : nullptr;
  // Taken before the request leaves. If the sign is no longer on when the reply comes, the host's
  // own devices stay as they are.
  const LifeSign wish = !own ? LifeSign(room.life()) : item == Item_MicAllOff ? own->closesAll() : own->cameraWish();
  if (own && item == Item_MicAllOn && own->opensWithAll()) switchOwnMicrophone(room, true);
  for (const Switch& each : switches) {
    if (each.item != item) continue;
    // `each` may be held by reference, as the table is static; `wish` has to be a copy, as it is
    // local.
    room.api().call(each.ask, {{"status", each.status}}, room.life(), [&room, &each, wish](const ApiReply& reply) {
      if (reply.ok && wish.on()) closeOwn(room, each.item);
      const std::string_view text = reply.ok ? each.done : each.failed;
      if (!text.empty()) room.toast(text);
    });
  }
}

}  // namespace kx::room
