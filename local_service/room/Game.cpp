/*
 * Answers for a game with no rules of its own: seats count under the room's game flag, and a stage
 * only while a round runs.
 */
#include "local_service/room/Game.h"

#include "local_service/room/Room.h"

namespace kx::service {

Game::Game(const GamePlace& place) : m_room(place.room), m_person(place.person) {}

std::optional<SeatPlace> Game::freeSeat(int /*role*/) const {
  return m_room.seats().free({m_room.seats().gameFlag(), 0});
}

bool Game::isOnStage(std::string_view user) const {
  const auto place = m_room.seats().placeOf(user);
  return m_room.info().has("stage") && m_room.roundRuns() && place && place->flag == m_room.seats().gameFlag();
}

void Game::sync() const {
  constexpr int RoomSynced = 526;
  // The clone keeps the event's number out of the room's own record.
  m_room.push(welcome(m_room.info().clone().set("eventid", RoomSynced)));
}

}  // namespace kx::service
