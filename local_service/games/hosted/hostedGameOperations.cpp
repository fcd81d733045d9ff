/*
 * Answers requests about the small game in the asker's room by calling that room's HostedGame and
 * wrapping what it says. The table at the end ties each path to a handler, and many handlers are
 * wrapped by a finder that looks up the room and its game first. Nothing is kept here: rounds and
 * players live in HostedGame, while follows and billiards results are reached through the
 * request's rooms. The makers' requests move the same game object as the person's own.
 */
#include "local_service/games/hosted/HostedGame.h"
#include "local_service/room/Room.h"
#include "local_service/town/Billiards.h"
#include "local_service/town/Friends.h"
#include "local_service/town/Operation.h"
#include "local_service/town/Rooms.h"
#include "platform/values/Text.h"

// Games that others host: what the room asks about them, what their own service is asked, and what their makers'
// servers do. All of it is about the game in the person's room, by whatever number the request names that.
namespace kx::service {
namespace {

// Goes out as the code of a refusal whose text is the bare number from barredFor, not a sentence.
enum Refusal : int { HasEscaped = 2002 };

// The handler is a template argument, so each use is a plain function that fits into the constant
// table below. No room, no game and a game of another kind all end in the same 404, because
// dynamic_cast gives null for null and for a wrong type alike. Handlers may therefore count on a
// room and a game.
template <Answer (*run)(HostedGame& game, const Request& request)>
Answer in(const Request& request) {
  Room* room = request.rooms.visitedBy(request.me());
  auto* game = room ? dynamic_cast<HostedGame*>(room->game.get()) : nullptr;
  return game ? run(*game, request) : refused(404, "房间没有在玩小游戏");
}

// ---- The person

Answer mayJoin(HostedGame& game, const Request&) {
  return game.barredFor() ? refused(HasEscaped, std::to_string(game.barredFor())) : Answer{};
}

Answer join(HostedGame& game, const Request& request) {
  // Somebody who may join gets an Answer whose code is zero, so a nonzero code is passed on before
  // the game is touched.
  if (Answer refusal = mayJoin(game, request); refusal.code) return refusal;
  return game.join() ? Answer{} : refused(411, "游戏位已满");
}

// Whoever is invited may be in it already.
Answer acceptInvitation(HostedGame& game, const Request& request) {
  // Being in already is asked first and gives 409, before a bar or a full game can give its own
  // code.
  return game.hasJoined() ? refused(409, "您已在游戏中!") : join(game, request);
}

Answer leave(HostedGame& game, const Request&) { return game.leave(), Answer{}; }
// Whoever has gone on to another room is in no game any more.
Answer leaveIfIn(const Request& request) { return in<leave>(request), Answer{}; }
Answer start(HostedGame& game, const Request&) { return game.start() ? Answer{} : refused(409, "游戏已经开始了"); }
Answer getReady(HostedGame& game, const Request&) { return game.getReady(true), Answer{}; }
Answer cancelReady(HostedGame& game, const Request&) { return game.getReady(false), Answer{}; }
Answer setReady(HostedGame& game, const Request& request) {
  return game.getReady(request.num("readyStatus") == 1), Answer{};
}

Answer showCode(HostedGame& game, const Request& request) {
  return {Value::map({{"code", "code-" + request.me()},
                      {"uid", game.makersId(request.me())},
                      {"appId", "mini-games"},
                      {"appKey", "mini-games-key"}})};
}

Answer showUser(HostedGame& game, const Request& request) {
  return {Value::map({{"kanuid", game.userOf(request.fields["uid"])}})};
}

// Whom he has played with and does not follow yet, when he goes. Whoever still plays is asked something else first:
// whether he means to run away.
Answer offerToFollow(const Request& request) {
  // Goes out empty when there is no hosted game or it is still being played. That is why this
  // handler looks for the game itself: through the finder a missing game would be a 404.
  Record players = Value::list();
  Room* room = request.rooms.visitedBy(request.me());
  const auto* game = room ? dynamic_cast<HostedGame*>(room->game.get()) : nullptr;
  if (!game || game->isPlaying()) return {Value::map({{"followList", players}})};
  for (const Value& person : room->people().items()) {
    const std::string id = person["kanuid"].text();
    if (!game->hasPlayedWith(id) || request.rooms.friends().isFollowed(id)) continue;
    // The copy keeps these changes out of the room's own record of the person. Whatever is not "M"
    // becomes female.
    players.add(person.copy().set("sex", person["sex"].text() == "M" ? "male" : "female").set("state", 0));
  }
  return {Value::map({{"followList", players}})};
}

Answer followSeveral(const Request& request) {
  for (const std::string& id : split(request.text("remoteIds"), ",")) request.rooms.friends().follow(id);
  return {};
}

// ---- The room's game

Answer showGame(HostedGame& game, const Request& request) {
  // Merged into a copy of the chosen game, or into an empty map when none is chosen, so that the
  // asker's login stays out of the game's own record. The key is sent under both spellings, appKey
  // and appkey.
  const Value login = showCode(game, request).data;
  return {
      (game.game() ? game.game() : Value::map()).copy().merge(login).set("appkey", login["appKey"]).set("bizType", 3)};
}

Answer showList(HostedGame& game, const Request&) { return {Value::map({{"list", game.list()}})}; }

Answer choose(HostedGame& game, const Request& request) {
  // The room needs no null check here, since the finder has reached the game through it for the
  // same person.
  if (!request.rooms.visitedBy(request.me())->managedBy(request.me())) return refused(403, "没有权限");
  return game.choose(request.text("gameId")) ? Answer{} : refused(409, "当前就是该游戏");
}

Answer endRound(HostedGame& game, const Request&) { return game.finishRound(), Answer{}; }
Answer allow(HostedGame&, const Request&) { return {}; }

// Where a game that is a web page lies.
Answer showPage(HostedGame& game, const Request& request) {
  // The address and bid follow the gameId of the request, while inGame tells of the game in the
  // room, whichever that is.
  const std::string id = request.text("gameId");
  return {Value::map({{"url", "https://games.starnight.example/v-/1.x/index.html?_bid=" + id},
                      {"bid", id},
                      {"inGame", int(game.isRunning())},
                      {"webVersion", 1},
                      {"qpLowVersion", 0}})};
}

// ---- Billiards

template <Billiards::Period period>
Answer showRanks(const Request& request) {
  // Follow marks depend on the person, so they go into a copy and not into the ranks themselves.
  Record ranks = request.rooms.billiards().ranks(period, request.num("index"), request.num("num")).copy();
  for (Record& row : ranks.part("list").parts()) {
    if (request.rooms.friends().isFollowed(row["kanuid"].text())) row.set("follow", 1);
  }
  return {ranks};
}

Answer showRecords(const Request& request) {
  return {request.rooms.billiards().records(request.num("index"), request.num("num"))};
}

// ---- The makers' servers, as their games ask them

Answer showTable(HostedGame& game, const Request&) { return {game.table()}; }

Answer move(HostedGame& game, const Request& request) {
  const std::string what = request.text("what");
  const bool on = request.num("on") == 1;
  // Both branches need one type, so the results of join and start are cast to void. A failure
  // shows only in the table that goes back, and an unknown word changes nothing.
  if (what == "in") on ? void(game.join()) : game.leave();
  if (what == "ready") game.getReady(on);
  if (what == "playing") on ? void(game.start()) : game.finishRound();
  return {game.table()};
}

// Paths can mislead: miniGame/startGame chooses the room's game, while common/start begins the
// round. leaveGame answers success even without a game, whereas common/exit gives 404.
constexpr Operation Operations[] = {
    {"v3/wolf/game/taiqiu/dayRank", showRanks<Billiards::Period::Day>, Operation::Anywhere},
    {"v3/wolf/game/taiqiu/user/record", showRecords, Operation::Anywhere},
    {"v3/wolf/game/taiqiu/weekRank", showRanks<Billiards::Period::Week>, Operation::Anywhere},
    {"v3/wolf/miniGame/endGame", in<endRound>, Operation::Anywhere},
    {"v3/wolf/miniGame/gameList", in<showList>, Operation::Anywhere},
    {"v3/wolf/miniGame/getCode", in<showCode>, Operation::Anywhere},
    {"v3/wolf/miniGame/getKanuidByUid", in<showUser>, Operation::Anywhere},
    {"v3/wolf/miniGame/followList", offerToFollow, Operation::Anywhere},
    {"v3/wolf/miniGame/followUser", followSeveral, Operation::Anywhere},
    {"v3/wolf/miniGame/joinGameCheck", in<mayJoin>, Operation::Anywhere},
    {"v3/wolf/miniGame/joinGameSuccess", in<join>, Operation::Anywhere},
    {"v3/wolf/miniGame/leaveGame", leaveIfIn, Operation::Anywhere},
    {"v3/wolf/miniGame/setReadyStatus", in<setReady>, Operation::Anywhere},
    {"v3/wolf/miniGame/startGame", in<choose>, Operation::Anywhere},
    {"v3/wolf/miniGame/startGameCheck", in<allow>, Operation::Anywhere},
    {"v3/wolf/miniGame/sudRoomInfo", in<showGame>, Operation::Anywhere},
    {"v3/wolf/miniGame/sudRoomInfoV2", in<showGame>, Operation::Anywhere},
    {"vas/game/common/cancelReady", in<cancelReady>, Operation::Anywhere},
    {"vas/game/common/change", in<choose>, Operation::Anywhere},
    {"vas/game/common/configInfo", in<showPage>, Operation::Anywhere},
    {"vas/game/common/exit", in<leave>, Operation::Anywhere},
    {"vas/game/common/join", in<acceptInvitation>, Operation::Anywhere},
    {"vas/game/common/ready", in<getReady>, Operation::Anywhere},
    {"vas/game/common/start", in<start>, Operation::Anywhere},
    {"vas/game/makers/move", in<move>, Operation::Anywhere},
    {"vas/game/makers/table", in<showTable>, Operation::Anywhere},
    {"vas/miniGame/getCode", in<showCode>, Operation::Anywhere},
};

}  // namespace

std::span<const Operation> hostedGameOperations() { return Operations; }

}  // namespace kx::service
