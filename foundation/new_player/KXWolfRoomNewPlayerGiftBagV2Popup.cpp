/*
 * Holds two views of a draw from a machine: one plays the film, the other offers what came out.
 * The first waits for a tap, or starts at once, and calls done when the film has been seen. The
 * second lists the drawn gifts and lets the user pay for them, or closes and asks for another
 * draw. Neither opens the other: that is left to the functions handed in, and a purchase comes
 * back through the isBought cell, which closes the card.
 */
#include <utility>

#include "foundation/api/keepCoins.h"
#include "foundation/api/sayLate.h"
#include "foundation/new_player/newPlayerPopups.h"
#include "foundation/toast/KZToast.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

// Package 1 plays twist_1.mp4 and costs 1; any other kind plays twist_2.mp4 and costs 3.
constexpr int Small = 1;  // the kind of package
constexpr std::string_view Packed = "礼包已收入囊中";
constexpr double ButtonHeight = 45;

}  // namespace

// ---- The machine

KXWolfRoomNewPlayerGiftBagV2Popup::KXWolfRoomNewPlayerGiftBagV2Popup(HostView& layer, const NewPlayerShop& shop,
                                                                     int package, bool atOnce,
                                                                     std::function<void()> done)
    : m_shop(shop),
      m_package(package),
      m_done(std::move(done)),
      m_machine(layer.add<HostSvgaPlayer>(shop.page).fill().touchable(false)),
      m_film(shop.page, shop.files, layer, filmInMiddle(shop.page)) {
  shop.page.window().onSizeChanged(m_life, [this](Size) { m_film.placeAt(filmInMiddle(m_shop.page)); });
  if (atOnce) {
    twist();
    return;
  }
  m_machine->fit(PictureFit::Fill).play("twist_machine");  // as large as in the film, also on a short phone
  m_button = addCardButton(layer, "免费扭一扭", [this] { pressed(); });
  m_button->marginTop(0).size(200, ButtonHeight).center().centerY(120 + ButtonHeight / 2);
}

void KXWolfRoomNewPlayerGiftBagV2Popup::pressed() {
  // Set by twist() and not cleared here: one view makes one turn, and later taps get only the
  // toast.
  if (m_turns) return KZToast(m_shop.page, "操作频繁", m_shop.toast);
  m_shop.pressed("niudan_twist");
  twist();
}

// Without a film nothing comes out.
void KXWolfRoomNewPlayerGiftBagV2Popup::twist() {
  m_turns = true;
  const std::string film =
      m_shop.resource(m_package == Small ? "custom/new_player/twist_1.mp4" : "custom/new_player/twist_2.mp4");
  m_film.play(
      film,
      [this](bool seen) {
        // A copy, because done may close the sheet and with it destroy this view and m_done while
        // the call still runs.
        if (const auto tell = m_done; seen) tell();
      },
      [this] {
        // Bound to m_life, so that nothing touches the machine if the view goes within that half
        // second.
        m_shop.page.after(0.5, m_life, [this] {
          m_machine->stop();
          m_machine->gone();
        });
      });
}

// ---- What came out

KXWolfRoomGiftBagBuyV2Popup::KXWolfRoomGiftBagBuyV2Popup(HostView& body, PopoverContainerView& sheet,
                                                         const NewPlayerShop& shop, const Value& drawn,
                                                         const Cell<bool>& isBought, std::function<void()> again,
                                                         Taken bought)
    : m_shop(shop),
      m_sheet(sheet),
      m_drawn(drawn),
      m_bought(std::move(bought)),
      m_purse(shop.page, drawn["balance"].num()) {
  // The cell is held by reference and must outlive the card.
  m_binder.watch([&isBought] { return isBought(); },
                 [this](bool now) {
                   if (!now) return;
                   m_purse.close();
                   m_sheet.dismiss();
                 });
  HostLinearLayout& column = addColumn(body).height(Dim::match());
  addCardText(column, "恭喜扭到好礼", 24, Gold, Weight::Bold);
  HostLinearLayout& gifts = column.add<HostLinearLayout>().across().gap(22).marginTop(18);
  HostLinearLayout& rewards = column.add<HostLinearLayout>().gap(22).marginTop(16);
  HostLinearLayout* line = nullptr;
  for (const Value& gift : drawn["gift"].items()) {
    const std::string name = gift["name"].text() + "*";
    if (gift["type"].num() == 0) {
      addGiftTile(gifts, gift, name + Value(gift["num"].num()).text(), {125, 110});
      continue;
    }
    // Rewards stand two to a line: five of them make lines of 2, 2 and 1. Gifts of type 0 went to
    // the upper row and don't count.
    if (!line || line->children().size() == 2) line = &rewards.add<HostLinearLayout>().across().gap(45);
    addGiftTile(*line, gift, name + Value(gift["day"].num()).text() + "天", {100, 90});
  }
  column.add<HostView>().weight(1);
  addCardButton(column, "收入囊中", [this] { buy(); });
  // The same rule as in buy(); the two must agree, or the card shows another price than it
  // charges.
  addCardText(column, std::to_string(drawn["package_type"].num() == Small ? 1 : 3) + "缇币", 12, white(0.7))
      .marginTop(5);
  HostLabel& other =
      addCardText(column, "再扭一次", 15, white()).size(220, 42).corner(21).border(1, white(0.5)).marginTop(10);
  other.onTap([this, again = std::move(again)] {
    m_shop.pressed("niudan_refresh");
    m_sheet.dismiss(false);
    again();
  });
  column.add<HostImageView>().image("new_player_steps").size(240, 44).marginTop(14);
}

void KXWolfRoomGiftBagBuyV2Popup::buy() {
  m_shop.pressed("niudan_buy");
  m_purse.pay(m_drawn["package_type"].num() == Small ? 1 : 3, [this] {
    // As the callback lives as long as the page, it copies what it uses and touches the sheet only
    // while the card is there.
    const auto told = [&page = m_shop.page, coins = keepCoins(m_shop.page.host()), look = m_shop.toast, drawn = m_drawn,
                       bought = m_bought, card = LifeSign(m_life), &sheet = m_sheet](const ApiReply& reply) {
      coins(reply);
      if (reply.isLost() && card.on()) sheet.dismiss();  // it may be his
      KZToast(page, reply.ok ? Packed : reply.message, look);
      // The whole draw is passed on, not just one gift; the receiver sets isBought, which closes
      // the card.
      if (reply.ok) bought(drawn);
    };
    const PageHost& page = m_shop.page;
    m_shop.api.call(m_shop.rows.buyPacked, {{"package_type", m_drawn["package_type"]}}, page.host().life(),
                    sayLate(page.host(), page.life(), Packed), page.life(), told);
  });
}

}  // namespace kx
