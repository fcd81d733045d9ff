#include "game_room/parts/top_bar/TopBarPresenter.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/toast/KZToast.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/parts/top_bar/RoomInfoDock.h"

namespace kx::room {

TopBarPresenter::TopBarPresenter(RoomContext& room, std::function<void()> openRoomLevel, TopBarBoards boards)
    : m_room(room), m_openRoomLevel(std::move(openRoomLevel)), m_boards(std::move(boards)) {}

Ref<HostView> TopBarPresenter::initTopInfoView(double height, Clicked clicked) {
  m_topInfo = std::make_unique<KXWolfRoomCpnTopViewNew>(
      m_room, height,
      KXWolfRoomCpnTopViewNew::Actions{std::move(clicked), [this] { follow(); }, m_openRoomLevel, m_boards,
                                       closeSide()});
  m_room.events().on<SyncMaskedUserInfo>(
      m_life, [this](const SyncMaskedUserInfo& user) { m_topInfo->refreshMaskState(user.kanuid, user.smallAvatar); });
  listen();
  return Ref<HostView>(m_topInfo->view());
}

// A refusal without an error is silent. The server's own words stand below ours.
void TopBarPresenter::follow() {
  m_room.api().DDStatistic("topgz_room");
  followRoom(m_room, true, m_life, [this](const ApiReply& reply) {
    if (reply.ok) {
      m_topInfo->dock().needShowFocus(false);  // the room may have counted as followed before
      return KZToast(m_room.page(), "关注成功", {.seconds = 2});
    }
    if (reply.error) KZToast(m_room.page(), "关注失败", {.seconds = 2, .offset = -50});
  });
}

// The store keeps an active card alone.
void TopBarPresenter::flowCardChanged(const Value& card) const {
  RoomSwitches& switches = m_room.store().switches;
  const bool active = card["state"].num() == 1;
  if (active || switches.getFlowCard()) switches.setRoomFlowCard(active ? card : Value());
  m_topInfo->showFlowCardAnim(active);
}

void TopBarPresenter::controlSwitched(const Value& control) const {
  constexpr int PasswordRedPackets = 1;
  if (control["type"].num() != PasswordRedPackets) return;
  m_room.store().setOralRedStatus(control["status"].whole());
  m_room.events().post(RefreshRedPacketSwitch{});
}

// ---- What the page asks

void TopBarPresenter::updateCharmRank() {
  if (m_topInfo) m_topInfo->lowerRow().updateCharmRank();
}
void TopBarPresenter::autoOpenRankListPage(int honeyPage, int hunterPage) {
  if (m_topInfo) m_topInfo->lowerRow().autoOpenRankListPage(honeyPage, hunterPage);
}
void TopBarPresenter::showGameIntroduceView(bool shown) {
  if (m_topInfo) m_topInfo->lowerRow().showGameIntroduceView(shown);
}
Rect TopBarPresenter::getRoomInfoViewFrame() {
  const Point at = m_topInfo ? m_topInfo->dock().belowFollowButton() : Point{};
  return {at.x, at.y, 0, 0};
}

}  // namespace kx::room
