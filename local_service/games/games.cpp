/*
 * Finds the game for a room by asking one kind after the other to begin there. The first that
 * doesn't answer null gets the room, and a plain Game takes it if all decline. The same table
 * pairs kinds with their operations, which a kind may lack.
 */
#include "local_service/games/auction/auction.h"
#include "local_service/games/blind_date/blindDate.h"
#include "local_service/games/chat_seats/chatSeats.h"
#include "local_service/games/couple_show/coupleShow.h"
#include "local_service/games/four_guests/fourGuests.h"
#include "local_service/games/hosted/HostedGame.h"
#include "local_service/games/matchmaking/matchmaking.h"
#include "local_service/games/undercover/UndercoverGame.h"
#include "local_service/games/werewolf/WerewolfGame.h"
#include "local_service/room/Game.h"
#include "local_service/room/loveHut.h"

namespace kx::service {

std::span<const GameKind> gameKinds() {
  // Static, because the span that is returned only points to it.
  static constexpr GameKind Kinds[] = {
      {auction::begin, auction::operations},
      {blind_date::begin, blind_date::operations},
      {chat_seats::begin},
      {couple_show::begin, couple_show::operations},
      {four_guests::begin, four_guests::operations},
      {love_hut::begin},
      {matchmaking::begin, matchmaking::operations},
      {beginHostedGame, hostedGameOperations},
      {beginUndercover, undercoverOperations},
      {beginWerewolf, werewolfOperations},
  };
  return Kinds;
}

std::shared_ptr<Game> beginGame(const GamePlace& place) {
  for (const GameKind& kind : gameKinds()) {
    // The order of the table decides where two kinds would accept the same place.
    if (auto game = kind.begin(place)) return game;
  }
  return std::make_shared<Game>(place.room);
}

}  // namespace kx::service
