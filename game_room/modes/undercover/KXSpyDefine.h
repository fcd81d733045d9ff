#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "platform/values/Value.h"

namespace kx::room {

// Where a game stands, as the server numbers it.
enum class SpyStage : std::uint8_t {
  Ready,
  Start,  // everybody gets his word
  Speak,
  Voting,
  PKSpeak,  // of players with as many votes
  PKVote,
  VotingResult,
  GuessWord,  // an undercover player who was found out may still win
  GameResult
};

// What the room does at the stage that the data name: a PK goes as any other speech and vote. Nothing for a stage that
// nobody knows.
std::optional<SpyStage> enteredStage(const Value& data);

std::string roundTitle(int round);

enum SpyRole : std::uint8_t { Civilian = 1, Undercover = 2 };
enum SpyWinner : std::uint8_t { CiviliansWon = 1, UndercoverWon = 2 };  // any other: a draw

// The word of the player whom this entry of "seatInfos" or a result describes.
std::string wordOf(const Value& words, int role);

}  // namespace kx::room
