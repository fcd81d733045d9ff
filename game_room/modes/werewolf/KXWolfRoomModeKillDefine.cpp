/*
 * Holds the fixed tables of roles and game variants and turns the server's numbers into the enums
 * that belong to them. `roleType` is the gate: it lets through only numbers that have a row, and
 * `killRole` and `roleAim` index without a check of their own. A new role needs its enum value and
 * a row at the same place in both `roles` and `aims`.
 */
#include "game_room/modes/werewolf/KXWolfRoomModeKillDefine.h"

#include <algorithm>
#include <iterator>

#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/RoomInfo.h"

namespace kx::room {
namespace {

// By their numbers: the chat's colour and the board's, what the role does to a seat, and the id that counts it.
constexpr KillRole roles[] = {
    {.color = {122, 132, 190}},
    {"狼人", "杀死村民或神民", "#ff392c99", {255, 69, 111}, "击杀", "newlangrensha002"},
    {"村民", "", "#1bf08199", {57, 205, 158}},
    {"预言家", "查验狼人，找出狼人", "#e98f0499", {215, 114, 0}, "查验", "newlangrensha003"},
    {"猎人", "找出狼人，处决狼人", "#04eeff99", {64, 171, 255}, "开枪", "newlangrensha006"},
    {"女巫", "毒杀狼人，拯救好人", "#AD24F299", {181, 68, 249}},
    {"守卫", "找出狼人并保护好人", "#B628FC99", {181, 68, 249}, "守护", "newlangrensha005"},
    {"白痴", "", "", {57, 205, 158}},
    {"熊", "带领好人，投出狼人", "#9D505099", {212, 80, 52}},
    {"情圣", "找出狼人，拯救好人", "#fa498b99", {255, 87, 197}, "拯救", "newlangrensha004"},
};
constexpr std::string_view aims[] = {
    "",
    "目标 - 狼人阵营，杀死所有\"村民\"或\"神民\",\n获取胜利!",
    "目标 - 好人阵营，找出所有狼人，投票处决\n狼人，获取胜利!",
    "目标 - 好人阵营，查验所有的狼人，并带领\n好人找出狼人获取胜利!",
    "目标 - 好人阵营，找出狼人，处决或枪杀狼\n人，获取胜利!",
    "目标 - 好人阵营，夜晚毒杀狼人，拯救好人\n，并在白天与好人处决狼人，获取胜利!",
    "目标 - 好人阵营，保护好人，尝试找出所有\n狼人，并投票处决狼人，获取胜利!",
    "",
    "目标 - 好人阵营，带领好人投出\n狼人，获取胜利!",
    "目标 - 好人阵营，找出狼人，拯救好人获得\n胜利。",
};
// Catches a row added to one table only; it can't tell whether the order still matches RoleType.
static_assert(std::size(roles) == std::size(aims));

constexpr KillVariant variants[] = {
    {GameType::Kill6, 6, 0, "狼人[2] · 预言家 · 猎人 · 村民[2]", 4, KillVariant::WithMicrophone},
    {GameType::Kill6Advanced, 6, 0, "狼人[2] · 预言家 · 守卫 · 村民[2]", 4, KillVariant::Single},
    {GameType::Kill10, 10, 20, "狼人[3] · 预言家 · 猎人 · 村民[4] · 女巫", 5, KillVariant::Single},
    {GameType::Kill12, 12, 10, "狼人[4]·预言家·猎人·女巫·守卫·村民[4]", 6, KillVariant::WithCampaign},
};

}  // namespace

// Unchecked: a number without a name becomes a GameStep all the same, so a switch over steps needs
// its default.
GameStep gameStep(const Value& number) { return static_cast<GameStep>(asInt(number)); }

RoleType roleType(const Value& number) {
  const int role = asInt(number);
  // With ten rows, 9 gives loveSaint, while 10 and -1 give None.
  return role > 0 && role < int(std::size(roles)) ? static_cast<RoleType>(role) : RoleType::None;
}

const KillRole& killRole(RoleType role) { return roles[std::size_t(role)]; }
std::string_view roleAim(RoleType role) { return aims[std::size_t(role)]; }

const KillVariant& killVariant(GameType type) {
  // An unknown type gets the first row, the game for six, so the reference is valid whatever comes
  // in.
  const auto found = std::ranges::find(variants, type, &KillVariant::type);
  return found == std::end(variants) ? variants[0] : *found;
}

}  // namespace kx::room
