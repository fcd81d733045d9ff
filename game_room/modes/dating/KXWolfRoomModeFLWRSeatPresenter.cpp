/*
 * Places the seats on a board 375 wide and draws what runs between the target and his guests:
 * lines, hearts and moving dots. The constructor makes the views once; each updateUI refreshes the
 * seats through the base, switches the hearts, starts the dots anew and has the canvas call
 * drawLines. The geometry of all three comes from lineTo, so they stay on the same path.
 * knownChoice decides for the dots and the gold line alike when the choice may be seen.
 */
#include "game_room/modes/dating/KXWolfRoomModeFLWRSeatPresenter.h"

#include <cmath>

#include "foundation/color/palette.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRPresenter.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRSeatAround.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRSeatCenter.h"
#include "game_room/modes/dating/seatEffects.h"
#include "platform/views/HostAnimation.h"
#include "platform/views/Painter.h"

namespace kx::room {
namespace {

using Pool = KXWolfRoomModeFLWRDataPool;

constexpr double Width = 375;
// Upper left corners of the seats, at index position - 1, with the target's first; there has to be
// one for each position up to Pool::Seats. The guests mirror each other: the middles at positions
// 2 and 7 are 29 + 35 = 64 and 276 + 35 = 311, which add up to Width.
constexpr Point places[] = {{130, 30},      {29, 22.5},   {50, 124.5}, {111.5, 209.5},
                            {193.5, 209.5}, {255, 124.5}, {276, 22.5}};
constexpr Point Target{187.5, 75};  // the middle of his head
// Half of the ring plus 2, so that a line ends just outside it: 90 / 2 + 2 and 62 / 2 + 2.
constexpr double TargetRadius = 47, GuestRadius = 33;
constexpr Color Love{255, 105, 180};

// Once everybody knows it.
const KXModeFLWRGameGuestMode* knownChoice(const Pool& pool) {
  return pool.heartStage() == HeartAnnounce ? pool.chosen() : nullptr;
}

// From rim to rim. A line to the lower seats leaves the target at his side, clear of what stands below him.
struct Line {
  Point from, to, heart;
};
Line lineTo(int position) {
  constexpr double LowestSine = 0.35;
  // 35 and 31 fit only a guest's seat, so position must not be the target's.
  const Point guest{places[position - 1].x + 35, places[position - 1].y + 31};
  const auto toward = [](Point a, Point b) {
    const double length = std::hypot(b.x - a.x, b.y - a.y);
    return Point{(b.x - a.x) / length, (b.y - a.y) / length};
  };
  Point leaves = toward(Target, guest);
  // y grows downwards, and 0.8 singles out the two lowest seats: position 4 has 165.5 / 170.5 =
  // 0.97, position 3 only 80.5 / 130.3 = 0.62.
  const bool isLow = leaves.y > 0.8;
  // The cosine follows from the sine, sqrt(1 - 0.1225) = 0.94, so the vector keeps its length of
  // 1, and copysign keeps the guest's side. For position 4 the line then starts at about (143.5,
  // 91.5).
  if (isLow) leaves = {std::copysign(std::sqrt(1 - LowestSine * LowestSine), leaves.x), LowestSine};
  const Point from{Target.x + TargetRadius * leaves.x, Target.y + TargetRadius * leaves.y};
  // Aimed at the start found above and not at the target's middle, since a low line no longer
  // comes from there.
  const Point back = toward(guest, from), to{guest.x + GuestRadius * back.x, guest.y + GuestRadius * back.y};
  // A low line carries its heart nearer to the guest. For position 4 that is y = 91.5 + 0.8 * 116
  // = 184, just past the target's pill, which ends at 30 + 120 + 30 = 180.
  const double share = isLow ? 0.8 : 0.5;
  return {from, to, {from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share}};
}

}  // namespace

KXWolfRoomModeFLWRSeatPresenter::KXWolfRoomModeFLWRSeatPresenter(KXWolfRoomModeFLWRPresenter& mode, HostView& board)
    : SeatBoard(mode.pool()), m_page(mode.room().page()), m_mode(mode) {
  // Added before the seats, so that lines and dots lie below the heads.
  m_lines = board.add<HostCanvasView>().fill().touchable(false);
  m_lines->onDraw([this](Painter& painter, Rect) { drawLines(painter); });
  for (int position = 1; position <= Pool::Seats; ++position) {
    HostView& place = board.add<HostView>().left(places[position - 1].x).top(places[position - 1].y);
    if (position == Pool::Center) {
      add<KXWolfRoomModeFLWRSeatCenter>(mode, place);
    } else {
      add<KXWolfRoomModeFLWRSeatAround>(mode, place);
    }
  }
  // The hearts start with position 2, so updateUI finds them at position - 2. This holds only
  // while Pool::Center is 1.
  for (int position = Pool::Center + 1; position <= Pool::Seats; ++position) {
    m_hearts.push_back(risingHearts(m_page, board, lineTo(position).heart));
  }
  board.add<HostView>().size(Width - 40, 0.5).centerX().top(0).background(white(0.09));
}

void KXWolfRoomModeFLWRSeatPresenter::updateUI() {
  SeatBoard::updateUI();
  for (int position = Pool::Center + 1; position <= Pool::Seats; ++position) {
    const auto& guest = *m_mode.pool().seat(position);
    m_hearts[std::size_t(position - 2)]->show(guest.isHaveSeatUser() && guest.loved);
  }
  const KXModeFLWRGameGuestMode* chosen = knownChoice(m_mode.pool());
  // A chosen guest who has left his seat counts as 0, which only clears the dots.
  beat(chosen && chosen->isHaveSeatUser() ? chosen->position : 0);
  m_lines->refresh();
}

// A bright dot, and fainter ones behind it.
void KXWolfRoomModeFLWRSeatPresenter::beat(int position) {
  // Without this every updateUI would add four more dots to those already running.
  m_lines->removeAll();
  if (!position) return;
  const auto [from, to, heart] = lineTo(position);
  for (int i = 0; i < 4; ++i) {
    // The radii are 5, 4, 3 and 2, the opacities 0.9, 0.68, 0.46 and 0.24. All dots take the same
    // 1.2 seconds and start 0.1 apart, so the tail keeps its distance in every round.
    const double radius = 5 - i;
    HostView& dot = m_lines->add<HostView>().size(2 * radius, 2 * radius).corner(radius);
    dot.left(from.x - radius).top(from.y - radius).background(white(0.9 - 0.22 * i));
    m_page.animate(dot)
        .x(0, to.x - from.x)
        .y(0, to.y - from.y)
        .seconds(1.2)
        .after(0.1 * i)
        .times(HostAnimation::Forever)
        .start();
  }
}

// Whom the target has chosen is joined with him in gold, once everybody knows.
void KXWolfRoomModeFLWRSeatPresenter::drawLines(Painter& painter) const {
  const Pool& pool = m_mode.pool();
  const KXModeFLWRGameGuestMode* chosen = knownChoice(pool);
  for (int position = Pool::Center + 1; position <= Pool::Seats; ++position) {
    const auto& guest = *pool.seat(position);
    // The announced choice gets its line even if it is not loved. It is recognised by its address,
    // so chosen() and seat() have to refer to the same entries.
    if (!guest.isHaveSeatUser() || (!guest.loved && &guest != chosen)) continue;
    const auto [from, to, heart] = lineTo(position);
    // The wide faint stroke goes first and forms a glow around the thin one.
    painter.stroke(Path().moveTo(from).lineTo(to), 5, (&guest == chosen ? PaleGold : Love).withAlpha(0.25));
    painter.stroke(Path().moveTo(from).lineTo(to), 1.5, &guest == chosen ? PaleGold : Love);
  }
}

}  // namespace kx::room
