/*
 * Keeps the small panel and puts the view of the current stage into it. The caller first names the
 * stage with exchangeStage, which may keep or replace the view, and then hands the record to
 * bindModel, which passes it on to whichever view is there. The named countdowns live beside the
 * views, so replacing a view does not stop them.
 */
#include "game_room/parts/activities/pk/UserPKContainerView.h"

#include <algorithm>
#include <utility>

#include "foundation/widgets/safeClick.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/parts/activities/pk/stageViews.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr double Width = 90, Height = 204, AreaTop = 25, Side = 10, Below = 94, Cross = 20;

}  // namespace

void PKCountdowns::run(const std::string& name, int seconds, std::function<void(int)> tick, std::function<void()> end) {
  // A timer already under this name is destroyed here, and its `end` is not called.
  SecondTimer& timer = *(m_timers[name] = std::make_unique<SecondTimer>(m_page));
  timer.start([&timer, left = seconds, tick = std::move(tick), end = std::move(end)](int passed) mutable {
    // From 2 seconds, steps of 1 give tick(1), tick(0) and then `end`. A late step of 3 gives 0
    // and not -1.
    if (left > 0) return tick(left = std::max(left - passed, 0));
    timer.stop();
    if (end) end();
  });
}

UserPKContainerView::UserPKContainerView(RoomContext& room, PKActions actions, std::function<void()> openMainPage)
    : m_room(room), m_actions(std::move(actions)), m_countdowns(room.page()), m_panel(makeRef<HostView>()) {
  m_panel->size(Width, Height).right(Side).bottom(Below + room.bridge().windowBottomMargin()).swallow();
  HostView& cross =
      m_panel->add<HostView>().size(Cross, Cross).corner(Cross / 2).background(black(0.4)).right(0).top(0);
  cross.onTap([this] { close(); }).add<HostImageView>().image("close").size(10, 10).center();
  m_area = m_panel->add<HostView>().height(Height - AreaTop).left(0).right(0).top(AreaTop).corner(10).clip();
  m_area->onTap([this, openMainPage = std::move(openMainPage)] {
    safeClick(m_room.page(), *m_area, 0.5);
    openMainPage();
  });
}

void UserPKContainerView::open() { m_room.layers().getLayerView(LAYER::LOW_LEVEL).insert(Ref<HostView>(*m_panel)); }

void UserPKContainerView::exchangeStage(int stage, bool isClear) {
  // The stage is noted even if no view is built for it, so a PKIng after PKClosed does not count
  // as going on and gets a new view.
  const int before = std::exchange(m_stage, stage).value_or(PKNone);
  const bool staysPending = stage == PKInit && before == PKEndCountDown && !isClear;
  const bool goesOn = stage == PKIng && (before == PKIng || before == PKMatchSuccessCountDown) && !isClear;
  if (stage < PKInit || stage > PKEndCountDown || staysPending || goesOn) return;
  if (before != PKNone && before != stage)
    safeClick(m_room.page(), *m_area, 1);  // an impatient finger would call off what it has just asked for
  // The old views go first, since their taps point into the old stage object; that object is
  // released only when the new one is assigned.
  m_area->removeAll();
  m_view = makeStageView(PKStages(stage), m_area->add<HostView>().fill(), {m_room, m_actions, m_countdowns});
}

void UserPKContainerView::bindModel(const Value& record) {
  if (m_view && record) m_view->bindModel(record);
}

}  // namespace kx::room
