/*
 * Turns the facts about a room into the list of its dock buttons, from left to right. The result
 * depends on the argument alone, and the items compare by value, so two lists can be checked for a
 * change.
 */
#include "game_room/parts/dock/dockItems.h"

#include <cstdio>

#include "game_room/core/defs/GameMode.h"

namespace kx::room {
namespace {

// 125 seconds give "02:05"; minutes are not carried into hours, so 3600 give "60:00". From zero
// downwards the entrance's own words appear, or a fixed text if it has none.
std::string waitingText(const DockFacts& facts) {
  if (facts.secondsLeft <= 0) return facts.handleDesc.empty() ? "可领取" : facts.handleDesc;
  char text[32];
  std::snprintf(text, sizeof text, "%02d:%02d", facts.secondsLeft / 60, facts.secondsLeft % 60);
  return text;
}

}  // namespace

std::vector<DockItem> dockItems(const DockFacts& facts) {
  using enum menuBottomItem;
  const bool isSudGame = facts.mode == GameType::SudGame;
  std::vector<DockItem> items;
  // The item is built before `shown` is looked at, so its values must also hold for a hidden
  // button. That is why the optional icons below are read with value_or.
  const auto add = [&items](bool shown, DockItem item) {
    if (shown) items.push_back(std::move(item));
  };
  add(true, {.menuType = Item_InPut,
             .menuText = facts.canSpeak ? "    说点什么..." : "    暂不能输入文字哦~",
             .faded = !facts.canSpeak});
  add(facts.mode == GameType::SSXL_Video && facts.hasProps, {.menuType = Item_SSXLVideo_Prop, .menuIcon = "props"});
  add(!isSudGame, {.menuType = Item_Rose,
                   .menuIcon = facts.giftIcon,
                   .menuIconWidth = 28,
                   .num = facts.giftCount > 0 ? std::to_string(facts.giftCount) : "",
                   .gift = facts.gift});
  add(offersHandleGame(facts.mode) && !facts.handleGoto.empty(),
      {.menuType = Item_Room_Level, .menuIcon = "game", .menuText = waitingText(facts)});
  add(isSudGame && facts.runsRoom, {.menuType = Item_Sud_Game, .menuIcon = "game"});
  add(true, {.menuType = Item_Gift, .menuIcon = "gift"});
  add(facts.emojiIcon.has_value(), {.menuType = Item_InteractionEmoji, .menuIcon = facts.emojiIcon.value_or("")});
  add(facts.micIcon.has_value(), {.menuType = Item_AudioVideo, .menuIcon = facts.micIcon.value_or("")});
  add(true, {.menuType = Item_More, .menuIcon = "set", .redPoint = facts.hasNews});
  return items;
}

}  // namespace kx::room
