/*
 * Checks decideOwnMedia against a table of situations, from a mere listener through players and
 * games with their own microphones to host and guest. A row gives the facts that differ from the
 * defaults and the whole expected answer, so an unwanted change in any field shows.
 */
#include "game_room/core/media/decideOwnMedia.h"

#include <gtest/gtest.h>

namespace kx::room {
namespace {

using enum Capture;
// isFull keeps its default, which has to be true here: otherwise the end of a video game would not
// set gameDeals.
constexpr MicRefresh GameEnd{.isGameFinish = true};
// Not full, so what is not named as changed has to come out Untouched.
constexpr MicRefresh OnlyMic{.isFull = false, .mic = true, .video = false};
constexpr MicRefresh OnlyVideo{.isFull = false, .mic = false, .video = true};

TEST(decideOwnMedia, goesBySeatAndByWhatHasChanged) {
  struct Case {
    const char* name;
    OwnMediaFacts facts;
    OwnMedia own;
  };
  // A seat lists place, microphone and camera. For {1, 1, 0} at the end of a video game the open
  // microphone gives Keep, the closed camera Muted, and gameDeals is true; in another game the
  // same seat gives Open. {1, 3, 2} is muted twice, as neither flag is 1.
  const Case cases[] = {
      {"somebody who listens", {.hostMic = 1, .guestMic = 1}, {false, Muted, Muted}},
      {"... also after a game", {.videoGame = true, .change = GameEnd}, {false, Muted, Muted}},
      {"a game that opens microphones itself", {.seat = {1, 1, 1}, .autoMic = false}, {true, Muted, Muted}},
      {"... whatever was pushed", {.seat = {1, 1, 1}, .autoMic = false, .change = OnlyMic}, {true, Muted, Muted}},
      {"... while somebody speaks there",
       {.seat = {1, 1, 0}, .autoMic = false, .isTalking = true},
       {true, Untouched, Muted}},
      {"... and loses his seat", {.autoMic = false, .isTalking = true}, {false, Muted, Muted}},
      {"a player with both open", {.seat = {1, 1, 1}}, {true, Open, Keep}},
      {"a player with both closed", {.seat = {1, 0, 0}}, {true, Muted, Muted}},
      {"microphones that somebody else closed", {.seat = {1, 3, 2}}, {true, Muted, Muted}},
      {"a pushed microphone", {.seat = {1, 1, 0}, .change = OnlyMic}, {true, Keep, Untouched}},
      {"a pushed closed microphone", {.seat = {1, 0, 1}, .change = OnlyMic}, {true, Muted, Untouched}},
      {"a pushed camera", {.seat = {1, 0, 1}, .change = OnlyVideo}, {true, Untouched, Keep}},
      {"the end of a video game", {.seat = {1, 1, 0}, .videoGame = true, .change = GameEnd}, {true, Keep, Muted, true}},
      {"the end of another game", {.seat = {1, 1, 0}, .change = GameEnd}, {true, Open, Muted}},
      {"the host", {.isHost = true, .hostMic = 1}, {true, Open, Muted}},
      {"a silent host who plays too", {.isHost = true, .guestMic = 1, .seat = {1, 1, 1}}, {true, Muted, Keep}},
      {"the guest", {.isGuest = true, .hostMic = 1}, {true, Muted, Muted}},
      {"a guest in a game with microphones of its own",
       {.isGuest = true, .guestMic = 1, .seat = {1, 0, 1}, .autoMic = false},
       {true, Open, Muted}},
  };
  // The name is printed on failure, as the comparison itself yields just true or false.
  for (const Case& each : cases) EXPECT_TRUE(decideOwnMedia(each.facts) == each.own) << each.name;
}

}  // namespace
}  // namespace kx::room
