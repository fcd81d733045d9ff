/*
 * Passes activity data from the room to the entrances around the game, moves those entrances when
 * the mode changes, and opens what leads to a seat: the invite list, the fans reminder and the
 * apply button. The views belong to the shared components; kept here are only a lifetime for the
 * request and a flag that it is under way. Several answers depend on the running mode, which may
 * be null, so it is looked up at each use.
 */
#include "game_room/page/RoomEntrances.h"

#include "foundation/page/leadOn.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/page/RoomFrame.h"
#include "game_room/page/components.h"
#include "game_room/parts/activities/carousel/KXWolfRoomCpnActivityCommonsPresenter.h"
#include "game_room/parts/activities/entrances/KXWolfComponentCube.h"
#include "game_room/parts/activities/entrances/KXWolfRoomComponentRedPacketPresenter.h"
#include "game_room/parts/activities/entrances/TopRightEntrance.h"
#include "game_room/parts/activities/web/KXWolfActivityPresenter.h"
#include "game_room/parts/people/KXWolfRoomCpnInviteListPresenter.h"
#include "game_room/parts/people/KXWolfRoomUpperSeatRemindDialog.h"
#include "game_room/parts/queue/KXWolfRoomCpnApplyMicPresenter.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"

namespace kx::room {
namespace {

constexpr std::string_view FansAsked = "kx_wolf_upper_seat_remind";

}  // namespace

// ---- Activities

void RoomEntrances::initActivityCommons(const Value& activities) {
  KXWolfRoomCpnActivityCommonsPresenter& carousel = *m_components->activityCommonsPresenter;
  // The carousel is built and placed before the first activity goes in.
  carousel.initUI();
  carousel.changeBottom();
  for (const Value& activity : activities.items()) carousel.insertActivity(activity);
}

void RoomEntrances::cubeactivity(const Value& wheelStatus) {
  m_components->cube->changePosition();
  m_components->cube->loadMagicCubeInfoBefore(wheelStatus);
}

void RoomEntrances::dealRedBag(const Value& redBag) {
  // Data without a rid holds no red packet and is dropped.
  if (!redBag["rid"]) return;
  const RunningMode* mode = m_room.running.mode;
  // The flag is false only for a mode with position type 2; without a mode it is true.
  m_components->redPacketPrsenter->showRedPacketGravityButton(redBag, !mode || mode->getPositionType() != 2);
}

void RoomEntrances::roomRightTopFloatActiveEntrance(const Value& data) {
  m_components->rightTopFloatActive->updateFloatActiveData(data);
}

void RoomEntrances::roomVoteInfoBoxActiveEntrance(const Value& data) {
  m_components->voteInfoBoxFloatActive->updateFloatActiveData(data);
}

// ModeHost calls this once the new mode is in running.mode, so a part that asks for the mode gets
// the new one. Only the red packet is told the side.
void RoomEntrances::changeMode(bool right) {
  const RoomComponents& components = *m_components;
  components.redPacketPrsenter->changePosition(right);
  components.cube->changePosition();
  components.rightTopFloatActive->changeHideState();
  components.voteInfoBoxFloatActive->changeHideState();
  components.activityCommonsPresenter->changeBottom();
  components.activityPresenter->changeBottom();
}

// ---- Seats

void RoomEntrances::showInviteList(std::optional<int> flag, int flagRole, bool showsBack) {
  m_components->gameGuestInviteList->showInviteList(m_room.layers().getLayerView(LAYER::MIDDLE_LEVEL), flag, flagRole,
                                                    showsBack);
}

void RoomEntrances::showUpperSeatRemindDialog() {
  Host& host = m_room.host();
  // The flag keeps a second request from starting while the first is under way; the preference
  // ends the asking for good.
  if (m_asksFansSwitch || host.preferences.get(FansAsked) == "1") return;
  m_asksFansSwitch = true;
  m_room.api().call(op::getSetSwitch, {}, m_life, [this, &host](const ApiReply& reply) {
    // Lowered before any return below, so after a reply without fans_switch, or one that came at a
    // bad moment, the next call may ask again.
    m_asksFansSwitch = false;
    const Value fansSwitch = reply.data["fans_switch"];
    // It is asked once ever, and not over what he has begun since: his next seat will do.
    if (!fansSwitch || !m_components || !isUndisturbed(m_room.page())) return;
    // Stored before the value is looked at: a switch other than 1 shows no dialog, yet also counts
    // as asked.
    host.preferences.set(FansAsked, "1");
    if (fansSwitch.num() == 1)
      m_components->upperSeatRemindDialog->show(m_room.layers().getLayerView(LAYER::MIDDLE_LEVEL));
  });
}

void RoomEntrances::initApplyView() {
  // Replaces whatever presenter was there. Its two questions are answered when they are put, not
  // now, so they follow the running mode and the roles of that moment; without a mode no seat
  // counts as full.
  RoomContext& room = m_room;
  m_components->wolfRoomCpnMicSequencePresenter = std::make_unique<KXWolfRoomCpnApplyMicPresenter>(
      room, MicQueueQuestions{
                .getGameSeatFull =
                    [&room](int kind) { return room.running.mode && room.running.mode->checkSeatIsFull(kind); },
                .getSelfInGameSeat = [this](const UserId& kanuid) { return mayApply(kanuid); },
            });
  const Ref<HostView> button = m_components->wolfRoomCpnMicSequencePresenter->micView();
  button->right(10).bottom(m_frame.applyBottomHeight());
  room.layers().getLayerView(LAYER::NORMAL).insert(button);
}

// True means that he may apply, though the question it answers is called getSelfInGameSeat. A
// missing host stops everyone; the checks after that concern only the own user.
bool RoomEntrances::mayApply(const UserId& kanuid) const {
  const RoomContext& room = m_room;
  const KXWolfRoomMsgDataPool& store = room.store();
  // The comma shows the toast and then yields false, so each refusal is a single return.
  const auto refuse = [&room](std::string_view why) { return (room.toast(why, 2), false); };
  if (!store.roles.isHasHost()) return refuse("没有主持人时无法申请成为游戏嘉宾");
  if (kanuid != store.self.getKanuId()) return true;
  if (store.roles.checkSelfIsHost()) return refuse("您当前正在主持人位，无法成为游戏嘉宾，请离座后尝试");
  if (store.roles.checkSelfIsGuest()) return refuse("您当前正在嘉宾位，无法成为游戏嘉宾，请离座后尝试");
  // Someone already in the game is turned down without a toast, and without a mode there is no
  // game seat to hold against him.
  return !room.running.mode || !room.running.mode->checkInGameGuest(kanuid);
}

}  // namespace kx::room
