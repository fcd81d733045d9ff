/*
 * Holds the modes that a user can pick, with their texts and icons, and finds a mode's display
 * name. The name comes from the row itself for mini games and from the mode's entry in GameMode.h
 * for the others.
 */
#include "game_room/core/defs/GamePicker.h"

#include <algorithm>
#include <iterator>

#include "game_room/core/defs/GameMode.h"

namespace kx::room {
namespace {

using enum GameType;

// The pickers show the rows in this order. Only the first werewolf row sets a tag; the others keep
// the empty default.
constexpr PickedGame games[] = {
    {XL, "闲聊", "八个座位，随便聊聊", "game_chat"},
    {FLWR, "vavu", "六位嘉宾为一位心动的人亮灯", "game_dating"},
    {SSXL, "dovi", "互动、选择、告白，一步步走近", "game_marry"},
    {SSXL_Video, "vize", "看得见的心动，两队比一比", "game_marry_video"},
    {LCNM, "vozi", "三对搭档，看谁最有默契", "game_couple"},
    {LRMMV2, "猎人买卖", "出价最高的人得到一段关系", "game_auction"},
    {FourMediaAudio, "四人交友", "四个座位，慢慢认识", "game_four"},
    {FourMediaVideo, "视频交友", "四个镜头，面对面聊", "game_four_video"},
    {Kill6, "6人局", "规则最少，第一次玩从这里开始", "game_werewolf", "新手"},
    {Kill6Advanced, "6人进阶", "六个人，更多身份", "game_werewolf"},
    {Kill10, "10人局", "十个人，热闹一整夜", "game_werewolf"},
    {Kill12, "12人局", "十二个人，标准规则", "game_werewolf"},
    {Spy, "谁是卧底", "描述你的词，找出不一样的人", "game_spy"},
    {Billiard, "台球", "一杆一杆，边打边聊", "game_billiards"},
    {SudGame, "小游戏", "挑一个，大家一起玩", "game_mini"},
};

}  // namespace

std::span<const PickedGame> settingGameList() { return games; }

// A type without a row gives an empty name: LRMM, for example, is not in the table.
std::string_view getRoomGameName(GameType type) {
  const auto found = std::ranges::find(games, type, &PickedGame::type);
  return found == std::end(games) ? std::string_view() : found->gameName();
}

}  // namespace kx::room
