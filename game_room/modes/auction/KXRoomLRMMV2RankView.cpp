/*
 * Shows who bids most and moves people between the top rows. updateRankData() is the way in: it
 * refreshes the hint, copies the pool's ranking and asks slide() whether somebody in a row changes
 * place. If not, draw() fills rows and followers at once; if so, the followers are drawn, the rows
 * move for 0.4 seconds and draw() comes after. m_isSliding holds back rankings that arrive
 * meanwhile, and the pool is read again at the end.
 */
#include "game_room/modes/auction/KXRoomLRMMV2RankView.h"

#include <string>
#include <utility>

#include "foundation/widgets/TipArrow.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "game_room/modes/auction/KXRoomLRMMV2GamePresenter.h"
#include "platform/views/HostAnimation.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double SlideSeconds = 0.4, RankHeight = KXRoomLRMMV2RankItemView::Height;
constexpr std::size_t Rows = KXRoomLRMMV2Define::SeatedBidders;
constexpr Color Plum{96, 28, 92}, Rose{255, 190, 222};

AuctionPlayer at(const std::vector<AuctionPlayer>& bidders, std::size_t place) {
  return place < bidders.size() ? bidders[place] : nullptr;
}

}  // namespace

KXRoomLRMMV2RankView::KXRoomLRMMV2RankView(KXRoomLRMMV2GamePresenter& game, HostView& place) : m_game(game) {
  place.size(Whole.width, Whole.height);
  HostView& rows = place.add<HostView>().fill();
  for (std::size_t i = 0; i < Rows; ++i) m_rows[i] = std::make_unique<KXRoomLRMMV2RankItemView>(game, rows, int(i) + 1);
  buildFollowers(place);
  buildHint(place);
}

// ---- Building

void KXRoomLRMMV2RankView::buildFollowers(HostView& place) {
  // With three rows the strip begins at 182, and its 43 end at 225, the height of Whole; a change
  // to one of these numbers touches the others.
  HostView& row =
      place.add<HostView>().size(141, 43).left(34).top(RankHeight * Rows + 2).corner(12).background(white(0.06));
  for (std::size_t i = 0; i < m_followers.size(); ++i) m_followers[i] = addFollower(row, int(i));
  HostView& more = row.add<HostView>().size(28, Dim::match()).right(0).onTap([this] {
    m_game.room().api().DDStatistic("newpaimai004", "");
    m_game.showV2AuctionRank();
  });
  more.add<HostImageView>().image("arrow_right").size(14, 14).center();
}

KXRoomLRMMV2RankView::Follower KXRoomLRMMV2RankView::addFollower(HostView& row, int place) {
  // Seats stand 36 apart, at 6, 42 and 78, and carry the numbers 4 to 6. The tap keeps the index
  // in the ranking and not the person, so tapFollower() finds whoever holds that place at that
  // moment.
  HostView& seat = row.add<HostView>().size(28, 28).left(6 + place * 36).top(7).corner(14).background(white(0.1));
  seat.border(1, white(0.2)).onTap([this, at = Rows + std::size_t(place)] { tapFollower(at); });
  seat.add<HostImageView>().image("user").size(16, 16).center();
  Follower follower;
  follower.avatar = seat.add<HostImageView>().size(22, 22).corner(11).center();
  HostLabel& number = seat.add<HostLabel>().text(std::to_string(place + 4)).font(8, Weight::Medium).color(white(0.9));
  number.align(Align::Center).size(14, 9).corner(4.5).background(black(0.55)).centerX().bottom(-4);
  follower.count =
      seat.add<HostLabel>().font(7, Weight::Bold).color(Plum).background(Rose).corner(5).padding({4, 1, 4, 1});
  follower.count->centerX()
      .top(-6)
      .touchable(false)
      .add<TipArrow>(TipArrow::Down, Rose)
      .size(7, 3)
      .centerX()
      .bottom(-3);
  return follower;
}

// At the upper right corner: what the best bidder lacks for the second stage, or that it can begin.
void KXRoomLRMMV2RankView::buildHint(HostView& place) {
  // This hint and the label for the unlocked stage share one corner, half of their 15 above the
  // edge; showHint() hides at least one of them.
  HostLinearLayout& hint = place.add<HostLinearLayout>().across().gap(2).height(15).right(0).top(-7.5).corner(7.5);
  hint.background(Color(38, 20, 84, 0.92)).border(0.5, white(0.25)).padding({7, 0, 7, 0}).touchable(false);
  m_missing = hint.add<HostLabel>().font(8).color(white(0.6)).centerY();
  m_gift = hint.add<HostImageView>().size(15, 15).fit(PictureFit::Fit).centerY();
  hint.add<HostLabel>().text("解锁第二阶段").font(8).color(white(0.6)).centerY();
  m_hint = hint;
  HostLabel& unlocked =
      place.add<HostLabel>().text("第二阶段已解锁").font(8, Weight::Bold).color(Plum).align(Align::Center);
  unlocked.size(66, 15).right(0).top(-7.5).corner(7.5).background(Gradient{{{255, 226, 150}, {255, 176, 214}}});
  m_unlocked = unlocked.touchable(false);
}

// ---- Showing

// Rankings that come while rows slide are looked at when these have arrived: only the latest counts.
void KXRoomLRMMV2RankView::updateRankData() {
  showHint();
  const Bidders bidders = m_game.pool().rankInfo;
  // An empty ranking doesn't wait for a running slide: with the flag down, slide() finds nobody
  // and draw() frees the rows at once.
  if (bidders.empty()) {
    m_slides.restart();
    m_isSliding = false;
  }
  if (m_isSliding) return;
  if (!slide(bidders)) return draw(bidders);
  m_isSliding = true;
  drawFollowers(bidders);
  m_game.room().page().after(SlideSeconds, m_slides, [this, bidders] {
    // Lowered first, or the updateRankData() below would stop at the flag. Once draw() has put
    // these bidders in their rows, an unchanged ranking makes slide() false and the chain ends.
    m_isSliding = false;
    draw(bidders);
    updateRankData();
  });
}

void KXRoomLRMMV2RankView::showHint() {
  const auto missing = m_game.pool().getUnLockStep2GiftNumDiff();
  // No answer hides both labels, 0 shows the unlocked one, more than 0 the hint.
  m_hint->hidden(!missing || missing->amount == 0);
  m_unlocked->hidden(!missing || missing->amount > 0);
  if (!missing) return;
  m_missing->text("还差" + shortNum(missing->amount) + (missing->isHeat ? "火爆值" : "个"));
  m_gift->image(m_game.pool().auctionData->shownIcon()).gone(missing->isHeat);
}

// True: somebody is on his way from the row that shows him to another.
bool KXRoomLRMMV2RankView::slide(const Bidders& bidders) {
  bool slides = false;
  for (std::size_t to = 0; to < Rows; ++to) {
    const AuctionPlayer bidder = at(bidders, to);
    for (std::size_t from = 0; bidder && from < Rows; ++from) {
      // Compares with the heads as they are now, so slide() must come before draw(). Who rises
      // from the followers has no row to start from and appears with draw().
      if (from == to || bidder->kanuid.empty() || m_rows[from]->head().kanuid() != bidder->kanuid) continue;
      // From the third row to the first: (0 - 2) * 60 = -120, which is upwards.
      const double way = (double(to) - double(from)) * RankHeight;
      m_rows[from]->view().bringToFront();
      m_game.room().page().animate(m_rows[from]->view()).y(0, way).seconds(SlideSeconds).start();
      slides = true;
    }
  }
  return slides;
}

void KXRoomLRMMV2RankView::draw(const Bidders& bidders) {
  for (std::size_t i = 0; i < Rows; ++i) {
    // A row belongs to a fixed rank, so it goes back to its own place before it gets the new
    // bidder. Without this it would stay where the slide took it.
    clearAnimations(m_rows[i]->view());
    m_rows[i]->view().shift({});
    m_rows[i]->updateView(at(bidders, i));
  }
  drawFollowers(bidders);
}

void KXRoomLRMMV2RankView::drawFollowers(const Bidders& bidders) {
  for (std::size_t i = 0; i < m_followers.size(); ++i) {
    const AuctionPlayer bidder = at(bidders, Rows + i);
    const Follower& follower = m_followers[i];
    follower.avatar->image(bidder ? m_game.room().bridge().pictureUrl(bidder->avatar) : "").hidden(!bidder);
    follower.count->text(bidder ? shortNum(bidder->num) : "").hidden(!bidder || bidder->num <= 0);
    follower.count->width(follower.count->naturalWidth());  // wider than the head below it
  }
}

void KXRoomLRMMV2RankView::tapFollower(std::size_t place) const {
  if (const AuctionPlayer bidder = at(m_game.pool().rankInfo, place)) return m_game.onClickHeadIcon(*bidder);
  m_game.room().toast("参与竞拍，才能上座哦", 2);
}

}  // namespace kx::room
