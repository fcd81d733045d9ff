#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string_view>

#include "game_room/core/defs/GameType.h"

namespace kx::room {

enum class MessageID : std::int64_t;
class KXWolfRoomModeBasePresenter;
struct ModeServices;

// What a room can play, by the server's id; behind it what people call it, and its folder in `modes`. An id that this
// build does not know is kept as it came. A game that only its own folder asks for by name needs no name here:
// `constexpr GameType Dice{108};`.
enum class GameType : std::int64_t {
  None = 0,              // not known before the join reply
  FLWR = 1,              // blind date: dating
  LRMM = 2,              // the old auction
  SSXL = 3,              // matchmaking by voice: matchmaking
  SSXL_Video = 11,       // matchmaking by video: matchmaking
  LADKW = 12,            // questions of love
  FLWR_SMALL_ROOM = 13,  // the room for two: small_room
  LCNM = 14,             // three couples: couple_show
  XL = 15,               // eight seats to talk: chat_seats
  LJZN = 16,             // the groom is sought
  LRMMV2 = 17,           // auction of relations: auction
  FourMediaAudio = 18,   // four voices: four_guests
  FourMediaVideo = 19,   // four cameras: four_guests
  Kill6 = 101,           // werewolf
  Kill6Advanced = 102,
  Kill10 = 103,
  Kill12 = 104,
  Spy = 105,       // undercover
  Billiard = 106,  // hosted_games/billiards
  SudGame = 107,   // games of other makers: hosted_games
};
// Modes that share a rank of the day's best.
enum class KXModeRankType : std::uint8_t { None, AUCTION, MARRY, BEAUTY_GEEK, SWEET_HEART };

// How two people were joined; the relation of an earlier kind is not always replaced by a later one.
enum class RelationMode : std::uint8_t { None, Auction, Dating, Marriage, VideoMarriage };

// The pushed events of a game. The room handles its own ids before: they lie in the ranges of some games too.
struct GamePushes {
  static constexpr int Every = -1;
  int first = 0, last = 0;   // both belong to it
  int others[4] = {};        // single ids
  int ends[4] = {};          // may end a game, so that other users sit there than before
  bool endsAtStart = false;  // only in stage 0, where the show starts over
  bool has(MessageID id) const;
  bool mayEndGame(MessageID id, const Value& push) const;
};

struct GameMode {
  enum Trait : unsigned {
    Video = 1,             // needs a host that can play several videos at once
    SingleBackground = 2,  // one picture lies behind all of its stages
    Retired = 4,           // taken out of service: a room that still asks for it says so and closes
    Werewolf = 8,
    Undercover = 16,
    MiniGame = 32,
    AnyGame = Werewolf | Undercover | MiniGame,
    GiftWishes = 64,  // its users may wish for gifts
  };
  enum class Star : std::uint8_t { Charm, Couple, Hunter };

  GameType type = GameType::None;
  std::string_view name = "未知玩法";
  int giftAppId = 0;  // the list of gifts that are sent while it is played
  int roomFlag = 0;   // names the mode in requests about seats
  unsigned traits = 0;
  std::string_view barrageGift = {};  // the key of the gift that pays for a barrage; empty: it has none
  KXModeRankType rank = KXModeRankType::None;
  RelationMode relation = RelationMode::None;
  Star star = Star::Charm;                   // which of the day's best the top bar shows
  std::string_view applicants = "游戏嘉宾";  // the users who wait for a seat in it
  GamePushes pushes = {};

  // Makes the object that runs the game. Nothing for games that were taken out of service.
  std::unique_ptr<KXWolfRoomModeBasePresenter> (*make)(const ModeServices& services) = nullptr;

  // As the pickers offer it; they leave out games without a name here.
  std::string_view newGameName = {};  // where there is little room
  std::string_view gameDes = {};
  std::string_view gameIcon = {};  // also marks the room's present mode in its settings
  std::string_view tag_name_show = {};

  // `is(Werewolf | Undercover)`: either of them.
  constexpr bool is(unsigned any) const { return (traits & any) != 0; }
  constexpr bool isOffered() const { return !newGameName.empty(); }
  // Hosted games have no name of their own.
  constexpr std::string_view gameName() const { return is(MiniGame) ? newGameName : name; }
};

// All games, in the order in which the pickers show them. All floors ask what the running game is like, so this is
// declared here; the table itself names what runs each game, and lies above them: "game_room/modes/games.cpp".
std::span<const GameMode> games();

// The game's row; for any other type a row without gifts, flag and name.
const GameMode& gameMode(GameType type);

inline bool checkEffectGameMode(GameType type) { return gameMode(type).type != GameType::None; }
inline bool checkGameVideoType(GameType type) { return gameMode(type).is(GameMode::Video); }
inline bool singleBackgroundImageGameMode(GameType type) { return gameMode(type).is(GameMode::SingleBackground); }
inline RelationMode getLocalCacheRealtionModelType(GameType type) { return gameMode(type).relation; }
// As the pickers name it; empty: they leave it out.
inline std::string_view getRoomGameName(GameType type) {
  return gameMode(type).isOffered() ? gameMode(type).gameName() : "";
}

}  // namespace kx::room
