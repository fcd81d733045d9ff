/*
 * Sets up a room with a user, an owner and a running game that answers from a plain table of
 * seats. Code under test asks SeatedMode who sits where and tells it of coins and gifts, which it
 * writes down as lines of text. A test reads them with take(), which also empties the log, so each
 * call returns what has happened since the last.
 */
#pragma once
#include <map>
#include <string>
#include <vector>

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/values/Json.h"
#include "platform/views/SvgaMovies.h"

namespace kx::room {

// For tests: a game in which people sit at given places. It writes down what gifts do to them.
struct SeatedMode final : RunningMode {
  using Id = const UserId&;

  std::vector<SeatedUser> getGameInMicUserData() const override {
    std::vector<SeatedUser> users;
    for (const auto& [id, place] : seats) users.push_back({{.kanuid = id, .name = "N" + id, .avatar = "p" + id}});
    return users;
  }
  SeatPoint getGameUserPosition(Id id, int) override {
    // Whoever has no seat gets a default SeatPoint, so tests can also cover people who are not
    // seated.
    const auto seat = seats.find(id);
    return seat == seats.end() ? SeatPoint{} : SeatPoint{1, seat->second, 60};
  }
  std::vector<GiftTarget> getAllPositionGiftInfo() override {
    std::vector<GiftTarget> all;
    for (const auto& [id, place] : seats) all.push_back({id, place, 2});
    return all;
  }
  void playSeatCoinEffect(Id id, int level) override { log.push_back("coins " + id + " " + std::to_string(level)); }
  void dealGiftEffectMessage(Id from, Id to) override { log.push_back("gift " + from + " " + to); }

  // A test may change the seats. The map sorts ids as text, so "10" would be listed before "3".
  // Neither the user "7" nor the owner "9" sits here at first.
  std::map<std::string, Point> seats{{"3", {60, 200}}, {"4", {160, 200}}, {"5", {260, 200}}};
  std::vector<std::string> log;
};

// A room of user "7" in which a game runs.
class GiftFixture : public StoreFixture {
 protected:
  GiftFixture() {
    room.layers().initContainer();
    room.running.mode = &mode;
    store.setRoomInfo(
        parseJson(R"({"roomid": "100", "model_type": 15, "owner": "9", "owner_info": {"kanuid": "9", "name": "O"},
                                    "user_info": {"kanuid": "7", "name": "S"}, "online_num": 12})"));
  }
  // The mode is a member and is destroyed before the room of the base class, so the room must let
  // go of its pointer first.
  ~GiftFixture() override { room.running = {}; }

  HostView& layer(LAYER which) const { return room.layers().getLayerView(which); }
  std::vector<std::string> take() { return std::exchange(mode.log, {}); }

  SeatedMode mode;
};

}  // namespace kx::room
