/*
 * Lays out up to three couples on the board and keeps their seats, their love and the tip about
 * the next level in step with the mode's pool. updateUI builds the couple views anew only when
 * their number changes, then fills them from neighbouring seats. The first couple's sum also
 * drives the tip and the sky. The tip starts hidden until showFirstLoveTipAnimationIfNeed brings
 * it out; from then on a change of level pops it again.
 */
#include "game_room/modes/couple_show/KXRoomLCNMCouplePresenter.h"

#include <algorithm>
#include <string>
#include <utility>

#include "foundation/text/ShortNumber.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/coupleLevels.h"
#include "game_room/modes/couple_show/KXWolfRoomModeLCNMPresenter.h"
#include "game_room/modes/couple_show/coupleLook.h"

namespace kx::room {
namespace {

// Caps the index into layouts, which has a row for each number from 0 to 3. A higher cap needs
// another row there.
constexpr int MostCouples = 3;

struct Place {
  double left, top, width, seatWidth;
  bool onPanel = false;
};
// By the number of couples.
constexpr struct {
  // Measured on the board itself, since the tip is no child of m_places.
  double tipTop;
  Place couples[MostCouples];
} layouts[] = {
    {0, {}},
    {46, {{25, 106, 305, 90}}},
    {13, {{30, 60, 295, 90}, {75, 196, 205, 65}}},
    {13, {{25, 63, 305, 90}, {10, 190.5, 162, 45, true}, {183, 190.5, 162, 45, true}}},
};
constexpr Insets PanelPadding{14, 13.5, 14, 8};

}  // namespace

KXRoomLCNMCouplePresenter::KXRoomLCNMCouplePresenter(KXWolfRoomModeLCNMPresenter& mode, HostView& board,
                                                     ShowSky showSky)
    : m_mode(mode),
      m_places(board.add<HostView>().size(CoupleBoard.width, CoupleBoard.height)),
      m_tip(board.add<HostLabel>().font(12, Weight::Bold).color(white())),
      m_showSky(std::move(showSky)) {
  effects = All & ~Company;
  m_tip->height(26)
      .padding({14, 0, 14, 0})
      .corner(13)
      .background(Gradient{{{243, 28, 121, 0.85}, {142, 84, 233, 0.85}}});
  m_tip->centerX().touchable(false).hidden();
}

// Left before right, couple by couple. The pointers lead into m_couples, so they are good only
// until layOut runs again.
std::vector<KXModeCommonBaseHead*> KXRoomLCNMCouplePresenter::heads() {
  std::vector<KXModeCommonBaseHead*> all;
  for (const auto& couple : m_couples) all.insert(all.end(), {&couple->getLeftSeat(), &couple->getRightSeat()});
  return all;
}

void KXRoomLCNMCouplePresenter::updateUI() {
  // Halving drops a guest without a partner: 5 guests make 2 couples. 8 would make 4 and are cut
  // to 3.
  const int couples = std::min(m_mode.pool().getGameGuestCount() / 2, MostCouples);
  if (couples != coupleCount()) layOut(couples);
  for (int i = 0; i < couples; ++i) {
    // Seats count from one: couple 0 takes seats 1 and 2, couple 1 takes 3 and 4.
    const KXWolfRoomUserModel &left = *m_mode.pool().seat(2 * i + 1), &right = *m_mode.pool().seat(2 * i + 2);
    KXRoomLCNMCoupleView& couple = *m_couples[std::size_t(i)];
    couple.getLeftSeat().updateUI(left);
    couple.getRightSeat().updateUI(right);
    couple.updateTotalLoveNum(left.like_value + right.like_value);
    if (i == 0) updateLoveLevelTip(left.like_value + right.like_value);
  }
}

void KXRoomLCNMCouplePresenter::layOut(int couples) {
  // The couples go before the views they were built on.
  m_couples.clear();
  m_places->removeAll();
  const auto& layout = layouts[couples];
  for (int i = 0; i < couples; ++i) {
    const Place& place = layout.couples[i];
    HostView& view = m_places->add<HostView>().width(place.width).left(place.left).top(place.top);
    if (place.onPanel) view.padding(PanelPadding).corner(15).background(black(0.15));
    // A seat is as high as it is wide, plus the lines below: 90 + 36 = 126 for the first couple. A
    // panel adds its padding.
    view.height(place.seatWidth + KXRoomLCNMSeat::LinesHeight + (place.onPanel ? PanelPadding.down() : 0));
    const auto style = i == 0 ? KXRoomLCNMCoupleView::Large : KXRoomLCNMCoupleView::Small;
    m_couples.push_back(std::make_unique<KXRoomLCNMCoupleView>(m_mode, view, place.seatWidth, style));
  }
  m_tip->top(layout.tipTop);
}

// ---- The way to the next level

void KXRoomLCNMCouplePresenter::updateLoveLevelTip(std::int64_t hearts) {
  const CoupleLevel love = getLCNMLevelWithNum(hearts);
  // Stores the new level and compares it with the old one in one step. m_level starts at -1, so
  // the first call counts as a change and shows the sky of a couple that already has a level. A
  // tip still hidden stays so, and its first pop is left to showFirstLoveTipAnimationIfNeed.
  if (std::exchange(m_level, love.level) != love.level) {
    if (love.level > 0) m_showSky("couple_sky_" + std::to_string(love.level));
    if (!m_tip->isHidden()) popTip();
  }
  // An empty name means that no level follows, so there is nothing missing to tell.
  if (love.nextName.empty()) {
    m_tip->text("恭喜达到大圣娶亲阶段");
  } else {
    m_tip->text("距" + std::string(love.nextName) + "还差 " + shortNumber(love.missing) + " 情缘值");
  }
}

void KXRoomLCNMCouplePresenter::showFirstLoveTipAnimationIfNeed() {
  // A tip already out is not popped again, so repeated calls do no harm.
  if (m_tip->isHidden() && coupleCount()) popTip();
}

void KXRoomLCNMCouplePresenter::popTip() {
  m_tip->hidden(false);
  m_mode.room().page().animate(*m_tip).scale(0, 1).alpha(0, 1).seconds(0.5).curve(Curve::Accel).start();
}

}  // namespace kx::room
