/*
 * Gives cards that sell or show gifts two things they share: a purse that asks before coins are
 * spent, and a tile for one gift in a row. The purse holds a balance and compares each cost with
 * it. It takes no coins itself: the confirm button only runs what the caller passed, or leads to
 * the coin shop.
 */
#include "foundation/new_player/newPlayerParts.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/page/Gotos.h"
#include "foundation/sheet/cardParts.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx {

CoinPurse::CoinPurse(PageHost& page, double balance) : m_page(page), m_balance(balance) {
  page.window().onAppear(m_life, [this] { m_balance = double(m_page.host().user.balance); });
}

void CoinPurse::pay(int cost, std::function<void()> then) {
  const bool isPoor = m_balance < cost;
  const std::string question = "本次消费你需要支付" + std::to_string(cost) + "缇币，确认支付吗？";
  // Replaces the caller's action, so that the same confirm button leads to the shop. With a
  // balance of 50 a cost of 60 comes here and the purchase is not run; with exactly 60 it is.
  if (isPoor) then = [&page = m_page] { page.host().navigator.open(gotos::coinShop()); };
  m_alert.emplace(m_page);
  m_alert->title("提示").message(isPoor ? "缇缇币不足，是否充值？" : question).button("取消");
  m_alert->button("确定", m_life, std::move(then)).show();
}

void CoinPurse::close() {
  if (m_alert) m_alert->dismiss();
}

void addGiftTile(HostView& row, const Value& gift, const std::string& caption, Size size, std::string_view badge) {
  HostView& tile = row.add<HostView>().size(size.width, size.height).corner(12).background(white(0.16));
  tile.border(1, Gold.withAlpha(0.5));
  const double side = size.height - 28;
  tile.add<HostImageView>().image(gift["image"].text()).fit(PictureFit::Fit).size(side, side).centerX().top(5);
  HostLabel& name = tile.add<HostLabel>().text(caption).font(11).color(white(0.9)).align(Align::Center).lines(1);
  name.left(3).right(3).bottom(5);
  if (badge.empty()) return;
  HostLabel& mark = tile.add<HostLabel>().text(badge).font(10, Weight::Semibold).color(white());
  mark.background(Magenta).padding({5, 1, 5, 1}).corner(7).right(-4).top(-4);
}

}  // namespace kx
