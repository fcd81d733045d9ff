/*
 * Asks the server for a room that suits an entrance and leads the user there. Both kinds of
 * entrance go through match, which shows a box while it waits and hands on the data if it is a map
 * and the hall's page is still on top. The flag in the data tells whose room was found: the
 * entrance of a game then opens it or offers the user a room of his own, while one with a key
 * opens it or offers another try. The tap is recorded whatever the answer.
 */
#include "game_hall/rooms/findRoom.h"

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/leadOn.h"
#include "game_hall/core/api/HomeRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/widgets/showAlert.h"
#include "game_hall/rooms/LoadingBox.h"
#include "game_hall/rooms/create/openCreateRoom.h"

namespace kx::hall {
namespace {

constexpr std::string_view NoGameRoom = "暂无可匹配的房间，是否进入自己的房间，等待开始游戏？";
constexpr std::string_view Enter = "立即进入", Later = "稍后再试";
enum Found : int { OthersRoom = 1, OwnRoom = 2 };

std::string nameOf(const Value& entrance) { return entrance["name"].text("x"); }

void match(HallContext& hall, const Operation& operation, const Value& fields,
           std::function<void(const Value& data)> found) {
  const Ref<HostView> box = showLoadingBox(hall.page(), "匹配中···");
  const auto lead = [&hall, found = std::move(found)](const ApiReply& reply) {
    if (reply.ok && reply.reply["data"].isMap() && isOnTop(hall.page())) found(reply.data);
  };
  // Who taps again waits for the same answer. It leads into a room once, and ends the waiting of all.
  hall.wayIn.restart();
  // lead counts only as long as hall.wayIn does, but the box is bound to itself: it goes also
  // after a failure, or when the way in has been restarted.
  hall.api().call(operation, fields, hall.wayIn, lead, *box, [box](const ApiReply&) { box->removeFromParent(); });
}

void recordEntrance(const ListPlace& place, const std::string& name) {
  recordClick(place.hall.host(),
              {"18660", "wolf.hall", "content.match_enter", "",
               Value::map({{"first_tab", place.firstTab}, {"second_tab", place.secondTab}, {"match_name", name}})});
}

// Nobody waits for players: the user may, in a room of his own.
void offerOwnRoom(HallContext& hall, const Value& entrance, const std::string& ownRoom) {
  const Value args = Value::map({{"name", nameOf(entrance)}, {"card_text", NoGameRoom}});
  const auto answered = [&hall, args](std::string_view button) {
    // Both buttons share args, so the button's text is set on a copy.
    recordClick(hall.host(),
                {"18396", "wolf.home", "float.game_room_popup", "", args.copy().set("button_text", button)});
  };
  const auto enter = [&hall, entrance, ownRoom, answered] {
    // Without a way to his own room he gets the sheet for a new one, with the entrance's mode and
    // subMode.
    if (ownRoom.empty()) {
      openCreateRoomFor(hall, entrance["mode"], entrance["subMode"]);
    } else {
      hall.open(ownRoom);
    }
    answered(Enter);
  };
  const auto later = [answered] { answered(Later); };
  showAlert(hall.page(), nullptr,
            {nameOf(entrance), std::string(NoGameRoom), std::string(Enter), std::string(Later), enter, later});
  recordExposure(hall.host(),
                 {"18371", "wolf.home", "float.game_room_popup", "", Value::map({{"card_text", NoGameRoom}})});
}

}  // namespace

void findGameRoom(const ListPlace& place, const Value& entrance) {
  HallContext& hall = place.hall;
  const Value mode = entrance["mode"] ? entrance["mode"] : Value(0);
  match(hall, op::requestForDavoRureRoom, Value::map({{"mode", mode}, {"subMode", entrance["subMode"].whole()}}),
        [&hall, entrance](const Value& data) {
          const std::string room = data["gotoUrl"].text();
          const int found = int(data["flag"].num());
          // Flag 2 with a gotoUrl hands on that way. Flag 1 without one, or an unknown flag, hands
          // on "", and entering then leads to the sheet for a new room.
          if (room.empty() || found != OthersRoom) return offerOwnRoom(hall, entrance, found == OwnRoom ? room : "");
          recordClick(hall.host(),
                      {"13946", "wolf.home", "game_room_express_enter", "", Value::map({{"location", "1"}})});
          hall.open(room);
        });
  recordClick(hall.host(), {"18395", "wolf.home", "content.game_card", "", Value::map({{"room_type", mode}})});
  // The game zone has a record of its own with one tab; elsewhere both tabs are named.
  if (!place.isGameZone) return recordEntrance(place, nameOf(entrance));
  recordClick(hall.host(), {"18668", "wolf.game_zone", "content.match_enter", "",
                            Value::map({{"tab_name", place.secondTab}, {"match_name", nameOf(entrance)}})});
}

namespace {

// Has a name because the alert calls it again. A new round waits for the user's press, so the
// server is not asked in a loop.
void matchByKey(HallContext& hall, const Value& key) {
  match(hall, op::requestCenterMachRoom, Value::map({{"keyName", key}}), [&hall, key](const Value& data) {
    const std::string room = data["gotoUrl"].text();
    // Only another user's room is entered here: flag 2 brings the alert, even with a way.
    if (!room.empty() && int(data["flag"].num()) == OthersRoom) return hall.open(room);
    showAlert(hall.page(), nullptr,
              {.title = "提示",
               .message = "暂无可匹配的房间，是否继续匹配？",
               .confirm = "继续匹配",
               .cancel = std::string(Later),
               .confirmed = [&hall, key] { matchByKey(hall, key); }});
  });
}

}  // namespace

void findRoomByKey(const ListPlace& place, const Value& entrance) {
  const Value key = entrance["keyName"].text();
  // This key opens a page and starts no match; the click is recorded either way.
  if (key.text() == "game") {
    place.hall.gotoPage("WolfSudGamesPrePage");
  } else {
    matchByKey(place.hall, key);
  }
  recordEntrance(place, entrance["name"].text());
}

}  // namespace kx::hall
