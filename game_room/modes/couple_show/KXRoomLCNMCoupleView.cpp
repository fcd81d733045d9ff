/*
 * Shows a couple's seats and, between them, an emblem with the picture of their level and the
 * number of their hearts. updateTotalLoveNum changes the picture at once, while the number runs to
 * its new value through m_count. A timer ticks the count on, and showNumber writes whatever
 * m_count shows at that moment.
 */
#include "game_room/modes/couple_show/KXRoomLCNMCoupleView.h"

#include <algorithm>
#include <string>

#include "foundation/text/ShortNumber.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/coupleLevels.h"
#include "game_room/modes/couple_show/KXWolfRoomModeLCNMPresenter.h"
#include "game_room/modes/couple_show/coupleLook.h"

namespace kx::room {
namespace {

constexpr int DrawnLevels = 3;  // the higher ones look like this one

// Style is the index: Small, being false, takes the first row and Large the second.
constexpr struct {
  double glow, picture, bob, captionTop, captionSize, numberTop, numberSize;
} looks[] = {{35, 29, 2.5, 43, 7, 55.5, 13}, {94, 73, 5, 76, 10, 96, 22}};

}  // namespace

KXRoomLCNMCoupleView::KXRoomLCNMCoupleView(KXWolfRoomModeLCNMPresenter& mode, HostView& place, double seatWidth,
                                           Style style)
    : m_style(style),
      m_left(mode, place.add<HostView>().left(0), seatWidth),
      m_right(mode, place.add<HostView>().right(0), seatWidth),
      m_ticks(mode.room().page().loop(), LoveCount::TickSeconds) {
  // Sets m_level and m_number, which updateTotalLoveNum uses without asking whether they are
  // there.
  buildEmblem(mode.room(), place);
}

// A glow that turns, and before it the sign of the love's level, which floats.
void KXRoomLCNMCoupleView::buildEmblem(RoomContext& room, HostView& place) {
  const auto& look = looks[m_style];
  HostView& emblem = place.add<HostView>().size(look.glow, look.glow).centerX().touchable(false);
  HostImageView& glow = emblem.add<HostImageView>().image("love_glow").fill();
  room.page().animate(glow).rotate(0, 360).seconds(3).curve(Curve::Linear).times(HostAnimation::Forever).start();
  m_level = emblem.add<HostImageView>().size(look.picture, look.picture).center();
  // Floats evenly about its centre: a bob of 5 runs from -2.5 to 2.5 in a second, then back.
  room.page()
      .animate(*m_level)
      .y(-look.bob / 2, look.bob / 2)
      .seconds(1)
      .andBack()
      .times(HostAnimation::Forever)
      .start();

  place.add<HostLabel>()
      .text("人气情缘值")
      .font(look.captionSize, Weight::Bold)
      .color(CoupleGold)
      .centerX()
      .top(look.captionTop);
  m_number =
      place.add<HostLabel>().font(look.numberSize, Weight::Semibold).color(CoupleGold).centerX().top(look.numberTop);
}

void KXRoomLCNMCoupleView::updateTotalLoveNum(std::int64_t hearts) {
  // Level 5 gets the picture love_level_3, as level 3 does.
  m_level->image("love_level_" + std::to_string(std::min(getLCNMLevelWithNum(hearts).level, DrawnLevels)));
  // A new aim sets the timer going. Without one the number is written here, unless the timer runs
  // and will write it at its next tick.
  if (m_count.aim(hearts)) {
    m_ticks.start([this] {
      // The last tick stops the timer but still falls through to showNumber, or the final value
      // would never be seen.
      if (!m_count.tick()) m_ticks.stop();
      showNumber();
    });
  } else if (!m_ticks.running()) {
    showNumber();
  }
}

void KXRoomLCNMCoupleView::showNumber() {
  const ShortNumber parts = shortNumberParts(m_count.shown());
  // Only the large style sets the unit apart, bold after semibold digits. With no unit there is
  // nothing to set apart.
  if (m_style == Small || parts.unit.empty()) {
    m_number->text(parts.number + parts.unit);
  } else {
    m_number->text(StyledText(parts.number).add(parts.unit, CoupleGold, 0, Weight::Bold));
  }
}

}  // namespace kx::room
