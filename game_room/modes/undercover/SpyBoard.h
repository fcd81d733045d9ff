#pragma once
#include <optional>
#include <string>

#include "game_room/modes/StageMachine.h"
#include "game_room/modes/undercover/KXSpyControlView.h"
#include "game_room/modes/undercover/KXWolfRoomModeSpyDataPool.h"

namespace kx::room {

// What the middle of the table shows the own user at a stage, beside the seats. What is absent stays as it was.
struct SpyBoard {
  struct Roles {
    int civilians = 0, undercover = 0;
    friend bool operator==(const Roles&, const Roles&) = default;
  };
  std::optional<std::string> title, text;
  std::optional<Roles> roles;
  std::optional<std::string> word;  // empty: he has none
  std::optional<int> seconds;       // what the stage has left; absent: it has no end of its own
  // The button, beside the one to talk with. Absent: both are hidden.
  std::optional<KXSpyControlButtonStyle> button;
};

SpyBoard boardOf(const StageChange& change, const KXWolfRoomModeSpyDataPool& game);

// The own user's word; nothing when he doesn't play.
std::optional<std::string> ownWord(const Value& info, const std::string& self);

// Who has won; empty when nobody has.
std::string winnerText(const Value& result);

bool isTurnSelfSpeak(const Value& info, const KXWolfRoomModeSpyDataPool& game);

}  // namespace kx::room
