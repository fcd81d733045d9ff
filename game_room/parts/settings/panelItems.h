#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game_room/core/defs/GameType.h"
#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

namespace kx::room {

class RoomContext;

// The items of the "more" panel. The server knows the numbers: an entrance that it configures may carry one, also one
// that does no more here than lead to its page.
enum class menuSetItem : std::int64_t {
  None = 0,
  Item_MyDecorate = 1,
  Item_AristocraticPrivilege = 9,
  Item_NobleDriving = 13,
  Item_Family = 15,
  Item_HonorHalls = 16,
  Item_share = 18,
  Item_friend = 19,
  Item_SendRedPacket = 20,
  Item_IntegralMall = 21,
  Item_FamilyIM = 22,
  Item_robMoney = 23,
  Item_FloatWindow = 24,
  Item_Music = 25,
  Item_Barrage = 26,
  Item_RoomSet = 27,
  Item_Service = 28,
  Item_VipService = 29,
  Item_RedPacket = 30,
  Item_Flow_Card = 31,
  Item_Drive = 32,
  Item_GamePlay = 33,
  Item_WolfBaby = 35,
  Item_GiftMedal = 37,
  Item_HunterLevel = 38,
  Item_PanelFlush = 39,
  Item_WolfClaw = 40,
  Item_RoomBgSet = 41,
  Item_GiftWish = 42,
  Item_RoomReport = 44,
  ITEM_VIDEO_EFFECT = 46,
  Item_promotionBroadcast = 47,
};

struct PanelItem {
  menuSetItem type = menuSetItem::None;  // none: an entrance that opens what its record says
  std::string name, icon;
  Color disc;           // behind our own icons; clear: a picture of the server's
  bool off = false;     // what it switches
  bool chosen = false;  // the room's present game
  bool red_show = false;
  std::string number, tag;  // small texts at its upper right; empty: none
  std::string goto_url, button_id, localSaveKey;
  GameType game{};  // that it changes to
  Value record;     // of an entrance or a tool, as the server gave it
};

// What the panel knows besides the room's store.
struct PanelState {
  bool managerPower = false;
  bool configured = false;          // the room's configuration has come, which only its managers ask for
  bool offersDrive = false;         // effects of cars that drive in
  bool driveSwitchOpen = false;     // and they are on
  std::optional<bool> redPacket;    // the password red packet, where the configuration knows better than the store
  std::optional<bool> mallHasNews;  // since the panel was opened
  Value hiddenGames, entrances;

  void configure(const Value& config);
};
bool oralRedIsOn(const RoomContext& room, const PanelState& panel);

// Each section from its first item to its last, by the facts as they are now.
std::vector<PanelItem> toolItems(const RoomContext& room, const PanelState& panel);
std::vector<PanelItem> playItems(const RoomContext& room, const PanelState& panel);
bool leadsAway(menuSetItem type);  // to an address of the room's record
std::vector<PanelItem> gameItems(const RoomContext& room, const Value& hiddenGames);
std::vector<PanelItem> interactionItems(const Value& tools);

// Whether the room may be changed to that game; also asked by the room's settings. The one that runs is always offered.
bool isGameOffered(const RoomContext& room, GameType game, GameType running, const Value& hiddenGames);

// Switches of this phone, "1" when on.
inline constexpr std::string_view GlobalMusic = "global_music_switch", GlobalBarrage = "global_barrage_switch";
// "0": the user has changed a room to that game once, and it is no news any more. Nothing for most games.
std::string_view gameNewsKey(GameType game);

}  // namespace kx::room
