/*
 * Builds the addresses that items of the panel open; nothing is opened here, each function only
 * returns text. Web pages go through gotos::web and script pages start from scriptHost, both based
 * on the room's settings, with the room's id added where the page needs it. entranceGoto picks
 * between the two kinds by the entrance's click type and hands script pages on to commonPageGoto.
 */
#include "game_room/parts/settings/panelGotos.h"

#include "foundation/page/Gotos.h"
#include "foundation/page/PageParams.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/serviceAddress.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

const std::string& scriptHost(const RoomContext& room) { return serviceAddress(room, room.settings().scripts); }

}  // namespace

std::string serviceGoto(const RoomContext& room) { return gotos::web(room.settings().servicePage, true); }

std::string reportGoto(const RoomContext& room) {
  const RunningMode* mode = room.running.mode;
  // The null check comes first because a room may have no running mode; it then reports as audio.
  const bool video = mode && mode->getGameMediaType() == 1;
  return gotos::web(room.settings().reportPage + "?_bid=1001111&level=2&material=1&business=" +
                        (video ? "lrs_many_video" : "lrs_many_audio") + "&cid=" + room.store().getRoomId(),
                    true);
}

std::string giftWishGoto(const RoomContext& room) {
  const Value page = Value::map({
      {"entry", "giftWish"},
      {"ext", ""},
      {"source", ""},
      {"m_ext", Value::map()},
      {"fold", Value::map({{"compat", 1}, {"color", "#66000000"}, {"clickable", 1}})},
      {"url", scriptHost(room) + "KXWolfMain.vela?_bid=1001852&showLoading=0&gotoType=2"},
  });
  // The page goes in as text, not as a nested object: toJson runs on it here, and once more on the
  // whole below, so its quotes end up escaped inside "prm".
  const Value action =
      Value::map({{"a", "goto_universal_velapage"}, {"t", "礼物心愿设置页"}, {"a_id", ""}, {"prm", toJson(page)}});
  return toJson(
      Value::map({{"cb_path", " "}, {"cb_url", " "}, {"cb_prm", toJson(Value::map({{"source", ""}}))}, {"m", action}}));
}

std::string commonPageGoto(const RoomContext& room, std::string_view entry) {
  // The id is sent under both spellings, roomid and roomId.
  const std::string id = room.store().getRoomId();
  return gotos::entry(scriptHost(room) + "MainPage.vela?_bid=1002669&roomid=" + id + "&roomId=" + id +
                          "&showLoading=0&gotoType=2&source=WOLF",
                      entry);
}

std::string entranceGoto(const RoomContext& room, const Value& entrance, const std::string& address) {
  constexpr std::string_view CLICK_TYPE_VELA = "1", CLICK_TYPE_H5 = "2";
  // An entrance without a click type counts as a script page.
  const std::string type = entrance["click_type"].text(CLICK_TYPE_VELA);
  if (type == CLICK_TYPE_VELA) {
    const std::string entry = entrance["vela_entry"].text();
    return entry.empty() ? "" : commonPageGoto(room, entry);
  }
  if (type != CLICK_TYPE_H5) return "";
  const std::string id = room.store().getRoomId(), self = room.store().self.getKanuId();
  // The parameters are joined on with "&", so the address must already hold a "?": "page?x=1"
  // becomes "page?x=1&room_id=...".
  return gotos::web(address + "&room_id=" + id + "&kanu_id=" + self + "&roomid=" + id + "&kanuid=" + self,
                    entrance["hasFullScreen"].text() == "1");
}

}  // namespace kx::room
