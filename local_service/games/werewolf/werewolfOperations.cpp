/*
 * Turns requests into calls on the werewolf game of the request's room, and hands out the table
 * that binds paths to these handlers. Each handler looks the game up for itself; where there is
 * none, stageData answers with an empty map and the others refuse. The two that can cost coins
 * keep one order: price, balance, the game's consent, payment. So a refusal at any step costs
 * nothing.
 */
#include "local_service/games/werewolf/WerewolfGame.h"
#include "local_service/room/Room.h"
#include "local_service/town/Operation.h"

// The werewolf game's requests. Choices in the game come over the message socket.
namespace kx::service {
namespace {

constexpr int NoCoins = 501;

// Null both for a room without a game and for a game of another kind, so callers test it before
// they use it.
WerewolfGame* gameOf(const Request& request) { return dynamic_cast<WerewolfGame*>(request.room().game.get()); }

Answer start(const Request& request) {
  return gameOf(request) && gameOf(request)->start() ? Answer{} : refused(409, "玩家还没有准备好");
}

Answer takeRole(const Request& request) {
  constexpr int ByCoins = 3;
  // Any type but 3 makes the price 0, and pay is then called with 0.
  const int price = request.num("type") == ByCoins ? WerewolfRoles::Price : 0;
  if (coinsOf(request) < price) return refused(NoCoins, "缇缇币不足");
  if (!gameOf(request) || !gameOf(request)->takeRole(request.num("role"))) return refused(409, "这个身份已经被抢走了");
  pay(request, price);
  return {Value::map({{"balance", coinsOf(request)}})};
}

Answer prolong(const Request& request) {
  constexpr int ByCard = 1;
  const bool hasCard = request.num("type") == ByCard;
  const int price = hasCard ? 0 : WerewolfGame::DelayPrice;
  if (coinsOf(request) < price) return refused(NoCoins, "缇缇币不足");
  if (!gameOf(request) || !gameOf(request)->prolong(hasCard)) return refused(409, "现在不能使用延时卡");
  pay(request, price);
  return {Value::map({{"balance", coinsOf(request)}})};
}

Answer muteOthers(const Request& request) {
  if (!gameOf(request)) return refused(404, "游戏未开始");
  // Status 1 passes false, every other number passes true.
  gameOf(request)->muteOthers(request.num("status") != 1);
  return {};
}

Answer stageData(const Request& request) { return {gameOf(request) ? gameOf(request)->stageData() : Value::map()}; }

constexpr Operation Operations[] = {
    {"v2/wolf/game/delayedCard", prolong},      {"v2/wolf/game/identityCard", takeRole},
    {"v2/wolf/game/stageData", stageData},      {"v2/wolf/game/start", start},
    {"v2/wolf/mic/wolfAllControl", muteOthers},
};

}  // namespace

std::span<const Operation> werewolfOperations() { return Operations; }

}  // namespace kx::service
