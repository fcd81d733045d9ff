#include <string>

#include "bench/Phone.h"
#include "bench/race.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/messages/KXWolfComponentIM.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "platform/services/HostLogger.h"
#include "platform/values/Json.h"

namespace kx::bench {
namespace {

struct Game : room::RunningMode {
  void receivePushEventIMData(int, const Value& push) override { likes += int(push["likes"].num()); }
  int likes = 0;
};

// Eight people, as chat seats get them.
std::string pushText() {
  Record seats = Value::list();
  for (int i = 1; i <= 8; ++i) {
    seats.add(Value::map(
        {{"position", i}, {"kanuid", 10'000'000 + i}, {"name", "星河入梦"}, {"likes", 520 * i}, {"mic_status", 1}}));
  }
  return toJson(Value::map({{"_", "event"}, {"busi", "WOLF"}, {"eventid", 1201}, {"likes", 1}, {"info", seats}}));
}

// Goal: under 10 microseconds from the packet to the running game. The rival is the reading of its JSON. The app's log
// of messages, which gets each push as a text, is measured apart.
void pushReachesTheGame(benchmark::State& state) {
  Phone phone;
  const bool isLogged = state.range(0) != 0;
  if (!isLogged) phone.host.logger.im = nullptr;
  const room::RoomSettings settings;
  room::RoomContext room(phone.page, settings);
  room::KXWolfIMManager im(room);
  Game game;
  room.running.mode = &game;
  room.store().setGameMode(room::GameType::XL);

  const std::string text = pushText();
  const Value push = parseJson(text);
  state.SetLabel(std::to_string(text.size()) + " bytes" + (isLogged ? ", logged" : ""));
  race(
      state, [&] { im.receiveMessage(room::KX_IMClient_MessageType::PUSH_EVENT, 1201, push); },
      [&] { benchmark::DoNotOptimize(parseJson(text)); });
  benchmark::DoNotOptimize(game.likes);
}
BENCHMARK(pushReachesTheGame)->Arg(false)->Arg(true);

}  // namespace
}  // namespace kx::bench
