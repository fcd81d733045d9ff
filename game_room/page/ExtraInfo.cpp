/*
 * Fetches a second batch of room data from the server and hands its pieces to the store, the
 * features, the entrances, the running mode and the dialogs. One fan-out method takes the reply
 * and writes the store first, since several later steps read gifts, jump targets and the game mode
 * from there rather than from the reply. Reminders are checked against marks in the local
 * preferences, and cards that could interrupt the user wait for a quiet moment. A reply or a
 * waiting card whose turn comes after the room has left its Init status is dropped.
 */
#include "game_room/page/ExtraInfo.h"

#include "foundation/events/EventBus.h"
#include "foundation/page/LocalSave.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "foundation/toast/KZToast.h"
#include "foundation/widgets/NobleLevel.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/KXWolfRoomDataProvider.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/KXWolfRoomDefine.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/core/state/RoomGotos.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/page/ModeHost.h"
#include "game_room/page/RoomEntrances.h"
#include "game_room/page/RoomFeatures.h"
#include "game_room/page/components.h"
#include "game_room/parts/activities/entrances/KXWolfComponentCube.h"
#include "game_room/parts/activities/entrances/KXWolfRoomComponentRedPacketPresenter.h"
#include "game_room/parts/activities/new_player/KXWolfRoomNewPlayerRewardPresenter.h"
#include "game_room/parts/activities/web/KXWolfActivityPresenter.h"
#include "game_room/parts/chat/KXWolfRoomCpnNobilityUpLevelDialog.h"
#include "game_room/parts/seats/HostSeats.h"
#include "game_room/parts/seats/hostLevels.h"
#include "game_room/parts/settings/KXWolfRoomCpnRedPointPresenter.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

// Preference key of a JSON map from room id to the week in which that room's gift toast was last
// shown.
constexpr std::string_view ToldRooms = "kx_wolf_privilege_room";

void bubble(RoomContext& room, BubbleShowTextType type) { room.events().post(ShowBubbleTip{.type = int(type)}); }

}  // namespace

void ExtraInfo::networkRoomExtraInfo() {
  RoomContext& room = m_uses.room;
  // Raised before the call, so that others can tell the data is on its way. The reply handler
  // settles it last, once the data has been spread.
  room.store().gotos.areComing = true;
  // The push count is captured here, before the reply can come, so that pushes which overtake the
  // reply can be recognised.
  room.api().call(op::roomExtraInfo, {{"flag", room.store().switches.getRoomFlag()}}, m_life,
                  [this, &room, asked = room.provider().pushCount()](const ApiReply& reply) {
                    if (room.store().roomStatus != KX_WOLF_ROOM_STATUS::Init) return;  // it has been left meanwhile
                    // A top-20 push that came after the request is newer than the reply's
                    // rank_list, so that list is cut from a copy and the pushed one stands. The
                    // reply's other fields are used as they came.
                    const bool hasNewerRank =
                        room.provider().hasComeSince(asked, MessageID::KX_WOLF_ROOM_SYNC_TOP20_EVENTID);
                    const Value data = hasNewerRank ? Value(reply.data.copy().remove("rank_list")) : reply.data;
                    // A failure that is marked late brings no toast; the other failures do.
                    if (reply.ok) {
                      spread(data);
                    } else if (!reply.isLate) {
                      tellFailure(reply.error);
                    }
                    room.store().gotos.areComing = reply.isLost();
                  });
}

void ExtraInfo::tellFailure(const Value& error) const {
  // The em text is preferred and errmsg is its fallback. If both leave an empty string, the
  // generic text stands in.
  const std::string why = error["em"].text(error["errmsg"].text());
  m_uses.room.toast(why.empty() ? "接口错误" : why, 2);
}

void ExtraInfo::spread(const Value& data) {
  RoomContext& room = m_uses.room;
  const RoomComponents& components = *m_uses.components;
  // Keep this first: the company gift, new player, bubble and money tree steps below take what
  // they need from the store.
  room.store().setRoomInfo(data);
  components.roomRedPointPresenter->showRoomSkinAndCarPoint(data);
  m_uses.features.showRoomRelation(data);
  // No mode may be running yet, so the pointer is tested before each use.
  if (auto* mode = m_uses.room.running.mode) mode->refreshExtraInfo(data);
  dealNobility(data["nobility"]);
  m_uses.entrances.initActivityCommons(data["activities"]);
  m_uses.features.familyBattleGuidePage(data);
  // The presenter gets a question to ask later instead of an answer fixed now. The lambda refers
  // to the components object, which must outlive it.
  components.redPacketPrsenter->setCheckCubeEntranceStatusCallFunc(
      [&components] { return components.cube->isEntranceShowing(); });
  keepTimes(data);
  showFollowRoomCompanyGiftAnimation();
  tellUnlockedGifts(data["rank_gift"]["room"]);
  room.events().post(DealMarryActivity{});
  showNewPlayerGift();
  dealWithBubble();
  openMoneyTree();
  showActivities(data);
}

// A block that the reply lacks is skipped, so the red dots keep the values they had.
void ExtraInfo::keepTimes(const Value& data) {
  RedDots& dots = m_uses.room.store().redDots;
  if (const Value mall = data["mall"]) dots.integralMallRedDot = mall["red_dot"].num() != 0;
  if (const Value time = data["family"]["timestamp"]) dots.setFamilyRedPointsTime(time);
  if (const Value host = data["host"]) {
    m_uses.components->wolfRoomCpnHostViewPresenter->showDegradeAlert(host["level"], host["down_timestamp"]);
    dots.hostUpLevelTime = host["up_timestamp"].whole();
  }
}

// Nobody has asked for these cards. They wait for whoever writes, or looks at something else.
void ExtraInfo::whenFree(std::function<void()> show) {
  whenUndisturbed(m_uses.room.page(), m_life, [this, show = std::move(show)] {
    // The wait can outlast the stay in the room, so the status is checked again just before the
    // card opens.
    if (m_uses.room.store().roomStatus == KX_WOLF_ROOM_STATUS::Init) show();
  });
}

// A new level is celebrated once; from the next visit on, its privileges may be pointed out.
void ExtraInfo::dealNobility(const Value& nobility) {
  RoomContext& room = m_uses.room;
  TextStore& kept = room.host().preferences;
  // The user's id is part of the key, so two accounts on one device don't share a celebrated
  // level.
  const std::string key = "room_nobility" + room.bridge().getCurrentKanuId();
  if (nobility) {
    const int level = asInt(nobility["nobility_level"]);
    const Value seen = getLocalSaveValue(kept, key);
    // Without a saved record the level is compared with level_0, so a first visit above that level
    // counts as a rise. With a record, 2 saved and 3 now is a rise; 3 and 3, or 4 and 3, is not.
    const bool risen = asInt(seen["nobility_level"], seen ? 0 : NobleLevel::level_0) < level;
    // Tips stay off on a first visit. A rise carries over the saved flag, and a later visit
    // without a rise turns it on: first visit at level 3 saves false, the next at level 3 saves
    // true.
    const auto keep = [&kept, key, level, tips = seen && (!risen || seen["showNobilityTip"].flag())] {
      setLocalSaveValue(kept, key, Value::map({{"nobility_level", level}, {"showNobilityTip", tips}}));
    };
    // The level is saved only when the card really opens. Whoever leaves while it still waits is
    // greeted at the next visit, because the old record still stands.
    const auto celebrate = [this, keep, nobility] {
      keep();
      openNoNobilityUpLevelDialog(nobility["nobility_level_name"].text(), nobility["nobility_level_icon"].text(),
                                  nobility["nobility_goto"].text());
    };
    if (risen) {
      whenFree(celebrate);
    } else {
      keep();
    }
  }
  // This part runs even when the reply has no nobility block, as it works from the user's own data
  // in the store.
  const auto before = room.store().self.getNobilitybefore_level(), time = room.store().self.getNobilityTimestamp();
  const std::string seenLevel = kept.get("KX_WOLF_SAVE_Nobility_Before_Level", "0"),
                    seenTime = kept.get("KX_WOLF_SAVE_Nobility_time", "0");
  // It is news if nothing has been saved yet or if the user's time is later than the saved one:
  // saved 500 and now 800 is news, 500 and 500 is not. This method reads the two marks but doesn't
  // write them.
  const bool news = (seenLevel == "0" && seenTime == "0") || double(time) > Value(seenTime).num();
  if (before > 0 && time > 0 && news) room.store().redDots.setAristocraticPrivilegeRed();
}

void ExtraInfo::openNoNobilityUpLevelDialog(const std::string& levelName, const std::string& icon,
                                            const std::string& gotoText) {
  // The last two arguments change places on the way to the dialog. Both are strings, so the
  // compiler wouldn't notice a mix-up.
  m_uses.components->nobilityDialog->updateUI(levelName, gotoText, icon);
}

void ExtraInfo::showFollowRoomCompanyGiftAnimation() {
  const Value gift = m_uses.room.store().switches.getGuild_accompany_gift();
  // Anything but 1 in the switch, a missing value included, ends it here.
  if (gift["switch"].num() != 1) return;
  m_uses.components->hostAndGuestPresenter->showFollowRoomCompanyGiftAnimation(gift);
  if (auto* mode = m_uses.room.running.mode) mode->showFollowRoomCompanyGiftAnimation(gift);
}

// Once a week for each room.
void ExtraInfo::tellUnlockedGifts(const Value& rooms) {
  RoomContext& room = m_uses.room;
  const std::string id = room.store().getRoomId(), week = room.host().localDate("%W");
  TextStore& kept = room.host().preferences;
  for (const Value& unlocked : rooms.items()) {
    if (unlocked.text() != id) continue;
    // The map is read afresh for each match, so an id that is listed twice finds the mark of its
    // first toast and is skipped.
    Record told = parseJson(kept.get(ToldRooms, ""));
    // Stored text that doesn't parse to a map is replaced by an empty one.
    if (!told.isMap()) told = Value::map();
    if (told["week"] && told["week"].text() != week) told = Value::map({{"week", week}});
    // An entry of "23" in week "23" means the user has been told; in week "24" the toast comes
    // again and the entry is overwritten.
    if (told[id].text() == week) continue;
    KZToast(room.page(), "房间已解锁专属礼物，去礼物面板--特权切页看看吧",
            {.seconds = 3, .background = black(0.5), .width = 245});
    kept.set(ToldRooms, toJson(told.set(id, week)));
  }
}

void ExtraInfo::showNewPlayerGift() {
  const Value gift = m_uses.room.store().dock.getBottomGiftInfo();
  // The card needs gift type 1 and at least one gift left. The gift is then captured, so a change
  // in the dock during the wait doesn't alter the card.
  if (gift["type"].num() != 1 || gift["num"].num() <= 0) return;
  whenFree([this, gift] { m_uses.components->newPlayerPresenter->showPopupGiftGuide(gift); });
}

void ExtraInfo::dealWithBubble() {
  RoomContext& room = m_uses.room;
  const TextStore& kept = room.host().preferences;
  // Both marks are just read here, so each bubble comes back on later visits until something else
  // sets its mark.
  if (!getLocalSaveValue(kept, "room_noble_show_bubbles").flag())
    bubble(room, BubbleShowTextType::Type_AristocraticPrivilege);
  if (kept.get("KX_WOLF_SAVE_CarShow_KEY") != "1") bubble(room, BubbleShowTextType::Type_NewNobleDriving);
  if (m_uses.room.store().getGameMode() == GameType::SudGame) return;
  // The dock, the host and the mode can all change during this wait, so they are looked up when it
  // ends and not captured now. That is also why the game mode is tested a second time.
  room.page().after(60, m_life, [&room] {
    const auto& store = room.store();
    const bool rose = store.dock.getBottomGiftInfo()["type"].num() == 2;
    const bool hasHostToThank = store.roles.isHasHost() && !store.roles.checkSelfIsHost();
    if (rose && hasHostToThank && store.getGameMode() != GameType::SudGame)
      bubble(room, BubbleShowTextType::Type_SendRose);
  });
}

void ExtraInfo::openMoneyTree() {
  const RoomContext& room = m_uses.room;
  const std::string tree = room.store().gotos.getTreeGotoUrl();
  // The page opens only for visitors with this source parameter. The literal text "nil" counts as
  // no target, just like an empty string.
  if (room.params().text("source") == "yqs-fenxiang" && !tree.empty() && tree != "nil") leadOn(room.page(), tree);
}

void ExtraInfo::showActivities(const Value& data) {
  const bool opensDragon = m_uses.room.params().num("autoOpenPage") == 4;
  m_uses.components->activityPresenter->showActivityEntrance(data["activities_web"], opensDragon);
  // The components may be gone when this delay ends. The test sees that because m_uses refers to
  // the owning pointer itself.
  m_uses.room.page().after(0.5, m_life, [this, wheel = data["wheel_status"]] {
    if (m_uses.components) m_uses.entrances.cubeactivity(wheel);
  });
  m_uses.entrances.dealRedBag(data["red_bag"]);
  // The event is posted only if the reply has a task, so listeners needn't expect an empty one.
  if (data["entrance_task"]) m_uses.room.events().post(ShowNearbyTaskReward{data["entrance_task"]});
}

void ExtraInfo::showRoomInfo(const Value& showId, const Value& isGood) {
  KXWolfRoomMsgDataPool& store = m_uses.room.store();
  // A value that isn't given leaves the stored one alone; the display is refreshed in either case.
  if (showId) store.setRoomShowRoomId(showId);
  if (isGood) store.setIsGoodNum(isGood);
  m_uses.features.updateShowRoomInfo();
}

}  // namespace kx::room
