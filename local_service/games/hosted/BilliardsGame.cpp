/*
 * Adds to a hosted game's rounds what a billiards room hears of them. HostedGame calls changed,
 * begun, ranAway and ended as a round goes on, and these push the leader, the status and the
 * result, while the book records the games played.
 */
#include "local_service/games/hosted/BilliardsGame.h"

#include <utility>

#include "local_service/room/Crowd.h"
#include "local_service/room/Room.h"
#include "local_service/town/Billiards.h"

namespace kx::service {
namespace {

enum BilliardsPush : int { StatusChanged = 555, Result = 4001, SeasonBegan = 4002, LeaderChanged = 11001 };

}  // namespace

BilliardsGame::BilliardsGame(Place place, const Value& games, int mask, Billiards& book)
    : HostedGame(std::move(place), games, games[0]["gameId"].text(), mask), m_book(book) {}

std::span<const Act> BilliardsGame::acts() const {
  static constexpr Act Acts[] = {{"tellsOfSeason", [](Crowd& crowd, const Value&, const Value&) {
                                    // The cast holds only because these acts are given out by a
                                    // BilliardsGame, which must still be the room's game.
                                    static_cast<BilliardsGame&>(*crowd.room().game).tellOfSeason();
                                  }}};
  return Acts;
}

void BilliardsGame::tellOfSeason() {
  if (const Value seasons = m_book.seasons()) m_room.push(Value::map({{"eventid", SeasonBegan}, {"data", seasons}}));
}

void BilliardsGame::changed() {
  const std::int64_t seat = m_room.seats().find(captain())["position"].whole();
  for (Record record : m_room.info().part("game_info").parts())
    record.set("isTempHost", int(record["position"].whole() == seat));
  // The marks above are renewed each time, but the room is told only when the leader's seat is
  // another.
  if (std::exchange(m_leader, seat) == seat) return;
  m_room.push(Value::map({{"eventid", LeaderChanged}, {"tempHostId", seat}}));
}

void BilliardsGame::tellStatus(int status) const {
  m_room.push(Value::map({{"eventid", StatusChanged}, {"action", status}}));
}

void BilliardsGame::begun() { tellStatus(1); }

void BilliardsGame::ranAway() {
  // Must be set before finishRound, which calls ended at once, and ended reads and clears it.
  m_hasEscaped = true;
  finishRound();
}

// Whoever has just joined wants to play, and not to read how the others did.
Value BilliardsGame::ended(const Value& players) {
  tellStatus(0);
  const bool escaped = std::exchange(m_hasEscaped, false);
  if (players.size() < 2) return players[0];
  // The person stands first if he played. When he has run away, sameId gives 1, so the other one
  // wins; otherwise luck decides.
  const int winner = escaped ? int(sameId(players[0]["kanuid"], m_person)) : anyOf(2);
  const Value result = m_book.played(players[winner], players[1 - winner], escaped);
  const bool isTold = !hasJoined() || sameId(players[0]["kanuid"], m_person);
  if (isTold) m_room.push(Value::map({{"eventid", Result}, {"data", result}}));
  return players[winner];
}

}  // namespace kx::service
