/*
 * Carries out what a touched item stands for: opening a page or a sheet, turning a switch or
 * changing the game. Each touch is sorted by the item's type; switches ask the server or the
 * phone's store and then have the panel refreshed, while ways to other pages close it. A touch
 * whose address is still on its way is remembered by type and repeated when the addresses have
 * come. Several lifetimes decide which late answers still count, and opened must be called at each
 * opening to end those of the one before.
 */
#include "game_room/parts/settings/PanelTouches.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/page/LocalSave.h"
#include "foundation/page/leadOn.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomActions.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/planExit.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/api/SettingRows.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/core/state/RoomGotos.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/smallWindow.h"
#include "game_room/parts/settings/KXWolfRoomBgVIew.h"
#include "game_room/parts/settings/KXWolfRoomCpnRoomInfo.h"
#include "game_room/parts/settings/changeRoomMode.h"
#include "game_room/parts/settings/clawPanel.h"
#include "game_room/parts/settings/panelGotos.h"
#include "game_room/parts/settings/panelItems.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/TextStore.h"

namespace kx::room {
namespace {

using enum menuSetItem;

void recordWall(const RoomContext& room, std::string_view button) {
  recordClick(room.host(), {.requireId = "13240",
                            .page = "wolf.gift_wall",
                            .action = "inside_room_buttons",
                            .args = Value::map({{"button", button}})});
}

// Types not named here are not recorded.
void recordTouch(const RoomContext& room, menuSetItem type) {
  if (type == Item_AristocraticPrivilege) {
    recordClick(room.host(), {.requireId = "13252", .page = "wolf.nobles", .action = "button_room_more"});
  } else if (type == Item_Family) {
    recordClick(room.host(), {.requireId = "14292",
                              .page = "wolf.clan_contest",
                              .action = "main_page",
                              .args = Value::map({{"source", "3"}})});
  } else if (type == Item_GiftMedal) {
    recordWall(room, "gift_medal");
  }
}

}  // namespace

void PanelTouches::opened() {
  m_waits.reset();
  // From here on, the answer to a game change asked for in an earlier opening can no longer close
  // the panel.
  m_opening.restart();
}

void PanelTouches::addressesCame() {
  // Taken out before it is dealt with, since dealing with it may make it wait anew.
  const auto waits = std::exchange(m_waits, std::nullopt);
  if (!waits) return;
  // The items are built again because the one touched had no address yet. If neither list has the
  // type any more, the touch is dropped.
  for (const auto& items : {toolItems(m_room, m_state), playItems(m_room, m_state)}) {
    const auto found = std::ranges::find(items, *waits, &PanelItem::type);
    if (found != items.end()) return dealItemClickFunction(*found);
  }
}

void PanelTouches::dealItemClickFunction(const PanelItem& item) {
  // Only an item that leads away and brings no address has to wait. A later touch of this kind
  // replaces the earlier one, so at most one is repeated.
  if (m_room.store().gotos.areComing() && item.goto_url.empty() && leadsAway(item.type)) {
    m_waits = item.type;
    return;
  }
  RoomActions* page = m_room.running.page;
  // The cases here return, so they skip the closing at the end: switches keep the panel open, a
  // configured entrance closes it itself, and a game does so once the change has succeeded.
  switch (item.type) {
    case None: return handleConfigEntranceClick(item);
    case Item_share:
      if (page) page->showShareManager("room_share", "", "");
      return;
    case Item_SendRedPacket: return open(m_room.store().gotos.getRedPacketGoto());
    case Item_FloatWindow: return minimise();
    case Item_Music: return flip(GlobalMusic);
    case Item_Barrage: return flip(GlobalBarrage);
    case ITEM_VIDEO_EFFECT: return switchEffects();
    case Item_PanelFlush: return switchFlush();
    case Item_Drive: return switchDriveEffect();
    case Item_RedPacket: return switchOralRed();
    case Item_GamePlay: return changeGame(item.game);
    default: break;
  }
  // All others close the panel.
  switch (item.type) {
    case Item_FamilyIM: summonClan(); break;
    case Item_RoomSet: openRoomSetView(); break;
    case Item_WolfBaby: openWolfBaby(); break;
    case Item_HunterLevel: openHunterLevel(); break;
    case Item_WolfClaw: openClaw(); break;
    case Item_RoomBgSet: openRoomBgSetView(); break;
    case Item_GiftWish: open(giftWishGoto(m_room)); break;
    case Item_promotionBroadcast: open(commonPageGoto(m_room, "wolfPromotionBroadcast")); break;
    case Item_Flow_Card: m_room.events().post(ShowFlowCardList{}); break;
    case Item_Service:
    case Item_VipService:
    case Item_RoomReport: openTool(item); break;
    default: dealWithCommonClick(item);
  }
  m_panel.close();
}

void PanelTouches::dealInteractionToolsItem(const PanelItem& tool) {
  sendInteraction(m_room, tool.record);
  m_panel.close();
}

// ---- Ways to other pages

void PanelTouches::open(const std::string& gotoText) const {
  // The server may write "nil" for a page that does not exist, so that is treated like an empty
  // address.
  if (!gotoText.empty() && gotoText != "nil") m_room.host().navigator.open(gotoText);
}

void PanelTouches::handleConfigEntranceClick(const PanelItem& entrance) {
  m_panel.close();
  open(entranceGoto(m_room, entrance.record, entrance.goto_url));
  const std::string button = entrance.record["uniStr"].text();
  if (!button.empty()) m_room.api().DDStatistic(button);
}

void PanelTouches::dealWithCommonClick(const PanelItem& item) {
  // The dot is for one visit: the phone's store remembers that it was seen, and the red dots are
  // told so that it goes out now.
  if (item.red_show && !item.localSaveKey.empty()) {
    setLocalSaveValue(m_room.host().preferences, item.localSaveKey, false);
    m_room.store().redDots.setBottomRedDotCommonLocalSaveKey(item.localSaveKey);
  }
  open(item.goto_url);
  if (!item.button_id.empty() && item.button_id != "nil") m_room.api().DDStatistic(item.button_id);
  recordTouch(m_room, item.type);
  if (item.type == Item_IntegralMall) m_room.store().redDots.setWelfareCenterRed();
}

// A configured entrance may carry the number of a tool: it leads where the tool leads, whatever address it brings.
void PanelTouches::openTool(const PanelItem& entrance) {
  for (const PanelItem& tool : toolItems(m_room, m_state)) {
    // Goes on with the tool's own item, so its address and button are used. The entrance of type
    // 28 thus opens the service page, not the address it came with. If the room has no such tool
    // now, nothing opens.
    if (tool.type == entrance.type) dealWithCommonClick(tool);
  }
}

void PanelTouches::summonClan() {
  // The lines count as read as soon as the clan is called, without waiting for the jump.
  m_room.store().redDots.setFamilyIMChatNumber(0);
  jumptoOtherRoom(m_room, {.gotoText = m_room.store().gotos.getFamilyIMGotoUrl()});
  m_room.api().DDStatistic("langzuchat001");
}

void PanelTouches::openWolfBaby() {
  m_room.store().redDots.setWolfBabyRedState();
  open(m_room.store().gotos.getWolfBabyGoto());
}

void PanelTouches::openHunterLevel() {
  m_room.store().redDots.setHunterLevelRedDot();
  open(m_room.store().gotos.getMyRelationGoto());
  recordWall(m_room, "hunter_level");
}

void PanelTouches::openClaw() {
  m_room.store().redDots.setHostUpRedPoint();
  m_room.api().DDStatistic("host001");
  showClawPanel(m_room);
}

void PanelTouches::openRoomSetView() {
  // Shared with the backgrounds: whichever of the two was asked for last gets its sheet, and an
  // answer to an earlier tap is dropped.
  m_sheet.restart();
  m_room.api().call(op::getRoomSettingInfo, {}, m_sheet, [this](const ApiReply& reply) {
    // The answer may come when the user is busy with something else on the page; then no sheet is
    // put over it.
    if (reply.ok && isUndisturbed(m_room.page())) showRoomSettings(m_room, reply.data);
  });
}

void PanelTouches::openRoomBgSetView() {
  m_sheet.restart();
  showRoomBackgrounds(m_room, m_sheet);
}

// Checks in turn whether the game allows a small window, whether the phone permits it, and whether
// sound engine and page are there. Only then is the room closed with the reason that marks it as
// minimised.
void PanelTouches::minimise() {
  if (canSupportShowFloatWindow(m_room) == SmallWindow::None) return m_room.toast("当前玩法不支持小窗功能", 2);
  if (!m_room.bridge().checkFloatWindowPermission()) return;
  const KXWolfRoomSoundManager* sound = m_room.running.sound;
  if (!sound || !sound->getRTCEngine() || !m_room.running.page) return m_room.toast("音视频服务接入失败", 2);
  m_room.running.page->closeRoom({.quitType = Minimised, .leaveReason = KX_WOLF_SMALL_WINDOW_LEAVE_REASON});
}

// ---- Switches

void PanelTouches::flip(std::string_view localSwitch) {
  TextStore& kept = m_room.host().preferences;
  // A switch never touched counts as on, so its first flip stores "0". A stored value other than 1
  // turns to "1".
  kept.set(localSwitch, Value(kept.get(localSwitch, "1")).num() == 1 ? "0" : "1");
  m_panel.refresh();
}

void PanelTouches::switchEffects() {
  const int effects = m_room.store().switches.getSimpleScreen();
  // With another value the present state is not known and has no opposite, so the touch does
  // nothing.
  if (effects != 0 && effects != 1) return;
  m_room.api().call(op::setVideoEffectSwitch, {{"userSwitch", std::to_string(1 - effects)}}, m_life,
                    [this](const ApiReply& reply) {
                      if (!reply.ok) return;
                      // The server's value is taken and not the one asked for, so the panel shows
                      // what really holds.
                      m_room.store().switches.setSimpleScreen(reply.data["simpleScreen"]);
                      m_panel.refresh();
                    });
}

void PanelTouches::switchFlush() {
  // Off is 2 here and not 0 as with the effects, so the opposite cannot be had by subtracting from
  // 1.
  enum : int { On = 1, Off = 2 };
  const int flush = m_room.store().switches.getFlushSwitchStatus();
  if (flush != On && flush != Off) return;
  const int wanted = flush == On ? Off : On;
  // Drops the answer to an earlier tap; coming late, it would put the switch back to the state
  // wanted then.
  m_flush.restart();
  m_room.api().call(op::setFlushSwitch, {{"state", wanted}}, m_flush, [this, wanted](const ApiReply& reply) {
    if (!reply.ok) return;
    m_room.store().switches.setFlushSwitchStatus(wanted);
    m_panel.refresh();
  });
}

void PanelTouches::switchDriveEffect() {
  // The item can be touched without the right to manage, so that is checked here before a request
  // is made.
  if (!m_state.managerPower) return m_room.toast("仅管理员身份可操作座驾动效开关", 2);
  const bool wanted = !m_state.driveSwitchOpen;
  m_room.api().DDStatistic(wanted ? "zuojiakaiguan001" : "zuojiakaiguan002");
  m_room.api().call(op::roomDriveSwitch, {{"status", int(wanted)}}, m_life, [this, wanted](const ApiReply& reply) {
    // The new state is stored only after consent; a refusal leaves the switch as it was shown.
    if (!reply.ok) return;
    m_state.driveSwitchOpen = wanted;
    m_panel.refresh();
  });
}

// The push that follows shows it.
void PanelTouches::switchOralRed() {
  m_room.api().call(op::oralRedSwitch, {{"status", oralRedIsOn(m_room, m_state) ? 0 : 1}});
}

// ---- Games

void PanelTouches::changeGame(GameType game) {
  if (game == GameType::None || game == m_room.store().getGameMode()) return;
  recordClick(
      m_room.host(),
      {.requireId = "18560",
       .page = "wolf.room",
       .action = "content.change_template_button",
       .args = Value::map({{"room_id", m_room.store().getRoomId()}, {"mode_type", std::to_string(idOf(game))}})});
  // The click is recorded before the question, so cancelled changes are counted as well. What
  // follows runs only after the user has agreed.
  confirmGameChange(m_room, game, "是否确认切换?", m_life, [this, game] {
    // Closing is bound to this opening and not to the whole life of the touches: if the panel was
    // opened anew meanwhile, the old answer leaves it open.
    changeRoomMode(m_room, game, m_opening, [this] { m_panel.close(); });
    // Done without waiting for the server: the news is seen once the user has agreed, even if the
    // change fails afterwards.
    if (const std::string_view news = gameNewsKey(game); !news.empty()) m_room.host().preferences.set(news, "0");
  });
}

}  // namespace kx::room
