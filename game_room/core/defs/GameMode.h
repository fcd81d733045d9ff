#pragma once
#include <cstdint>
#include <string_view>

#include "game_room/core/defs/GameType.h"

namespace kx::room {

// What a room can play, by the server's id. An id that this build does not know is kept as it came.
enum class GameType : std::int64_t {
  None = 0,  // not known before the join reply
  FLWR = 1,
  LRMM = 2,
  SSXL = 3,
  SSXL_Video = 11,
  LADKW = 12,
  FLWR_SMALL_ROOM = 13,
  LCNM = 14,
  XL = 15,
  LJZN = 16,
  LRMMV2 = 17,
  FourMediaAudio = 18,
  FourMediaVideo = 19,
  Kill6 = 101,
  Kill6Advanced = 102,
  Kill10 = 103,
  Kill12 = 104,
  Spy = 105,
  Billiard = 106,
  SudGame = 107,
};
// Modes that share a rank of the day's best.
enum class KXModeRankType : std::uint8_t { None, AUCTION, MARRY, BEAUTY_GEEK, SWEET_HEART };

// How two people were joined; the relation of an earlier kind is not always replaced by a later one.
enum class RelationMode : std::uint8_t { None, Auction, Dating, Marriage, VideoMarriage };

struct GameMode {
  enum Trait : unsigned {
    Video = 1,             // needs a host that can play several videos at once
    SingleBackground = 2,  // one picture lies behind all of its stages
    Retired = 4,           // taken out of service: a room that still asks for it says so and closes
    Werewolf = 8,
    Undercover = 16,
    MiniGame = 32,
    AnyGame = Werewolf | Undercover | MiniGame,
  };

  GameType type = GameType::None;
  std::string_view name = "未知玩法";
  int giftAppId = 0;  // the list of gifts that are sent while it is played
  int roomFlag = 0;   // names the mode in requests about seats
  unsigned traits = 0;
  std::string_view barrageGift = {};  // the key of the gift that pays for a barrage; empty: it has none
  KXModeRankType rank = KXModeRankType::None;
  RelationMode relation = RelationMode::None;

  // `is(Werewolf | Undercover)`: either of them.
  constexpr bool is(unsigned any) const { return (traits & any) != 0; }
};

// A row for every mode; for any other type a row without gifts, flag and name.
const GameMode& gameMode(GameType type);

inline bool checkEffectGameMode(GameType type) { return gameMode(type).type != GameType::None; }
inline bool checkGameVideoType(GameType type) { return gameMode(type).is(GameMode::Video); }
inline bool singleBackgroundImageGameMode(GameType type) { return gameMode(type).is(GameMode::SingleBackground); }
inline RelationMode getLocalCacheRealtionModelType(GameType type) { return gameMode(type).relation; }

}  // namespace kx::room
