#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game_room/core/defs/GameMode.h"

namespace kx::room {

// The buttons that the bottom dock can have.
enum class menuBottomItem : std::uint8_t {
  Item_InPut = 1,
  Item_Rose = 3,  // sends the room's resident gift
  Item_Gift,
  Item_AudioVideo,
  Item_More,
  Item_InteractionEmoji = 8,
  Item_Sud_Game = 10,  // chooses among the outside games
  Item_Room_Level,     // the hand game, which can be opened when its countdown has ended
  Item_SSXLVideo_Prop,
};

inline constexpr double DockGap = 8, DockMargin = 10;  // between its buttons, and beside them

struct DockItem {
  menuBottomItem menuType{};
  std::string menuIcon;
  double menuIconWidth = 24;
  bool redPoint = false;
  std::string num;       // on a badge; empty: none
  std::string menuText;  // in the input bar, or on a button's lower edge
  bool faded = false;    // the text
  std::string gift;      // that a tap sends, and to whom
  friend bool operator==(const DockItem&, const DockItem&) = default;
};

// What decides on the dock's buttons.
struct DockFacts {
  GameType mode = GameType::None;
  bool runsRoom = false;  // the own user is its owner or a manager
  bool hasProps = false;
  bool hasNews = false;  // in the "more" panel
  bool canSpeak = true;
  std::string gift;  // the resident one: its id, whether the user owns it, and the host who gets it
  std::string giftIcon;
  int giftCount = 0;
  std::optional<std::string> emojiIcon, micIcon;  // those who sit have these buttons
  std::string handleGoto, handleDesc;
  int secondsLeft = 0;  // until the hand game can be opened
};

constexpr bool offersHandleGame(GameType mode) {
  return mode != GameType::SSXL_Video && mode != GameType::Billiard && mode != GameType::SudGame;
}

// From left to right. A button that stays keeps its place among the others.
std::vector<DockItem> dockItems(const DockFacts& facts);

}  // namespace kx::room
