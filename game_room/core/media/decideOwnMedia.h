#pragma once
#include <cstdint>

#include "game_room/core/RoomActions.h"
#include "game_room/core/RunningMode.h"

namespace kx::room {

struct OwnMediaFacts {
  bool isHost = false, isGuest = false;
  int hostMic = 0, guestMic = 0;  // 1: open
  SeatStatus seat;                // in the game
  bool autoMic = true;            // false: the game opens microphones itself
  bool isTalking = false;         // by a button of the game
  bool videoGame = false;
  MicRefresh change;
};

// Keep: as the engine has it, which is then applied anew.
enum class Capture : std::uint8_t { Untouched, Muted, Open, Keep };

struct OwnMedia {
  bool speaks = false;
  Capture audio = Capture::Muted, video = Capture::Muted;
  bool gameDeals = false;  // the game has a word too, after the microphone
  bool operator==(const OwnMedia&) const = default;
};

// What the own user may send, by where he sits.
OwnMedia decideOwnMedia(const OwnMediaFacts& facts);

}  // namespace kx::room
