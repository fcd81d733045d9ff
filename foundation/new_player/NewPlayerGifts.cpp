/*
 * Opens the new player's cards and holds the state they share. The cells m_claimed, m_isBagBought
 * and m_isDrawBought are set by callbacks once the server has agreed, and the open cards watch
 * them. m_hasBag and m_hasMachine allow one bag and one machine at a time; they are set before the
 * request and must be cleared on every way out. Bag and machine wait until the user is
 * undisturbed; then a sheet is opened, registered through keep() and filled.
 */
#include "foundation/new_player/NewPlayerGifts.h"

#include <cmath>
#include <utility>

#include "foundation/api/ServiceClient.h"
#include "foundation/new_player/newPlayerPopups.h"
#include "foundation/page/LocalSave.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/page/leadOn.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/toast/KZToast.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/TextStore.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

const Gradient NightGift{{{112, 66, 214}, {52, 30, 120}}, Gradient::TopToBottom};

}  // namespace

PopoverContainerView& NewPlayerGifts::keep(PopoverContainerView& card, std::function<void()> gone) {
  // The list refers to cards without owning them, so each must leave it when it disappears. That
  // happens before gone(), which may lead to another card.
  m_cards.emplace_back(card);
  return card.didDisappear(m_life, [this, &card, gone = std::move(gone)] {
    std::erase_if(m_cards, [&card](const auto& open) { return open.get() == &card; });
    if (gone) gone();
  });
}

void NewPlayerGifts::openRewardUI(const Value& task, int seconds, Taken claimed) {
  PopoverContainerView& card = keep(openCenterCard(m_shop.page, &m_shop.layer(), {}));
  card.panel().minHeight(375);
  // Forgets the last claim, so that the new card doesn't find its own task already claimed.
  m_claimed = Value();
  fillCard<KXWolfRoomNewPlayerRewardPopup>(card, m_shop, task, seconds, m_claimed,
                                           Taken(m_life.guard([this, task, claimed](const Value& next) {
                                             // This makes the card close through its watcher.
                                             m_claimed = task["task_id"];
                                             if (claimed) claimed(next);
                                           })));
  setLocalSaveValue(m_shop.page.host().preferences, "WolfGameNewPlayerPopup", 1);
}

// ---- The bag

void NewPlayerGifts::showPopupGiftBag(std::optional<int> seconds, Taken bought) {
  if (std::exchange(m_hasBag, true)) return;
  m_isBagBought = false;
  m_shop.pressed(m_shop.bagAsked);
  m_shop.api.call(m_shop.rows.bag, {}, m_life, [this, seconds, bought = std::move(bought)](const ApiReply& reply) {
    if (reply.ok) {
      Record offer = reply.data.copy();
      if (seconds) offer.set("remain_time", *seconds);
      // Kept as a point in time: with 60 left at 1000 the offer ends at 1060, and a user who is
      // free at 1020 sees 40.
      const double ends = m_shop.page.now() + offer["remain_time"].num();
      return whenUndisturbed(m_shop.page, m_life, [this, offer, ends, bought] { offerBag(offer, ends, bought); });
    }
    KZToast(m_shop.page, reply.message, m_shop.toast);
    m_hasBag = false;
    showOwned();
  });
}

// Its time runs on while it waits for the user.
void NewPlayerGifts::offerBag(Record offer, double ends, const Taken& bought) {
  // No remaining time means an offer without a clock, so it can't run out while waiting.
  if (offer["remain_time"].num() <= 0) return showBag(offer, bought);
  // Rounded to a whole number: 0.4 left becomes 0, and the bag isn't shown.
  const double left = std::round(ends - m_shop.page.now());
  if (left > 0) return showBag(offer.set("remain_time", left), bought);
  m_hasBag = false;
  showOwned();
}

void NewPlayerGifts::showBag(const Value& offer, const Taken& bought) {
  m_shop.pressed("xinshou6");
  PopoverContainerView& sheet =
      keep(openSheet(m_shop.page, &m_shop.layer(), AnimationDirection::Center).ground(black(0.7)), [this] {
        m_hasBag = false;
        showOwned();
      });
  HostLinearLayout& panel = sheet.panel();
  panel.marginLeft(15).marginRight(15).minHeight(590).corner(24).background(NightGift);
  panel.padding({20, 28, 20, 24}).contentGravity({Align::Center, Align::Center});
  // The 30 are the two margins of 15: a column of 375 gives 345.
  m_shop.page.window().onSize(
      panel, [&panel, &page = m_shop.page](Size) { panel.maxWidth(ScreenMetrics::of(page).column - 30); });
  fillCard<KXWolfRoomNewPlayerGiftBagPopup>(sheet, m_shop, offer, m_isBagBought,
                                            Taken(m_life.guard([this, offer, bought](const Value& gift) {
                                              m_isBagBought = true;
                                              bought(offer);
                                              // While the bag is open showOwned() returns at once,
                                              // and the gift waits for the sheet to disappear. If
                                              // the bag has closed before the answer, the gift is
                                              // shown here.
                                              m_owned = gift;
                                              showOwned();
                                            })));
}

void NewPlayerGifts::showOwned() {
  if (m_hasBag || !m_owned) return;
  // Emptied first, so that a gift is shown once.
  const Value gift = std::exchange(m_owned, {});
  if (m_shop.owned) m_shop.owned(gift);
}

// ---- The machine

void NewPlayerGifts::showPopupGiftBagV2(Taken bought) {
  // Tested before m_bought is replaced, so that a machine already under way keeps its callback.
  // twist() tests again, as the buying card calls it directly.
  if (m_hasMachine) return;
  m_bought = std::move(bought);
  twist(false);
}

// What comes out is known before anything moves. It waits for whoever has begun something else meanwhile.
void NewPlayerGifts::twist(bool atOnce) {
  if (std::exchange(m_hasMachine, true)) return;
  m_isDrawBought = false;
  m_shop.api.call(m_shop.rows.twist, {}, m_life, [this, atOnce](const ApiReply& reply) {
    if (!reply.ok) {
      m_hasMachine = false;
      return KZToast(m_shop.page, reply.message, m_shop.toast);
    }
    whenUndisturbed(m_shop.page, m_life, [this, drawn = reply.data, atOnce] { showMachine(drawn, atOnce); });
  });
}

void NewPlayerGifts::showMachine(const Value& drawn, bool atOnce) {
  m_shop.pressed("niudan_show");
  HostView* layer = atOnce ? nullptr : &m_shop.layer();
  PopoverContainerView& sheet = keep(openSheet(m_shop.page, layer, AnimationDirection::Center).ground(black(0.4)),
                                     [this] { m_hasMachine = false; });
  sheet.panel().background(clear());
  sheet.hookDismissOnTouchOutside([this, &sheet] {
    m_shop.pressed("niudan_close");
    sheet.dismiss(false);
  });
  const auto done = m_life.guard([this, &sheet, drawn] {
    // The card opens while the machine's sheet still stands; m_hasMachine is cleared only when
    // that sheet disappears.
    showPopupGiftBagBuy(drawn);
    sheet.dismiss(false);
  });
  HostCell& machine = sheet.add<HostCell>("machine").height(Dim::match()).centerX();
  m_shop.page.window().onSize(machine, [&sheet, &machine, &page = m_shop.page](Size) {
    const ScreenMetrics screen = ScreenMetrics::of(page);
    sheet.panel().size(screen.column - 60, screen.height / 2);
    machine.width(screen.column);
  });
  machine.make<KXWolfRoomNewPlayerGiftBagV2Popup>(m_shop, int(drawn["package_type"].num()), atOnce, done);
}

void NewPlayerGifts::showPopupGiftBagBuy(const Value& drawn) {
  if (m_isDrawBought()) return;
  PopoverContainerView& card = keep(
      openCenterCard(m_shop.page, nullptr, {.width = 320, .turnedAway = [this] { m_shop.pressed("niudan_close"); }}));
  // An upper bound: on a low screen the card fills the height less its margins of 15.
  const double height = drawn["package_type"].num() == 1 ? 581 : 680;
  card.panel().height(Dim::match()).maxHeight(height).marginTop(15).marginBottom(15).corner(24).background(NightGift);
  fillCard<KXWolfRoomGiftBagBuyV2Popup>(card, m_shop, drawn, m_isDrawBought,
                                        std::function<void()>(m_life.guard([this] { twist(true); })),
                                        Taken(m_life.guard([this](const Value& taken) {
                                          // Makes the card close through its watcher. Unlike the
                                          // bag's gift, the first gift of the draw then goes
                                          // straight to owned, without waiting for the card to
                                          // disappear.
                                          m_isDrawBought = true;
                                          if (m_bought) m_bought(taken);
                                          if (const Value gift = taken["gift"][0]; gift && m_shop.owned)
                                            m_shop.owned(gift);
                                        })));
}

}  // namespace kx
