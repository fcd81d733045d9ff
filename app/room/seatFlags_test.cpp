#include <gtest/gtest.h>

#include "game_room/core/defs/GameMode.h"
#include "local_service/core/readData.h"

namespace kx {
namespace {

// A phone asks for a seat by the flag of the running game, and the service knows its seats by theirs.
TEST(SeatFlags, areTheSameOnBothSides) {
  Record rules = service::readData("local_service/data/games.json").copy();
  for (const Value& file : service::readFolder("local_service/data/rooms")) {
    if (file["game"]) rules.set(file["info"]["model_type"].text(), file["game"]);
  }
  int known = 0;
  for (const room::GameMode& game : room::games()) {
    const Value seats = rules[std::to_string(idOf(game.type))]["seats"];
    if (!seats || !game.isOffered()) continue;
    ++known;
    EXPECT_EQ(seats["flag"].whole(), game.roomFlag)
        << "of " << game.newGameName << ": \"flag\" in the service's data, `roomFlag` in modes/games.cpp";
  }
  EXPECT_GT(known, 10);
}

}  // namespace
}  // namespace kx
