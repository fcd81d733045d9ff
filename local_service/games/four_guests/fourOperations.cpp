/*
 * Takes the requests that enlarge a seat or start and end the crown game, and hands their numbers
 * to the functions that change the room.
 */
#include "local_service/games/four_guests/fourGuests.h"
#include "local_service/room/Room.h"
#include "local_service/town/Operation.h"

namespace kx::service::four_guests {
namespace {

Answer enlarge(const Request& request) {
  // The namespace has to be named: inside this handler its own name hides the function meant.
  four_guests::enlarge(request.room(), request.num("seatid"));
  return {};
}

Answer startGame(const Request& request) {
  four_guests::play(request.room(), request.num("code"));
  return {};
}

Answer endGame(const Request& request) {
  // Code 0 stands for no game.
  four_guests::play(request.room(), 0);
  return {};
}

constexpr Operation Operations[] = {
    {"v3/wolf/bigShow/alterBigShow", enlarge, Operation::Managers},
    {"v3/wolf/plugin/end", endGame, Operation::Managers},
    {"v3/wolf/plugin/start", startGame, Operation::Managers},
};

}  // namespace

std::span<const Operation> operations() { return Operations; }

}  // namespace kx::service::four_guests
