/*
 * Lays out the numbered seats in one clipped box with a two-coloured score bar, and refits both
 * when the pool changes. The constructor adds one item for each frame that SeatFrames::of gives;
 * refreshSeatAndScoreUI asks for the frames again and moves the same items, so both must keep the
 * same order. Scores are read from the pool at each refresh and not stored here.
 */
#include "game_room/modes/matchmaking/KXRoomSSXLVideoStepOnePresenter.h"

#include <algorithm>
#include <cmath>

#include "foundation/text/ShortNumber.h"
#include "game_room/modes/matchmaking/SeatFrames.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

using Pool = KXWolfRoomModeSSXLDataPool;

constexpr double SeatsTop = 5.5, AreaMore = 13;

}  // namespace

KXRoomSSXLVideoStepOnePresenter::KXRoomSSXLVideoStepOnePresenter(KXWolfRoomModeSSXLVideoPresenter& mode, HostView& area)
    : SeatBoard(mode.pool()), m_mode(mode) {
  const SeatFrames frames = SeatFrames::of(mode.pool());
  m_box = area.add<HostView>().size(SeatFrames::Width, frames.height).centerX().top(SeatsTop).corner(10).clip();
  addScoreBar(*m_box);
  int number = 0;
  for (const Rect& frame : frames.seats) add(mode, m_box->add<HostView>(), ++number, frame);
}

void KXRoomSSXLVideoStepOnePresenter::addScoreBar(HostView& area) {
  m_bar = area.add<HostView>().size(SeatFrames::Width, SeatFrames::BarHeight).top(0).gone();
  m_red = m_bar->add<HostView>().height(SeatFrames::BarHeight).left(0).background({255, 24, 133});
  m_blue = m_bar->add<HostView>().height(SeatFrames::BarHeight).right(0).background({0, 119, 255});
  const auto score = [this](bool atRight) -> HostLabel& {
    HostLinearLayout& row = m_bar->add<HostLinearLayout>().across().gap(2).height(SeatFrames::BarHeight);
    atRight ? row.right(8) : row.left(8);
    row.add<HostImageView>().image("heart_white").size(9, 9).centerY();
    return row.add<HostLabel>().font(9).color(white()).centerY();
  };
  m_redScore = score(false);
  m_blueScore = score(true);
}

KXRoomSSXLVideoStepOneItem* KXRoomSSXLVideoStepOnePresenter::seatOf(const UserId& kanuid) const {
  const auto found = std::ranges::find(m_seats, kanuid, [](const auto& seat) { return seat->kanuid(); });
  // Free seats have an empty id too, so a search for an empty id could find one; it has to give
  // nothing.
  return kanuid.empty() || found == m_seats.end() ? nullptr : found->get();
}

void KXRoomSSXLVideoStepOnePresenter::playGameStartTips() {
  for (const auto& seat : m_seats) {
    if (!seat->kanuid().empty()) seat->box().playGameStartTipAnimation();
  }
}

void KXRoomSSXLVideoStepOnePresenter::refreshSeatAndScoreUI() {
  const SeatFrames frames = SeatFrames::of(m_mode.pool());
  m_bar->gone(!frames.bar);
  m_box->height(frames.height);
  // Of the 13 more, 5.5 are the gap above the box, which leaves 7.5 below it.
  m_mode.updateBaseViewHeight(frames.height + AreaMore);
  teamScoreChangedRefresh();
  for (std::size_t i = 0; i < m_seats.size(); ++i) m_seats[i]->seatFrameAnimation(frames.seats[i]);
}

// Nobody's part gets too small for his score.
void KXRoomSSXLVideoStepOnePresenter::teamScoreChangedRefresh() {
  const Pool& pool = m_mode.pool();
  const double all = double(pool.redTeamScore + pool.blueTeamScore);
  // 900 of 1000 points would be 0.9 and is held at 0.85; without any points the sum is 0, and the
  // bar is split in half instead of dividing by it.
  const double part = std::clamp(all > 0 ? double(pool.redTeamScore) / all : 0.5, 0.15, 0.85);
  const double red = std::floor(SeatFrames::Width * part);
  m_red->width(red);
  // Blue takes what rounding left over, so the two parts fill the bar without a gap.
  m_blue->width(SeatFrames::Width - red);
  m_redScore->text(shortNumber(pool.redTeamScore));
  m_blueScore->text(shortNumber(pool.blueTeamScore));
}

}  // namespace kx::room
