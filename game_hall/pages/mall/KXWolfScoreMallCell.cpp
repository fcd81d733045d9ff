/*
 * Builds the views of one grid cell once and fills them again for whichever goods the cell has to
 * show. updateInfo keeps the goods in m_goods, sets what depends on kind, ownership and points,
 * and leaves a gift's stock and refill time to updateUI. Taps read m_goods when they happen, so a
 * reused cell acts on what it shows now.
 */
#include "game_hall/pages/mall/KXWolfScoreMallCell.h"

#include <cmath>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/pages/mall/MallActions.h"
#include "game_hall/pages/mall/mallCards.h"

namespace kx::hall {
namespace {

constexpr Color Pink{255, 51, 162};

}  // namespace

// The 45 are the grid's two side insets and the gap between its two columns, 15 each, and must
// change with them. A window of 375 gives a width of 165 and a picture height of 125; one of 390
// gives 172.5, cut to 172, and 130.
double KXWolfScoreMallCell::widthIn(double window) { return std::floor((window - 45) / 2); }
double KXWolfScoreMallCell::pictureHeightIn(double window) { return std::floor(widthIn(window) * 125 / 165); }

// Much starts hidden, because cells shown before the goods are known don't get an updateInfo. Some
// views share a place and rely on updateInfo to show just one: m_kind and m_gift, m_price and
// m_use.
KXWolfScoreMallCell::KXWolfScoreMallCell(HostView& cell, HallContext& hall, const MallActions& actions)
    : m_hall(hall), m_actions(actions) {
  const double width = widthIn(hall.width()), height = pictureHeightIn(hall.width());
  HostView& picture = cell.add<HostView>().size(width, height).corner(10).background({245, 246, 250}).top(0);
  m_picture = picture.add<HostImageView>().fill().corner(10);
  m_veil = picture.add<HostView>().fill().corner(10).background(black(0.5)).gone();
  m_stars = picture.add<StarStrip>().gone();
  m_stock = picture.add<HostLabel>().font(10, Weight::Medium).color(white()).height(18).corner(9).padding({8, 0, 8, 0});
  m_stock->right(8).top(8).gone();
  m_refill = picture.add<HostLabel>().font(10).left(8).bottom(8).gone();
  m_play = addCorner(picture, "play", [this] { m_actions.preview(m_goods); }).left(4);
  m_help = addCorner(picture, "help", [this] { explainGifts(m_hall.page()); }).right(4);

  m_name = cell.add<HostLabel>().font(14, Weight::Medium).color(Ink).maxWidth(width).top(height + 8).centerX();
  m_kind = cell.add<HostLabel>().font(12).color(Quiet).top(height + 29).centerX();
  m_gift = cell.add<HostLabel>().text("礼物").font(9).color(white()).background(Pink).corner(7).height(14);
  m_gift->padding({6, 0, 6, 0}).top(height + 30).centerX().gone();
  m_button = cell.add<HostView>().size(100, 32).corner(16).top(height + 52).centerX().gone().onTap([this] { press(); });
  m_price = m_button->add<AmountView>("points", 16, 13).center();
  m_use = m_button->add<HostLabel>().text("去使用").font(13, Weight::Bold).color(white()).center();
}

// The padding of 5 leaves a sign of 20 in a tap area of 30. The button stays hidden until
// updateInfo finds goods it suits.
HostView& KXWolfScoreMallCell::addCorner(HostView& picture, std::string_view icon, std::function<void()> action) {
  HostImageView& button = picture.add<HostImageView>().image(icon).size(30, 30).padding(Insets::all(5)).bottom(4);
  return button.onTap(std::move(action)).gone();
}

void KXWolfScoreMallCell::updateInfo(const Value& goods, double points) {
  m_goods = goods;
  const bool isGift = typeOf(goods) == GoodsType::Gift, isOwned = goods["status"].num() == 1;
  // Gifts count as payable here, since the server is asked about them on a tap. For other goods
  // not yet owned, a price of 100 with 80 points gives the grey button, which can still be
  // pressed.
  const bool canPay = isGift || isOwned || points >= Value(priceOf(goods)).num();
  m_picture->image(goods["list_pic"].text());
  m_stars->show(goods["star"].whole());
  m_name->text(goods["name"].text());
  m_kind->text(kindAndDays(goods)).gone(isGift);
  m_gift->gone(!isGift);
  m_play->gone(typeOf(goods) != GoodsType::Vehicle);
  m_help->gone(!isGift);
  m_button->gone(false).background(canPay ? Azure : Hairline);
  m_price->show(priceOf(goods), canPay ? white() : Quiet).gone(isOwned);
  m_use->gone(!isOwned);
  updateUI(isGift);
}

// A stock of 0 or less veils the picture of a gift. The refill time shows whenever seconds remain,
// even with stock left: 3725 seconds read as 01时02分05秒.
void KXWolfScoreMallCell::updateUI(bool isGift) {
  const std::int64_t left = m_goods["num"].whole(), seconds = m_goods["count_down"].whole();
  const bool isSoldOut = isGift && left <= 0;
  m_veil->gone(!isSoldOut);
  m_stock->text(isSoldOut ? "售罄" : "仅剩" + std::to_string(left) + "个").gone(!isGift);
  m_stock->background(isSoldOut ? white(0.4) : Pink);
  m_refill->text(refillText(seconds)).color(white(isSoldOut ? 0.65 : 1)).gone(!isGift || seconds <= 0);
}

// Owned goods lead to where they are used. Everything else goes to take, without a look at the
// points.
void KXWolfScoreMallCell::press() const {
  safeClick(m_hall.page(), *m_button);
  if (m_goods["status"].num() == 1) return m_hall.open(m_goods["goto_url"].text());
  m_actions.take(m_goods);
}

}  // namespace kx::hall
