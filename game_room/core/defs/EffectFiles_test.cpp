/*
 * Checks both ends of the sound and level tables: the last valid number finds the last file, and
 * numbers just outside find nothing.
 */
#include "game_room/core/defs/EffectFiles.h"

#include <gtest/gtest.h>

namespace kx::room {
namespace {

TEST(EffectFiles, areEmptyWhereThereIsNoEffect) {
  for (const int sound : {0, 7, -1}) EXPECT_TRUE(roomSoundEffect(sound).empty()) << sound;
  EXPECT_TRUE(roomSoundEffect(6).ends_with("zhangsheng.mp3"));
  // These lie directly below and above the six levels, 101 to 106.
  for (const int level : {100, 107}) EXPECT_TRUE(nobleLevelUpFilm(level).empty()) << level;
  EXPECT_TRUE(nobleLevelUpFilm(106).ends_with("hunagdi.mp4"));
}

}  // namespace
}  // namespace kx::room
