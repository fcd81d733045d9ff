/*
 * Adds hearts and a crown to rooms of model type 15: a gift raises the guest's like_value, the
 * crown is settled anew and one packet tells the room.
 */
#include "local_service/games/chat_seats/chatSeats.h"

#include "local_service/room/Game.h"
#include "local_service/room/Room.h"
#include "local_service/room/presents.h"

namespace kx::service::chat_seats {
namespace {

constexpr int GameType = 15, CrownAndHearts = 1201;

class ChatSeats final : public Game {
 public:
  using Game::Game;

  void warmed(const Value& /*giver*/, std::string_view guest, int hearts) override {
    const Record guests = m_room.info().part("chatting_info");
    Record record = m_room.seats().find(guest);
    // The record is tested first, as placeOf is dereferenced right after.
    if (!record || m_room.seats().placeOf(guest)->flag != m_room.seats().gameFlag()) return;
    // Read before crownWarmest may move the crown.
    const bool wasCrowned = record["crown"].whole() == 1;
    record.set("like_value", record["like_value"].whole() + hearts);
    const std::string crowned = crownWarmest(guests);
    Record packet =
        Value::map({{"eventid", CrownAndHearts}, {"syncKanuid", guest}, {"syncLoveValue", record["like_value"]}});
    // Sent only when this guest has just gained the crown, not when he keeps it.
    if (!wasCrowned && crowned == guest) packet.set("crownKanuid", crowned);
    m_room.push(packet);
  }
};

}  // namespace

std::shared_ptr<Game> begin(const GamePlace& place) {
  return place.room.info()["model_type"].whole() == GameType ? std::make_shared<ChatSeats>(place) : nullptr;
}

}  // namespace kx::service::chat_seats
