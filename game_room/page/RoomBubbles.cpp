/*
 * Shows three kinds of passing reminder: a call to follow the room, a notice of its climb in rank,
 * and calls to a battle. Each is put up by one method and taken down by a timer. The follow
 * reminder runs on its own lifetime, m_focus, so it can be stopped without touching the others,
 * which share m_life.
 */
#include "game_room/page/RoomBubbles.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/widgets/KXBubbleTipView.h"
#include "foundation/widgets/TipArrow.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/PageState.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/defs/KXWolfRoomDefine.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/page/RoomFrame.h"
#include "game_room/page/components.h"
#include "game_room/parts/top_bar/TopBarPresenter.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

// Hangs from the top bar's follow button.
Ref<HostView> makeFocusBubble(Point below) {
  constexpr double Width = 145, Height = 54;
  const Ref<HostView> bubble = makeRef<HostView>();
  // Centred under the given point: with below.x at 200 it reaches from 127.5 to 272.5.
  bubble->size(Width, Height).left(below.x - Width / 2).top(below.y);
  bubble->add<TipArrow>(TipArrow::Up, Azure).top(0).centerX();
  HostView& box = bubble->add<HostView>().left(0).right(0).top(TipArrow::Usual.height).bottom(0);
  box.background(Azure).corner(8).add<HostLabel>().text("点关注，不迷路").font(15).color(white()).center();
  return bubble;
}

}  // namespace

void RoomBubbles::startFoucsTimer() {
  PageHost& host = m_room.page();
  host.after(30, m_focus, [this, &host] {
    // Noted for those who follow the room too; only the bubble is kept from them.
    m_state.focusTimeout = true;
    if (m_room.store().getRoomFavorite() != 0) return;
    const Ref<HostView> bubble = makeFocusBubble(m_components->topBar->getRoomInfoViewFrame().origin());
    m_room.layers().getLayerView(LAYER::NORMAL).insert(bubble);
    host.after(3, m_focus, [bubble] { bubble->removeFromParent(); });
  });
}

void RoomBubbles::refreshRankBubble() {
  const Ref<HostImageView>& bubble = m_frame.rankBubble;
  // The exchange stands last, so the permission is spent only when the bubble exists and is
  // hidden. It returns 5 seconds after the showing, when the fade begun at 3 has had its half
  // second.
  if (!bubble || !bubble->isHidden() || !std::exchange(m_canShowRank, false)) return;
  PageHost& host = m_room.page();
  bubble->hidden(false);
  host.animate(*bubble).alpha(0, 1).start();
  host.after(3, m_life, [this, &host] {
    HostImageView& shown = *m_frame.rankBubble;
    host.animate(shown).alpha(1, 0).seconds(0.5).onEnd(m_life, [&shown](bool) { shown.hidden(); }).start();
  });
  host.after(5, m_life, [this] { m_canShowRank = true; });
}

void RoomBubbles::familyBattleBeginBubble(std::string text) {
  m_battleTexts.push_back(std::move(text));
  // A text stays in the queue while it is shown, so size 1 means that nothing else is showing or
  // due. In the half second between two bubbles the next text is already queued, and a newcomer
  // just lines up behind it.
  if (m_battleTexts.size() == 1) showBattleText();
}

// Above the dock's settings button, whose panel leads to the battle.
void RoomBubbles::showBattleText() {
  const RoomContext& room = m_room;
  const auto answer = room.events().ask(GetBottomPoint{GetBottomPoint::Set});
  // Without an answer the point is 0, 0 and the tip is aimed at 18.
  const Point button = answer && *answer ? **answer : Point{};
  // With position type 2 the bubble hangs 47 points lower.
  const bool low = room.running.mode && room.running.mode->getPositionType() == 2;
  const Ref<HostView> bubble = makeBubbleTip(m_battleTexts.front(), button.x + 18);
  bubble->bottom((low ? 136.5 : 183.5) + room.bridge().windowBottomMargin());
  room.layers().getLayerView(LAYER::LOW_LEVEL).insert(bubble);

  PageHost& host = m_room.page();
  host.after(3, m_life, [this, &host, bubble] {
    bubble->removeFromParent();
    m_battleTexts.pop_front();
    if (!m_battleTexts.empty()) host.after(0.5, m_life, [this] { showBattleText(); });
  });
}

}  // namespace kx::room
