/*
 * Shows the second stage: seller and buyer at the two sides, their total heat between them, and a
 * bar that fills towards a 7-day and a 30-day goal. The constructor builds the panel; updateUI()
 * then fills it while the pool has a total, and otherwise leaves the last figures standing.
 * m_shown keeps the total of the former call and m_isMonthReached whether the far goal was met, so
 * that showProgress() can tell a change seen here from a state found on arrival.
 */
#include "game_room/modes/auction/KXRoomLRMMV2StepTwoView.h"

#include <algorithm>
#include <string>

#include "foundation/color/palette.h"
#include "foundation/page/leadOn.h"
#include "foundation/toast/KZToast.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "game_room/modes/auction/KXRoomLRMMV2GamePresenter.h"
#include "game_room/modes/auction/auctionLook.h"
#include "platform/values/Text.h"
#include "platform/views/HostAnimation.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr Size Panel{340, 236}, Progress{315, 40};
// The track leaves 23 free at both ends: 23 + 269 + 23 = 315, the width of the bar.
constexpr double Track = 269, TrackLeft = 23, Marker = 15, MarkerLeft = 16.5, GoalWidth = 66, LeastFill = 6;
constexpr Color PalePink{255, 214, 240, 0.7}, DealViolet{121, 46, 225};

HostView& addArea(HostView& panel, double width, bool atRight) {
  HostView& area = panel.add<HostView>().size(width, 145).top(0);
  return atRight ? area.right(0) : area.left(0);
}

HostView& addPanel(HostView& board) {
  HostView& panel = board.add<HostView>().size(Panel.width, Panel.height).centerX().top(5).corner(10);
  return panel.background(Gradient{{{86, 40, 176}, {46, 22, 110}}, Gradient::TopToBottom});
}

HostView& addMarker(HostView& bar) {
  HostView& marker = bar.add<HostView>().size(Marker, Marker).corner(Marker / 2).centerY().background(white(0.25));
  marker.add<HostView>().size(8, 8).corner(4).center().background({255, 120, 226});
  return marker;
}

}  // namespace

KXRoomLRMMV2StepTwoView::Partner::Partner(KXRoomLRMMV2GamePresenter& game, HostView& area,
                                          KXRoomLRMMV2HeadView::Seat seat)
    : head(game, area.add<HostView>().size(70, 70).centerX().top(20), 70, seat, AuctionStepTwo) {
  head.setHeadBgUrl("auction_ring");
  name = area.add<HostLabel>().font(13, Weight::Bold).color(white()).centerX().top(100);
  HostLinearLayout& heat = area.add<HostLinearLayout>().across().gap(3).centerX().top(119);
  heat.add<HostImageView>().image("hot").size(11, 11).centerY();
  value = heat.add<HostLabel>().font(12, Weight::Semibold).color(white(0.6)).centerY();
}

// Needs a player, as name and like_value are read straight from him. updateUI() calls it just when
// the pool has a total.
void KXRoomLRMMV2StepTwoView::Partner::show(const AuctionPlayer& player, bool hasMenu) {
  head.updateInfo(player);
  head.setMenu(hasMenu);
  name->text(cutText(player->name, 4, ".."));
  value->text(HBZShortNum(player->like_value));
}

KXRoomLRMMV2StepTwoView::KXRoomLRMMV2StepTwoView(KXRoomLRMMV2GamePresenter& game, HostView& board)
    : m_game(game),
      m_panel(addPanel(board)),
      m_partners{Partner(game, addArea(*m_panel, 120, false), KXRoomLRMMV2HeadView::Seat::Seller),
                 Partner(game, addArea(*m_panel, 120, true), KXRoomLRMMV2HeadView::Seat::Buyer)} {
  // The partners are added to m_panel, so the panel has to be initialised before them. Of the two
  // goals below, the month's column stays at the right, while the week's gets its place in
  // showProgress(), as it moves with the goal.
  buildMiddle(*m_panel);
  buildProgress(*m_panel);
  m_week = addGoal(*m_panel, "专属关系·7天", {white(), {186, 186, 186}});
  m_month = addGoal(*m_panel, "专属关系·30天", {{255, 244, 0}, {237, 146, 0}});
  m_month.column->right(2);
}

void KXRoomLRMMV2StepTwoView::buildMiddle(HostView& panel) {
  HostImageView& aura = panel.add<HostImageView>().image("auction_aura").size(136, 136).centerX().top(4);
  // Added after the partners, so it has to be sent behind them.
  aura.touchable(false).sendToBack();
  m_game.room()
      .page()
      .animate(aura)
      .rotate(0, 360)
      .seconds(12)
      .curve(Curve::Linear)
      .times(HostAnimation::Forever)
      .start();
  m_total = panel.add<HostLabel>().font(24, Weight::Semibold).color(white()).centerX().top(44);
  panel.add<HostLabel>().text("火爆值").font(12, Weight::Bold).color(PalePink).centerX().top(75);
  m_deal = panel.add<HostLabel>().text("成交").font(12, Weight::Medium).color(white()).align(Align::Center);
  m_deal->size(64, 35).centerX().top(100).corner(17.5).background(Gradient{{{255, 120, 170}, Magenta}});
  m_deal->onTap([this] {
    safeClick(m_game.room().page(), *m_deal, ButtonPause);
    m_game.decide();
  });
}

void KXRoomLRMMV2StepTwoView::buildProgress(HostView& panel) {
  HostView& bar = panel.add<HostView>().size(Progress.width, Progress.height).centerX().top(150).corner(10);
  bar.background(DealViolet);
  bar.add<HostView>().size(Track, 5).left(TrackLeft).centerY().corner(2.5).background(black(0.25));
  m_fill = bar.add<HostView>().height(5).left(TrackLeft).centerY().corner(2.5);
  m_fill->background(Gradient{{{229, 49, 255}, {255, 82, 203}}});
  m_glow = m_fill->add<HostView>().size(38, 5).right(0).corner(2.5).background(Gradient{{white(0), white(0.9)}});
  // Two markers stay at the ends; the third is moved to the week's goal by showProgress().
  addMarker(bar).left(MarkerLeft);
  addMarker(bar).right(MarkerLeft);
  m_marker = addMarker(bar);
}

KXRoomLRMMV2StepTwoView::Goal KXRoomLRMMV2StepTwoView::addGoal(HostView& panel, std::string_view name,
                                                               std::vector<Color> colors) {
  HostLinearLayout& column = panel.add<HostLinearLayout>().width(GoalWidth).top(195);
  HostLabel& heat = column.add<HostLabel>().font(12, Weight::Semibold).color(white(0.5)).centerX();
  column.add<HostLabel>().text(name).font(9).gradientText(std::move(colors)).centerX();
  return {column, heat};
}

// ---- Showing

void KXRoomLRMMV2StepTwoView::updateUI() {
  m_deal->gone(!m_game.isHost());
  const KXWolfRoomModeLRMMV2DataPool& pool = m_game.pool();
  const auto total = pool.totalRelationNum();
  if (total) {
    m_partners[0].show(pool.auctioneer, m_game.isAbove(*pool.auctioneer));
    m_partners[1].show(pool.bidder, m_game.isAbove(*pool.bidder));
    m_total->text(HBZShortNum(*total));
    showProgress(*total);
  }
  // Stored last, because showProgress() compares with the former total. A call without a total
  // clears it, and the next one counts as a first showing.
  m_shown = total;
}

// Only those who were there when it happened are told.
void KXRoomLRMMV2StepTwoView::showProgress(std::int64_t total) {
  const double week = m_game.pool().getRelationNum7(), month = m_game.pool().getRelationNum30();
  // At least 1, so that a month goal of 0 doesn't divide by zero. With week 1000 and month 4000,
  // weekAt is 0.25 * 269 = 67.25, and a total of 2000 fills 134.5.
  const double end = std::max(month, 1.), weekAt = week / end * Track;
  // A total of 0 still shows 6 of fill, and one past the goal stops at 269.
  const double filled = std::max(std::min(double(total) / end, 1.) * Track, LeastFill);
  m_week.heat->text(shortNum(week));
  m_month.heat->text(shortNum(month));
  m_marker->left(MarkerLeft + weekAt);
  // Centres the column under the marker: the bar starts 12.5 into the panel, the marker is 15 and
  // the column 66 wide, which gives 3.5 + weekAt, or 70.75 for a weekAt of 67.25.
  m_week.column->left((Panel.width - Progress.width + Marker - GoalWidth) / 2 + MarkerLeft + weekAt);
  m_fill->width(filled);
  // Appears once the fill is 6.5 past weekAt, so the least fill of 6 has no glow even with a week
  // goal of 0.
  m_glow->hidden(filled < LeastFill + 0.5 + weekAt);
  if (double(total) < end) return;
  const bool rises = m_shown && *m_shown != total;
  PageHost& page = m_game.room().page();
  // The toast needs a former total that differs and a page on top. The flag below is set in any
  // case, so a goal found already reached, or reached under another page, isn't announced later.
  if (rises && !m_isMonthReached && isOnTop(page)) KZToast(page, "30天专属关系成功解锁");
  m_isMonthReached = true;
}

}  // namespace kx::room
