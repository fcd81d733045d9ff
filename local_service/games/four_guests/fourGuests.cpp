/*
 * Keeps the talk's enlarged seat, its crown game and its stars in the room's info and seats, and
 * tells the room of each change. What the crowd does and the presents that are given end in
 * enlarge, play and shine. The last two finish with tellSeats, which settles the crown before it
 * sends the seats, so that a packet shows the crown as it stands now.
 */
#include "local_service/games/four_guests/fourGuests.h"

#include <algorithm>
#include <string>

#include "local_service/room/Crowd.h"
#include "local_service/room/Game.h"
#include "local_service/room/Room.h"
#include "local_service/room/heat.h"

namespace kx::service::four_guests {
namespace {

enum Event : int { SeatsSynced = 528, SeatEnlarged = 545, GameChanged = 551 };
constexpr int Givers = 3;

// Everybody with the highest like_value wears the crown, so equals share it: of 5, 9 and 9 the
// last two do. Without a game, or while all are at 0, nobody does.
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

// Phones keep whom this doesn't name, so it names free seats, too.
void tellSeats(Room& room) {
  wearCrown(room);
  Record packet = Value::map({{"eventid", SeatsSynced}});
  // Clones are sent, because the free seats added below belong in the packet and not in the room's
  // own info.
  for (const std::string_view key : {"host_info", "guest_info", "chatting_info"})
    packet.set(key, room.info()[key].clone());
  Record guests = packet.part("chatting_info");
  for (SeatPlace place{room.seats().gameFlag(), 1}; room.seats().exists(place); ++place.seat) {
    if (!room.seats().at(place)) guests.add(Value::map({{"position", place.seat}}));
  }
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
  // Has to follow the change of pluginGame, whose code wearCrown reads: with code 0 this takes the
  // crown from everybody.
  tellSeats(room);
}

void shine(Room& room, const Value& giver, std::string_view guest, int stars) {
  Record seat = room.seats().find(guest);
  if (!seat) return;
  seat.set("like_value", seat["like_value"].whole() + stars);
  // The newest giver comes first, and nobody twice. After A, B, C a present from B makes it B, A,
  // C, and one from D then makes it D, B, A. Givers are told apart by their pictures.
  Record givers = Value::list({giver["avatar"]});
  for (const Value& before : seat["contributeAvatar"].items()) {
    if (givers.size() < Givers && before.text() != giver["avatar"].text()) givers.add(before);
  }
  seat.set("contributeAvatar", givers);
  tellSeats(room);
}

// ---- What it adds to the room

namespace {

constexpr Act Acts[] = {
    {"enlarges",
     [](Crowd& crowd, const Value&, const Value& step) {  // what shows around somebody's picture would stay behind
       if (!crowd.isPersonSittingDown()) enlarge(crowd.room(), int(step["seat"].whole()));
     }},
    {"plays", [](Crowd& crowd, const Value&, const Value& step) { play(crowd.room(), int(step["game"].whole())); }},
    {"hasGiven",  // before the visit, so that it has warmed the room already
     [](Crowd& crowd, const Value& user, const Value& step) {
       shine(crowd.room(), user, step["whom"].text(), int(crowd.oneOf(step["stars"]).whole()));
     }},
};

class FourGuests final : public Game {
 public:
  using Game::Game;
  std::span<const Act> acts() const override { return Acts; }
  bool takes(const Present& present) override {
    // Each heart becomes a star. A receiver without a seat gets none, as shine returns early.
    shine(m_room, present.giver, present.receiver, present.hearts());
    return false;
  }
};

}  // namespace

std::shared_ptr<Game> begin(const GamePlace& place) {
  // Null lets beginGame ask the next kind.
  return isFour(int(place.room.info()["model_type"].whole())) ? std::make_shared<FourGuests>(place) : nullptr;
}

}  // namespace kx::service::four_guests
