/*
 * Checks the table of games through the functions that read it: lookup by server id, agreement
 * between what is offered and what can be run, and the rules for pushes. The cases are tied to the
 * real rows, so a change to a game's push ranges has to be matched here.
 */
#include "game_room/core/defs/GameMode.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace kx::room {
namespace {

using enum GameType;

TEST(GameModes, areFoundByTheirIds) {
  for (const int id : {1, 2, 3, 11, 12, 13, 14, 15, 16, 17, 18, 19, 101, 102, 103, 104, 105, 106, 107}) {
    EXPECT_TRUE(checkEffectGameMode(gameType(std::to_string(id)))) << id;
  }
  // Besides gaps such as 4 and 100 there is 4294967297, which is 2 to the power of 32 plus 1: cut
  // to 32 bits it would pass for game 1.
  for (const Value& id :
       {Value(), Value(0), Value(4), Value(-1), Value(99), Value(100), Value(999), Value(4294967297)}) {
    const GameMode& mode = gameMode(gameType(id));
    EXPECT_FALSE(checkEffectGameMode(gameType(id))) << id.show();
    EXPECT_EQ(mode.name, "未知玩法") << id.show();
    EXPECT_EQ(mode.roomFlag + mode.giftAppId, 0) << id.show();
  }
}

TEST(GameModes, inThePickersCanBePlayed) {
  for (const GameMode& game : games()) {
    // Having a name for the pickers and having a `make` must go together, or a picker would offer
    // a game that can't start.
    EXPECT_EQ(game.isOffered(), game.make != nullptr) << game.name;
    EXPECT_FALSE(game.isOffered() && game.is(GameMode::Retired)) << game.name;
    // Lookup stops at the first match, so a second row of the same type would never be found.
    EXPECT_EQ(std::ranges::count(games(), game.type, &GameMode::type), 1) << game.name;
  }
  EXPECT_EQ(getRoomGameName(Billiard), "台球");
  EXPECT_EQ(getRoomGameName(LRMM), "");
}

TEST(GameModes, takeTheirPushesAndEndTheirGames) {
  struct Case {
    GameType type;
    int id;
    const char* stage;
    bool takes, ends;
  };
  // LCNM's push 1001 ends the game only in stage 0. LRMMV2's 10005 may end the game though `has`
  // refuses it, and id 0 on XL must not match the unused slots.
  const Case cases[] = {{FLWR, 801, "", true, false},      {FLWR, 807, "", true, true},
                        {FLWR, 901, "", false, false},     {LCNM, 1001, "0", true, true},
                        {LCNM, 1001, "1", true, false},    {LCNM, 1001, "", true, false},
                        {LRMMV2, 10005, "", false, true},  {LJZN, 1399, "", true, true},
                        {Kill10, 10000, "", true, true},   {Kill10, 12000, "", true, false},
                        {Spy, 1700, "", true, false},      {Spy, 11001, "", true, false},
                        {Billiard, 3000, "", true, false}, {Billiard, 3001, "", false, false},
                        {SudGame, 11102, "", true, false}, {FourMediaAudio, 801, "", false, false},
                        {XL, 0, "", false, false},         {GameType::None, 801, "", false, false}};
  for (const auto& [type, id, stage, takes, ends] : cases) {
    // An empty stage in a case means that the push has no such field at all, which is not the same
    // as stage "0".
    const Value push = *stage ? Value::map({{"stage", stage}}) : Value::map();
    EXPECT_EQ(gameMode(type).pushes.has(MessageID{id}), takes) << idOf(type) << ": " << id;
    EXPECT_EQ(gameMode(type).pushes.mayEndGame(MessageID{id}, push), ends)
        << idOf(type) << ": " << id << " in stage " << stage;
  }
}

}  // namespace
}  // namespace kx::room
