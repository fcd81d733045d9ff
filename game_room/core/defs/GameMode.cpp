#include "game_room/core/defs/GameMode.h"

#include <algorithm>
#include <functional>
#include <iterator>

#include "game_room/core/defs/GiftListAppID.h"

namespace kx::room {
namespace {

using enum GameType;
using enum GameMode::Trait;
using Gift = GiftListAppID;
using Rank = KXModeRankType;
using Joins = RelationMode;

// Type, name, list of gifts, flag, traits; then, where there is one: gift of the barrage, rank, relation.
constexpr GameMode modes[] = {
    {FLWR, "vavu", Gift::GiftAppID_FLWR, 6, SingleBackground, "dating_barrage", Rank::None, Joins::Dating},
    {LRMM, "老猎人买卖（已下线）", Gift::GiftAppID_LRMM, 4, SingleBackground, "auction_barrage", Rank::AUCTION,
     Joins::Auction},
    {SSXL, "dovi", Gift::GiftAppID_SSXL, 7, 0, "marry_barrage", Rank::MARRY, Joins::Marriage},
    {SSXL_Video, "vize视频场", Gift::GiftAppID_SSXL_Video, 9, Video, "ssxn_video_barrage", Rank::MARRY,
     Joins::VideoMarriage},
    {LADKW, "恋爱大拷问（已下线）", Gift::GiftAppID_LADKW, 11, Video | SingleBackground | Retired, "love_barrage"},
    {FLWR_SMALL_ROOM, "vavu小房间（zire）", Gift::GiftAppID_FLWR_SMALL_ROOM, 0, 0, "romance_barrage"},
    {LCNM, "vozi", Gift::GiftAppID_LCNM, 13, Video, "couple_barrage", Rank::BEAUTY_GEEK},
    {XL, "闲聊场", Gift::GiftAppID_XL, 14, SingleBackground, "chatting_barrage"},
    {LJZN, "郎君在哪（已下线）", Gift::GiftAppID_LJZN, 15, Video | Retired, "adore_barrage", Rank::SWEET_HEART},
    {LRMMV2, "新猎人买卖", Gift::GiftAppID_LRMMV2, 17, SingleBackground, "auction_barrage", Rank::AUCTION},
    {FourMediaAudio, "四人交友", Gift::GiftAppID_FourAudio, 19, SingleBackground, "bigshow_radio_barrage"},
    {FourMediaVideo, "视频交友", Gift::GiftAppID_FourVideo, 20, Video | SingleBackground, "bigshow_video_barrage"},
    {Kill6, "狼人杀6人新手场", Gift::GiftAppID_Kill6, 1001, Werewolf},
    {Kill6Advanced, "狼人杀6人进阶场", Gift::GiftAppID_Kill6Advanced, 1001, Werewolf},
    {Kill10, "狼人杀10人欢乐场", Gift::GiftAppID_Kill10, 1001, Werewolf},
    {Kill12, "狼人杀12人标准场", Gift::GiftAppID_Kill12, 1001, Werewolf},
    {Spy, "谁是卧底", Gift::GiftAppID_SPY, 1001, Undercover | SingleBackground, "chatting_barrage"},
    {Billiard, GameMode().name, Gift::GiftAPPID_GAME, 1001, MiniGame},
    {SudGame, GameMode().name, Gift::GiftAPPID_SudGame, 1001, MiniGame},
};
constexpr GameMode unknownMode;

static_assert(std::ranges::adjacent_find(modes, std::greater_equal(), &GameMode::type) == std::end(modes),
              "rows stand in the order of their types, one for each");

}  // namespace

const GameMode& gameMode(GameType type) {
  const auto found = std::ranges::lower_bound(modes, type, {}, &GameMode::type);
  return found != std::end(modes) && found->type == type ? *found : unknownMode;
}

}  // namespace kx::room
