#include "local_service/games/undercover/UndercoverGame.h"
#include "local_service/room/Room.h"
#include "local_service/town/Operation.h"

// Getting ready, for all games at a table, and the undercover game's requests. Votes come over the message socket.
namespace kx::service {
namespace {

UndercoverGame* gameOf(const Request& request) { return dynamic_cast<UndercoverGame*>(request.room().game.get()); }

Answer setReady(const Request& request, bool ready) {
  SeatedGame* game = seatedGame(request.room());
  if (!game || !request.room().seats().find(request.me())) return refused(404, "您不在麦上");
  if (game->isRunning()) return refused(409, "游戏已经开始");
  game->setReady(request.me(), ready);
  return {};
}

Answer gameData(const Request& request) { return {gameOf(request) ? gameOf(request)->gameData() : Value::map()}; }

Answer start(const Request& request) {
  const bool leads = request.room().seats().find(request.me())["isTempHost"].num() == 1;
  if (!leads) return refused(403, "只有房主可以开始游戏");
  return gameOf(request) && gameOf(request)->start() ? Answer{} : refused(409, "玩家还没有准备好");
}

Answer skip(const Request& request) {
  return gameOf(request) && gameOf(request)->skip() ? Answer{} : refused(409, "还没有轮到您发言");
}

// A phone whose time runs out gives up by itself, just when it is over here too.
Answer guess(const Request& request) {
  const bool givesUp = request.num("giveUp") == 1;
  const bool isHeard = gameOf(request) && gameOf(request)->guess(request.text("word"), givesUp);
  return isHeard || givesUp ? Answer{} : refused(409, "猜词已经结束");
}

constexpr Operation Operations[] = {
    {"v2/wolf/game/cancel", [](const Request& request) { return setReady(request, false); }},
    {"v2/wolf/game/ready", [](const Request& request) { return setReady(request, true); }},
    {"v3/wolf/spy/guessingWord", guess},
    {"v3/wolf/spy/queryGameData", gameData},
    {"v3/wolf/spy/skipSpeak", skip},
    {"v3/wolf/spy/startSpyGame", start},
};

}  // namespace

std::span<const Operation> undercoverOperations() { return Operations; }

}  // namespace kx::service
