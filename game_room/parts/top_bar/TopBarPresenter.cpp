/*
 * Builds the room's top bar and keeps it in step with the room's store. initTopInfoView() makes
 * the view, subscribes to two room events, binds facts of the store to the dock, the lower row and
 * the view itself, and then lets the derived class add its own sources in listen(). Values flow
 * from store to view through m_binder, while a granted follow goes the other way, from tap to
 * request to store. The page's later calls reach the lower row and the dock through m_topInfo,
 * which is null until the view has been made.
 */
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

// The view can't be made here: listen() and closeSide() are virtual, and a call from this
// constructor would not reach the derived class.
TopBarPresenter::TopBarPresenter(RoomContext& room, std::function<void()> openRoomLevel, TopBarBoards boards)
    : m_room(room), m_openRoomLevel(std::move(openRoomLevel)), m_boards(std::move(boards)) {}

// Call it once. The watchers and event handlers use this m_topInfo, which is declared before
// m_binder and m_life and so is destroyed after them.
Ref<HostView> TopBarPresenter::initTopInfoView(double height, TopBar::Clicked clicked) {
  m_topInfo = std::make_unique<KXWolfRoomCpnTopViewNew>(
      m_room, height,
      KXWolfRoomCpnTopViewNew::Actions{std::move(clicked), [this] { follow(); }, m_openRoomLevel, m_boards,
                                       closeSide()});
  m_room.events().on<SyncMaskedUserInfo>(
      m_life, [this](const SyncMaskedUserInfo& user) { m_topInfo->refreshMaskState(user.kanuid, user.smallAvatar); });
  m_room.events().on<TopInfoShowFollowArrow>(m_life, [this](const auto&) { m_topInfo->showFollowArrow(); });
  watchRoom();
  listen();
  return Ref<HostView>(m_topInfo->view());
}

void TopBarPresenter::watchRoom() {
  const KXWolfRoomMsgDataPool& store = m_room.store();
  RoomInfoDock& dock = m_topInfo->dock();
  const auto watch = [this](auto fact, auto show) {
    m_binder.watch(std::move(fact), std::move(show), Binder::AtOnceToo);
  };
  watch([&store] { return store.getRoomName(); }, [&dock](const std::string& name) { dock.updateName(name); });
  // Both values are watched as a pair, so a change of either one redraws the id.
  watch([&store] { return std::pair(store.getRoomShowRoomId(), store.getIsGoodNum()); },
        [&dock](const auto& id) { dock.updateRoomId(id.first, id.second); });
  watch([&store] { return store.getRoomInfo()["hot_num"].whole(-1); },
        [&dock](std::int64_t hot) { dock.updateHotNumber(hot); });
  watch([&store] { return store.getOnlineNum(); }, [this](int count) { m_topInfo->refreshOnlineNum(count); });
  watch([&store] { return store.offersFollowing(); }, [&dock](bool offered) { dock.needShowFocus(offered); });
  watch([&store] { return store.switches.getFlowCardUsing(); },
        [this](bool works) { m_topInfo->showFlowCardAnim(works); });
  watch([&store] { return store.getRankList(); }, [this](const Value& people) { m_topInfo->refreshTop20(people); });
  TopBarLowerRow& lower = m_topInfo->lowerRow();
  m_binder.watch([&store] { return store.getRankData(); },
                 [&lower](const Value& rank) { lower.refreshRoomRank(rank); });
  m_binder.watch([&store] { return store.getHeadlineEntrance(); },
                 [&lower](const Value& entrance) { lower.refreshHeadlinesEntry(entrance); });
  m_binder.watch([&store] { return store.getRomanticRoom(); },
                 [&lower](const Value& pair) { lower.refreshRomanticTag(pair); });
  m_binder.watch([&store] { return store.getWolfFamilyInfo(); },
                 [this](const Value& family) { m_topInfo->refreshFamilySeat(family); });
}

// A refusal without an error is silent. The server's own words stand below ours; where it has none, the request itself
// has told.
void TopBarPresenter::follow() {
  m_room.api().DDStatistic("topgz_room");
  followRoom(m_room, true, m_life, [this](const ApiReply& reply) {
    // With an error at hand, code 5 without a message ends here, while code 0, or a code with a
    // message, goes on to the toast.
    if (!reply.ok && (!reply.error || (reply.code != 0 && reply.message.empty()))) return;
    if (!reply.ok) return KZToast(m_room.page(), "关注失败", {.seconds = 2, .offset = -50});
    // A failure never gets this far, so the store's favorite stays as it was and following is
    // still offered.
    m_room.store().setRoomFavorite(1);
    m_topInfo->dock().needShowFocus(false);  // the room may have counted as followed before
    KZToast(m_room.page(), "关注成功", {.seconds = 2});
  });
}

// ---- What the page asks

void TopBarPresenter::updateCharmRank() {
  // A call before initTopInfoView() is dropped, not kept for later.
  if (m_topInfo) m_topInfo->lowerRow().updateCharmRank();
}
void TopBarPresenter::autoOpenRankListPage(int honeyPage, int hunterPage) {
  if (m_topInfo) m_topInfo->lowerRow().autoOpenRankListPage(honeyPage, hunterPage);
}
void TopBarPresenter::showGameIntroduceView(bool shown) {
  if (m_topInfo) m_topInfo->lowerRow().showGameIntroduceView(shown);
}
// Just the origin carries meaning, since the size is zero. Without a bar it is 0, 0.
Rect TopBarPresenter::getRoomInfoViewFrame() {
  const Point at = m_topInfo ? m_topInfo->dock().belowFollowButton() : Point{};
  return {at.x, at.y, 0, 0};
}

}  // namespace kx::room
