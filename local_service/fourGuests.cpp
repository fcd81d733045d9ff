/*
 * Keeps the stage of a room with four guests and pushes each change to it. The room's record is
 * changed first and the packet sent afterwards. tellSeats renews the crowns before it sends the
 * seats, so they fit the likes and the game of that moment.
 */
#include "local_service/fourGuests.h"

#include <algorithm>
#include <string>

#include "local_service/Room.h"

namespace kx::service::four_guests {
namespace {

enum Event : int { SeatsSynced = 528, SeatEnlarged = 545, GameChanged = 551 };
constexpr int Givers = 3;

// Everybody who shares the highest count wears the crown: of 5, 8 and 8 both eights do. Without a
// game, or while nobody has likes, no one does.
void wearCrown(Room& room) {
  Record guests = room.info().part("chatting_info");
  std::int64_t most = 0;
  for (const Value& guest : guests.items()) most = std::max(most, guest["like_value"].whole());
  const bool isPlayed = room.info()["pluginGame"]["code"].whole() > 0 && most > 0;
  for (Record& guest : guests.parts()) {
    guest.set("crownGame", isPlayed && guest["like_value"].whole() == most);
    guest.set("crownUrl", "crown_1").set("cusHeaddress", "four_headdress");
  }
}

void tellSeats(Room& room) {
  wearCrown(room);
  Record packet = Value::map({{"eventid", SeatsSynced}});
  for (const std::string_view key : {"host_info", "guest_info", "chatting_info"})
    packet.set(key, room.info()[key].clone());
  room.push(packet);
}

}  // namespace

void enlarge(Room& room, int seat) {
  Record info = room.info();
  info.set("isBigShow", seat);
  room.push(Value::map({{"eventid", SeatEnlarged}, {"seatId", seat}}));
}

void play(Room& room, int game) {
  Record info = room.info();
  info.set("pluginGame", Value::map({{"code", game}}));
  room.push(Value::map({{"eventid", GameChanged}, {"code", game}}));
  // Has to follow the new code, from which wearCrown tells whether a game is on.
  tellSeats(room);
}

void shine(Room& room, const Value& giver, std::string_view guest, int stars) {
  Record seat = room.seats().find(guest);
  if (!isFour(int(room.info()["model_type"].whole())) || !seat) return;
  seat.set("like_value", seat["like_value"].whole() + stars);
  // The latest giver comes first and is not listed twice: after a, b, c a gift from b gives b, a,
  // c, and one from d gives d, a, b.
  Record givers = Value::list({giver["avatar"]});
  for (const Value& before : seat["contributeAvatar"].items()) {
    if (givers.size() < Givers && before.text() != giver["avatar"].text()) givers.add(before);
  }
  seat.set("contributeAvatar", givers);
  tellSeats(room);
}

}  // namespace kx::service::four_guests
