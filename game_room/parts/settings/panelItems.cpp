/*
 * Builds the lists of items that the panel shows: tools, entrances, games and interaction tools.
 * Two constant tables describe the built-in tools and entrances; toolItems and playItems walk them
 * in order and ask the functions in each row how the item stands now. The facts come from the
 * room's store, the phone's preferences and PanelState, which configure fills from the server's
 * answer. The lists are built anew at each call and nothing is remembered here, so a changed fact
 * shows only once the list is asked for again.
 */
#include "game_room/parts/settings/panelItems.h"

#include <algorithm>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/KXWolfRoomDefine.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/core/state/RoomGotos.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/smallWindow.h"
#include "game_room/parts/settings/panelGotos.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"

namespace kx::room {
namespace {

using enum menuSetItem;
using Keys = KXLocalPreferenceKeys;

constexpr Color PinkDisc{255, 92, 157}, GoldDisc{235, 172, 64}, BlueDisc{86, 156, 255}, VioletDisc{122, 104, 214},
    MintDisc{62, 196, 160}, CoralDisc{255, 122, 89}, SlateDisc{122, 134, 168};

// ---- The tools
enum class Look : std::uint8_t { Hidden, On, Off };
// For tools that do something when tapped and have no state of their own: they are there or not,
// but never Off.
constexpr Look shownIf(bool shown) { return shown ? Look::On : Look::Hidden; }
constexpr Look switched(bool on) { return on ? Look::On : Look::Off; }
// A switch that was never touched has no stored value and reads as "1", so it starts on; a stored
// "0" gives Off.
Look kept(const RoomContext& room, std::string_view key) {
  return switched(Value(room.host().preferences.get(key, "1")).num() == 1);
}
Look always(const RoomContext&, const PanelState&) { return Look::On; }
Look managers(const RoomContext&, const PanelState& panel) { return shownIf(panel.managerPower); }

// One row for each tool. The look function settles both whether the item appears and whether it is
// drawn as switched off. It is a plain function pointer, so the lambdas in the table can't capture
// anything and must take their facts from the room and the panel.
struct Tool {
  menuSetItem type;
  std::string_view name, icon;
  Color disc;
  Look (*look)(const RoomContext& room, const PanelState& panel);
};
// The order of the rows is the order on the panel, as toolItems doesn't sort.
constexpr Tool tools[] = {
    {Item_promotionBroadcast, "寻人广播", "notice", CoralDisc,
     [](const RoomContext& room, const PanelState& panel) {
       return shownIf(panel.managerPower && room.store().switches.getPromotionBroadcastSwitch() == 1);
     }},
    {Item_share, "分享", "share", BlueDisc, always},
    {Item_FloatWindow, "小窗", "minimise", VioletDisc,
     [](const RoomContext& room, const PanelState&) {
       return shownIf(canSupportShowFloatWindow(room) != SmallWindow::None);
     }},
    {Item_SendRedPacket, "发红包", "packet", CoralDisc, always},
    {ITEM_VIDEO_EFFECT, "特效开关", "sparkles", PinkDisc,
     [](const RoomContext& room, const PanelState&) {
       // Three cases in one number: -1 hides the switch, 0 shows it off, and other values show it
       // on.
       const int effects = room.store().switches.getSimpleScreen();
       return effects == -1 ? Look::Hidden : switched(effects != 0);
     }},
    {Item_FamilyIM, "狼族召唤", "message", VioletDisc,
     [](const RoomContext& room, const PanelState&) { return shownIf(room.store().redDots.showFamilyIM); }},
    {Item_GiftWish, "礼物心愿", "wish", PinkDisc, always},
    {Item_RoomReport, "举报", "report", SlateDisc, always},
    {Item_RoomSet, "房间设置", "set", BlueDisc, managers},
    {Item_PanelFlush, "直刷", "bolt", GoldDisc,
     [](const RoomContext& room, const PanelState& panel) {
       // 0 hides the tool even from managers, 2 shows it off, and other values, such as 1, show it
       // on.
       const int flush = room.store().switches.getFlushSwitchStatus();
       return panel.managerPower && flush != 0 ? switched(flush != 2) : Look::Hidden;
     }},
    {Item_Service, "客服反馈", "service", MintDisc, always},
    {Item_VipService, "大咖专属", "crown", GoldDisc,
     [](const RoomContext& room, const PanelState&) {
       // The address is tested as well as the rank, because complete() gives this same address to
       // the item; a VIP without one would get an item that leads nowhere.
       return shownIf(room.store().self.getIsVip() && !room.store().gotos.getVipGotoUrl().empty());
     }},
    {Item_Drive, "座驾动效", "car", MintDisc,
     [](const RoomContext&, const PanelState& panel) {
       // Both facts come from configure(), so the tool stays hidden until a configuration has
       // offered it.
       return panel.offersDrive ? switched(panel.driveSwitchOpen) : Look::Hidden;
     }},
    {Item_Music, "全局音乐", "music", VioletDisc,
     [](const RoomContext& room, const PanelState&) { return kept(room, GlobalMusic); }},
    {Item_Barrage, "全局弹幕", "barrage", BlueDisc,
     [](const RoomContext& room, const PanelState&) { return kept(room, GlobalBarrage); }},
    {Item_RedPacket, "口令红包", "packet", CoralDisc,
     [](const RoomContext& room, const PanelState& panel) {
       // Hidden until the configuration has come, although oralRedIsOn could already answer from
       // the store.
       return panel.managerPower && panel.configured ? switched(oralRedIsOn(room, panel)) : Look::Hidden;
     }},
};

// How many lines of the clan's chat wait. A phone that can't count them shows that there are some.
void markUnread(PanelItem& item, int count) {
  // The dot and the number exclude each other: -1 gives the dot alone, 0 gives neither, 99 gives
  // "99" and 100 gives "+99".
  item.red_show = count == -1;
  item.number = count <= 0 ? "" : count > 99 ? "+99" : std::to_string(count);
}

// Adds what the constant table can't hold because it depends on the room: addresses, the unread
// count and tags. Tools that aren't named here keep an empty goto_url.
void complete(const RoomContext& room, PanelItem& item) {
  switch (item.type) {
    case Item_FamilyIM: return markUnread(item, room.store().redDots.getFamilyIMChatNumber());
    case Item_RoomReport: item.goto_url = reportGoto(room); return;
    case Item_Service:
      item.goto_url = serviceGoto(room);
      item.button_id = "room_kf";
      return;
    case Item_VipService:
      item.goto_url = room.store().gotos.getVipGotoUrl();
      item.tag = "VIP";
      return;
    default: return;
  }
}

// ---- The entrances
struct Entrance {
  menuSetItem type;
  std::string_view name, icon;
  // Null where the entrance has no address; playItems then leaves goto_url empty and leadsAway
  // says no.
  std::string (RoomGotos::*leads)() const;
  // Null where the entrance never has news, so it must be tested before the call.
  bool (*hasNews)(const RedDots& dots);
  std::string_view localSaveKey, button_id;
};
// The order here is the order on the panel before the server's own entrances are put in between.
constexpr Entrance entrances[] = {
    {Item_IntegralMall, "福利中心", "welfare", &RoomGotos::getWelfareCenterGotoUrl,
     [](const RedDots& dots) { return dots.getWelfareCenterRed(); }, "", "PointsMall_room"},
    {Item_friend, "密友", "friends", &RoomGotos::getRoomFriendGotoUrl,
     [](const RedDots& dots) { return dots.friendRedPoint(); }, "", "haoyou002"},
    {Item_Family, "狼族", "family", &RoomGotos::getFamilyGotoUrl,
     [](const RedDots& dots) { return dots.getFamilyRedPoint(); }, "", "langzu002"},
    {Item_AristocraticPrivilege, "贵族特权", "nobility", &RoomGotos::getNobilityGotoUrl,
     [](const RedDots& dots) { return dots.getAristocraticPrivilegeRed(); },
     Keys::wolfAristocraticPrivilegeRedDotStateKey, "click_room_royalButton"},
    {Item_MyDecorate, "我的装扮", "dress", &RoomGotos::getCostumeGotoUrl,
     [](const RedDots& dots) { return dots.getMyDecorateRedState(); }, Keys::wolfRoomAdmissionEffectRedDotStateKey, ""},
    {Item_NobleDriving, "座驾", "sports_car", &RoomGotos::getCarGotoUrl,
     [](const RedDots& dots) { return dots.carRedDot(); }, "room_nobleDriving_showRot", "car002"},
    {Item_HonorHalls, "荣誉殿堂", "trophy", &RoomGotos::getHonorHallsGotoUrl, nullptr, "", "rongyudiantang001"},
    {Item_robMoney, "摇钱树", "money_tree", &RoomGotos::getTreeGotoUrl, nullptr, "", ""},
    {Item_WolfBaby, "调皮狼宝", "wolf", &RoomGotos::getWolfBabyGoto,
     [](const RedDots& dots) { return dots.wolfBabyRedDot(); }, "", ""},
    {Item_GiftMedal, "礼物藏馆", "medal", &RoomGotos::getGiftWallGoto,
     [](const RedDots& dots) { return dots.getWolfGiftMedalRedState(); }, Keys::wolfGiftMedalRedDotStateKey, ""},
    {Item_HunterLevel, "猎人等级", "level", &RoomGotos::getMyRelationGoto,
     [](const RedDots& dots) { return dots.getHunterLevelRedDot(); }, "", ""},
    {Item_WolfClaw, "狼爪礼物", "claw", nullptr, [](const RedDots& dots) { return dots.getHostUpRedPoint(); }, "", ""},
};

// Judges a finished item: goto_url must be filled in before the call, or the first two cases would
// always be closed. The entrances under default stay visible even when their address is empty.
bool isOpen(const RoomContext& room, const PanelItem& item) {
  switch (item.type) {
    case Item_HonorHalls:
    case Item_robMoney: return !item.goto_url.empty();
    case Item_WolfBaby: return room.store().redDots.getWolBabySwitch();
    default: return true;
  }
}

// Turns one entrance of the server's into an item. The enum has a fixed underlying type, so a
// number without a name here is still a valid value and simply matches none of the cases. The
// whole record goes along for whoever opens the item.
PanelItem configuredItem(const RoomContext& room, const Value& entrance) {
  return {.type = static_cast<menuSetItem>(entrance["type"].whole()),
          .name = entrance["name"].text(),
          .icon = entrance["icon"].text(),
          .goto_url = entrance["goto_url"].text() + "&cid=" + room.store().getRoomId(),
          .button_id = entrance["unionStr"].text(),
          .record = entrance};
}

}  // namespace

void PanelState::configure(const Value& config) {
  configured = true;
  offersDrive = config["game_car_config"].num() == 1;
  driveSwitchOpen = config["room_car_config"].num() == 1;
  hiddenGames = config["hide"];
  // Set only if the configuration has the field; otherwise redPacket keeps what it had, and while
  // that is nothing, oralRedIsOn falls back on the store.
  if (const Value status = config["bag_command_status"]) redPacket = status.num() == 1;
}

// The panel's own answer wins where there is one: with redPacket false and a store status of 1 the
// result is false.
bool oralRedIsOn(const RoomContext& room, const PanelState& panel) {
  return panel.redPacket.value_or(room.store().getOralRedStatus().num() == 1);
}

std::vector<PanelItem> toolItems(const RoomContext& room, const PanelState& panel) {
  std::vector<PanelItem> items;
  for (const Tool& tool : tools) {
    // Asked once for each row, so that showing the tool and drawing it as off rest on the same
    // answer.
    const Look look = tool.look(room, panel);
    if (look == Look::Hidden) continue;
    items.push_back({.type = tool.type,
                     .name = std::string(tool.name),
                     .icon = std::string(tool.icon),
                     .disc = tool.disc,
                     .off = look == Look::Off});
    // Works on the item in its place in the vector; the reference is good only until the next
    // push_back.
    complete(room, items.back());
  }
  return items;
}

// First the built-in entrances that are open, then those of the server, each put at the place it
// asks for. That order matters, since the places count the built-in items too.
std::vector<PanelItem> playItems(const RoomContext& room, const PanelState& panel) {
  std::vector<PanelItem> items;
  for (const Entrance& entrance : entrances) {
    PanelItem item{.type = entrance.type, .name = std::string(entrance.name), .icon = std::string(entrance.icon)};
    item.red_show = entrance.hasNews && entrance.hasNews(room.store().redDots);
    // mallHasNews, once set, replaces the store's dot in both directions: a stored dot with
    // mallHasNews false shows none.
    if (entrance.type == Item_IntegralMall) item.red_show = panel.mallHasNews.value_or(item.red_show);
    if (entrance.leads) item.goto_url = (room.store().gotos.*entrance.leads)();
    item.button_id = entrance.button_id;
    item.localSaveKey = entrance.localSaveKey;
    // Must follow the filling of goto_url, which isOpen reads. A closed entrance takes up no
    // place, so the positions below count only visible items.
    if (isOpen(room, item)) items.push_back(std::move(item));
  }
  // Places count from 1 and may come from an older server with more items: the nearest end takes what lies outside.
  for (const Value& entrance : panel.entrances.items()) {
    // With 12 items, position 3 gives index 2, position 40 gives 12, which is the end, and 0 gives
    // the front, as does a missing position. The size is read again each time, so entrances put in
    // earlier count as well.
    const auto place = std::clamp<std::int64_t>(entrance["position"].whole(1) - 1, 0, std::ssize(items));
    // Of two entrances that ask for the same place within the list, the later one ends up in
    // front.
    items.insert(items.begin() + place, configuredItem(room, entrance));
  }
  return items;
}

// Goes by the type alone, so an entrance of the server's that carries a built-in number gets the
// same answer as the built-in one.
bool leadsAway(menuSetItem type) {
  // These two are tools and not in the table of entrances, so they are named here.
  if (type == Item_SendRedPacket || type == Item_FamilyIM) return true;
  return std::ranges::any_of(entrances, [type](const Entrance& each) { return each.type == type && each.leads; });
}

// ---- Games

bool isGameOffered(const RoomContext& room, GameType game, GameType running, const Value& hiddenGames) {
  // Comes before the other tests, so that the present game stays offered even if it is hidden or
  // the app is too old for it.
  if (game == running) return true;
  const HostSystem& system = room.host().system;
  // Video games need a minimum app version, counted separately for each platform: 2001 on iOS or
  // 5032 elsewhere is refused, 2002 and 5033 pass.
  if (checkGameVideoType(game) && system.appVersion < (system.isIos() ? 2002 : 5033)) return false;
  // With nothing hidden none_of is true, and the game is offered.
  return std::ranges::none_of(hiddenGames.items(), [game](const Value& hidden) { return gameType(hidden) == game; });
}

std::string_view gameNewsKey(GameType game) {
  if (game == GameType::Billiard) return "wolf_room_game_switch_mode";
  return game == GameType::SudGame ? "wolf_room_game_switch_mode_sudGame" : "";
}

std::vector<PanelItem> gameItems(const RoomContext& room, const Value& hiddenGames) {
  const GameType running = room.store().getGameMode();
  std::vector<PanelItem> items;
  for (const GameMode& game : games()) {
    // Both tests must pass. The running game is exempt only from the second, so it too is left out
    // if its own mode says it isn't offered.
    if (!game.isOffered() || !isGameOffered(room, game.type, running, hiddenGames)) continue;
    const std::string_view news = gameNewsKey(game.type);
    // A key that was never stored reads as "1", so the game counts as news until "0" is written.
    // Games with an empty key skip the lookup.
    items.push_back({.type = Item_GamePlay,
                     .name = std::string(game.newGameName),
                     .icon = std::string(game.gameIcon),
                     .chosen = game.type == running,
                     .red_show = !news.empty() && Value(room.host().preferences.get(news, "1")).num() == 1,
                     .tag = std::string(game.tag_name_show),
                     .game = game.type});
  }
  return items;
}

// The type stays None, which marks an item that opens what its record says; the record must
// therefore come along.
std::vector<PanelItem> interactionItems(const Value& tools) {
  std::vector<PanelItem> items;
  for (const Value& tool : tools.items()) {
    items.push_back({.name = tool["name"].text(), .icon = tool["icon_url"].text(), .record = tool});
  }
  return items;
}

}  // namespace kx::room
