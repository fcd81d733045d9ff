/*
 * Shows an offer of gifts as a card with two faces, one to buy and one after buying. build() draws
 * either face from m_offer and m_isBought; the constructor calls it first, and it runs again when
 * that cell changes. A press goes through the purse to buy(), whose answer calls bought; the owner
 * of the cell then sets it, and the card turns to its second face. The countdown belongs to the
 * first face and closes the card at zero.
 */
#include <algorithm>
#include <utility>

#include "foundation/api/keepCoins.h"
#include "foundation/api/sayLate.h"
#include "foundation/new_player/newPlayerPopups.h"
#include "foundation/text/clockText.h"
#include "foundation/toast/KZToast.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr Color Red{255, 72, 96};

bool isMain(const Value& gift) { return gift["type"].num() == 0; }

// The last one counts when there are two.
Value mainOf(const Value& offer) {
  Value main;
  for (const Value& gift : offer["gift"].items()) {
    if (isMain(gift)) main = gift;
  }
  return main;
}

// Price times number, so 3 pieces at 5 cost 15; an offer without a main gift costs 10.
int costOf(const Value& offer) {
  constexpr int WithoutGift = 10;
  const Value gift = mainOf(offer);
  return gift ? int(gift["price"].num() * gift["num"].num()) : WithoutGift;
}

std::string counted(const Value& gift) { return gift["name"].text() + "*" + Value(gift["num"].num()).text(); }

// What the bag puts into the user's own.
std::string packedOf(const Value& offer) {
  const Value main = mainOf(offer);
  return (main ? counted(main) : "元宝*10") + "已放入您的背包";
}

}  // namespace

KXWolfRoomNewPlayerGiftBagPopup::KXWolfRoomNewPlayerGiftBagPopup(HostView& body, PopoverContainerView& sheet,
                                                                 const NewPlayerShop& shop, const Value& offer,
                                                                 const Cell<bool>& isBought, Taken bought)
    : m_shop(shop),
      m_sheet(sheet),
      m_offer(offer),
      m_isBought(isBought),
      m_bought(std::move(bought)),
      m_cost(costOf(offer)),
      m_column(addColumn(body)),
      m_countdown(shop.page),
      m_purse(shop.page, offer["balance"].num()) {
  // Shrinks the column on screens lower than 790: at 632 the scale is 0.8. It doesn't grow beyond
  // 1.
  shop.page.window().onSize(m_life, [this](Size screen) { m_column.scale(std::min(1., screen.height / 790)); });
  sheet.hookDismissOnTouchOutside([this] {
    if (!m_isBought()) m_shop.pressed("xinshou3");
    m_sheet.dismiss();
  });
  build();
  m_binder.watch([this] { return m_isBought(); },
                 [this] {
                   // Stopped before the redraw: a clock that ran on would show itself on the
                   // bought face and close the card at zero.
                   m_purse.close();
                   m_countdown.stop();
                   build();
                 });
  // Comes after build(), which creates the label that m_clock points to. Without a remaining time
  // no clock appears, and the card doesn't close by itself.
  if (const int seconds = int(offer["remain_time"].num()); seconds > 0 && !m_isBought()) {
    m_countdown.start(seconds, [this](int left) {
      m_clock->text(clockText(left)).gone(false);
      if (left == 0) m_sheet.dismiss();
    });
  }
}

void KXWolfRoomNewPlayerGiftBagPopup::build() {
  // The old label goes with the column, so m_clock has to be set anew below before a tick uses it.
  m_column.removeAll();
  const Value main = mainOf(m_offer);
  addCardText(m_column, m_isBought() ? "购买成功" : "新手特惠礼包", 24, Gold, Weight::Bold);
  m_clock = addCardText(m_column, "", 15, white(), Weight::Semibold)
                .padding({12, 3, 12, 3})
                .corner(12)
                .background(black(0.25));
  m_clock->marginTop(12).gone();

  HostLabel& line = addCardText(m_column, "", 15, white()).marginTop(14);
  if (m_isBought()) {
    line.text(packedOf(m_offer) + "\n快去房间送礼吧");
  } else {
    StyledText text("只需消耗");
    text.add(std::to_string(m_cost), Red, 22, Weight::Bold).add("缇币\n即可获价值");
    line.text(text.add(Value(m_offer["price"].num(999)).text(), Red, 22, Weight::Bold).add("缇币大礼包"));
  }
  if (main) {
    HostView& place = m_column.add<HostView>().marginTop(18);
    addGiftTile(place, main, counted(main), {124, 124}, m_isBought() ? "" : "买");
  }
  HostLinearLayout& extras = m_column.add<HostLinearLayout>().across().gap(10).marginTop(14);
  for (const Value& gift : m_offer["gift"].items()) {
    const std::string days = Value(gift["day"].num(1)).text() + "天";
    if (!isMain(gift)) addGiftTile(extras, gift, gift["name"].text(), {75, 70}, m_isBought() ? days : "送");
  }
  if (!m_isBought()) m_column.add<HostImageView>().image("new_player_steps").size(240, 44).marginTop(16);
  addCardButton(m_column, m_isBought() ? "立即收下" : "立即购买", [this] { pressed(); });
  if (!m_isBought()) addCardText(m_column, "(" + std::to_string(m_cost) + "缇币)", 12, white(0.7)).marginTop(6);
}

void KXWolfRoomNewPlayerGiftBagPopup::pressed() {
  m_shop.pressed(m_isBought() ? "xinshou2" : "xinshou1");
  if (m_isBought()) return m_sheet.dismiss();
  m_purse.pay(m_cost, [this] { buy(); });
}

// The offer may end, or the user go on, before the answer comes.
void KXWolfRoomNewPlayerGiftBagPopup::buy() {
  // What is needed after the card has gone is copied, as the callback hangs on the page's life and
  // not on the card's. The sheet is a reference and may be touched only while card.on().
  const auto told = [&page = m_shop.page, coins = keepCoins(m_shop.page.host()), look = m_shop.toast, offer = m_offer,
                     bought = m_bought, card = LifeSign(m_life), &sheet = m_sheet](const ApiReply& reply) {
    // Comes first, so that failed answers pass through it too.
    coins(reply);
    if (reply.isLost() && card.on()) sheet.dismiss();  // it may be his
    if (!reply.ok) return KZToast(page, reply.message, look);
    // An open card turns to its bought face and needs no toast.
    if (!card.on()) KZToast(page, packedOf(offer), look);
    const Value main = mainOf(offer);
    // An empty value tells the owner that there is no main gift to show.
    bought(main ? Value::map({{"icon", main["image"]}, {"num", main["num"]}}) : Value());
  };
  const PageHost& page = m_shop.page;
  m_shop.api.call(m_shop.rows.buyBag, {}, page.host().life(), sayLate(page.host(), page.life(), packedOf(m_offer)),
                  page.life(), told);
}

}  // namespace kx
