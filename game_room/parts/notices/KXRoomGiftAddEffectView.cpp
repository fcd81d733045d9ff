/*
 * Floats a panel with two gifts over the room and sends one at a tap. updateData() fills the
 * places and starts one countdown for both; hideGiftView() slides the panel out and then calls
 * m_closed. A tap runs through send(), which fetches the product id once the sale lets it, and
 * pay(), which may have to wait before it asks about the price. These steps are bound to
 * gift.offer, so withdraw() can cut them off when the gift changes or the panel leaves.
 */
#include "game_room/parts/notices/KXRoomGiftAddEffectView.h"

#include <algorithm>
#include <utility>

#include "foundation/page/leadOn.h"
#include "foundation/question/QuestionCard.h"
#include "foundation/question/SpendConfirm.h"
#include "foundation/widgets/KXWolfRoomTouchMoveFloatButton.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/state/RoomInfo.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

// The width follows from the buttons: 10 + 56 + 9 + 56 + 10 = 141. Another button size needs
// another width.
constexpr double PanelWidth = 141, PanelHeight = 114, SlideTime = 0.25, Button = 56;
constexpr std::string_view AskedLast = "KX_whereIsMyHusbandLastAlertTime001";

}  // namespace

KXRoomGiftAddEffectView::KXRoomGiftAddEffectView(RoomContext& room, HostView& layer, std::function<void()> closed)
    : m_room(room), m_closed(std::move(closed)), m_countdown(room.page()) {
  // Worked out anew at each call, because the layer's width can change: at 375 points the panel
  // stands at 375 - 141 - 15 = 219. A panel that was dragged elsewhere stays where it is.
  const auto home = [&layer] { return Rect{layer.size().width - PanelWidth - 15, 100, PanelWidth, PanelHeight}; };
  auto& panel = layer.add<KXWolfRoomTouchMoveFloatButton>(room.page(), home());
  room.page().window().onSizeChanged(panel, [&panel, home](Size) {
    if (!panel.isMoved()) panel.moveHome(home());
  });
  m_panel = panel;
  panel.add<HostView>()
      .left(0)
      .right(0)
      .top(14)
      .bottom(0)
      .corner(16)
      .border(1, white(0.35))
      .background(Gradient{{{255, 86, 150}, {136, 72, 222}}, Gradient::TopLeftToBottomRight});
  panel.add<HostImageView>().image("heart").size(30, 30).centerX().top(0);
  for (int i = 0; i < int(m_gifts.size()); ++i) addGift(panel, i);
  HostView& close = panel.add<HostView>().size(30, 30).right(0).top(10).onTap([this] {
    // Only the user's own closing is remembered. A countdown that runs out calls hideGiftView()
    // without this.
    m_room.host().preferences.set(SweetPanelState, SweetPanelClosed);
    hideGiftView();
  });
  close.add<HostImageView>().image("close").size(12, 12).center();
  room.page().animate(panel).x(PanelWidth, 0).seconds(SlideTime).start();
}

void KXRoomGiftAddEffectView::addGift(HostView& panel, int number) {
  Gift& gift = m_gifts[std::size_t(number)];
  HostView& button = panel.add<HostView>().size(Button, Button).left(10 + number * (Button + 9)).bottom(12);
  gift.ring = button.add<KXWolfRoomCircleProgressView>(Button, Color{247, 215, 31}, 270).gone();
  button.add<HostView>().size(48, 48).corner(24).background({92, 32, 120}).center();
  gift.picture = button.add<HostImageView>().fit(PictureFit::Fit).size(38, 38).center();
  gift.sale.emplace(m_room.page());
  gift.sent.emplace(m_room.page().loop());
  gift.button = button;
  // The handler keeps a reference into m_gifts, which holds because a std::array doesn't move its
  // elements.
  button.onTap([this, &gift] { send(gift); });
  m_room.host().lastTap.guard(button, "gift");
}

void KXRoomGiftAddEffectView::updateData(const Value& gifts, const std::string& receiver) {
  if (gifts.empty()) return m_closed();
  const bool isSameReceiver = std::exchange(m_receiver, receiver) == receiver;
  int longest = 0;
  for (int i = 0; i < std::min(gifts.size(), int(m_gifts.size())); ++i) {
    const Value given = gifts[i];
    Gift& gift = m_gifts[std::size_t(i)];
    // A new price or receiver makes it another offer, even with the same id, so that a question
    // still open can't pay for something else.
    const bool isSame = isSameReceiver && sameId(gift.id, given["bid"]) && gift.price == given["price"].num();
    if (gift.id && !isSame) withdraw(gift);
    gift.id = given["bid"];
    gift.price = given["price"].num();
    gift.picture->image(given["icon"].text());
    const int expire = asInt(given["expire"]);
    gift.ring->gone(expire <= 0).clearProgress();
    // Both places share the longer time: with 30 and 60 seconds the panel stays for 60. If neither
    // has a time, it stays until it is closed.
    longest = std::max(longest, expire);
  }
  countDown(longest);
}

// Both rings fill in step.
void KXRoomGiftAddEffectView::countDown(int seconds) {
  m_countdown.stop();
  if (seconds <= 0) {
    for (const Gift& gift : m_gifts) gift.ring->gone();
    return;
  }
  m_countdown.start(seconds, [this, seconds](int left) {
    // With 45 of 60 seconds left, a quarter of the ring is filled.
    for (const Gift& gift : m_gifts) gift.ring->setProgress(1 - double(left) / seconds);
    if (left == 0) hideGiftView();
  });
}

void KXRoomGiftAddEffectView::hideGiftView() {
  // The countdown and a tap on the cross can both lead here; the second call must not start
  // another slide.
  if (std::exchange(m_isLeaving, true)) return;
  m_countdown.stop();
  for (Gift& gift : m_gifts) withdraw(gift);
  m_room.page()
      .animate(*m_panel)
      .x(0, PanelWidth)
      .seconds(SlideTime)
      .onEnd(m_life, [this](bool) { m_closed(); })
      .start();
}

// The next gift in its place is another thing, with a sale of its own. A gift that was sent already still arrives.
void KXRoomGiftAddEffectView::withdraw(Gift& gift) {
  // Ends the request for the product id and a payment that still waits for its moment, since both
  // hang on this lifetime.
  gift.offer.restart();
  gift.question.reset();
  gift.sale.emplace(m_room.page());
  gift.sale->withdraw();
  gift.sent->end();
}

void KXRoomGiftAddEffectView::send(Gift& gift) {
  constexpr std::string_view NotToOneself = "2";
  const KXWolfBridge& app = m_room.bridge();
  if (m_receiver == app.getCurrentKanuId() && app.getBusinessDataFromNative("kxwolf_can_send_self") == NotToOneself) {
    return m_room.toast("本模式下不支持自己给自己送礼", 2);
  }
  const int list = sweetGiftList(m_room);
  PaidGift paid{.appId = list, .receiver = m_receiver, .price = gift.price};
  gift.sale->buy({[this, &gift, list, paid](const Sale::Ended& ended) {
    m_room.api().call(op::getGiftIdByBID, {{"base_id", gift.id}, {"category", list}}, gift.offer,
                      [this, &gift, paid, ended](const ApiReply& reply) mutable {
                        paid.giftId = reply.data["product_id"];
                        // If the request fails or brings no id, the purchase stops here and
                        // nothing is paid.
                        if (reply.ok && !paid.giftId.text().empty()) pay(gift, paid, ended);
                      });
  }});
}

// The question about its price covers nothing that he has begun since.
void KXRoomGiftAddEffectView::pay(Gift& gift, const PaidGift& paid, const Sale::Ended& ended) {
  const auto send = [this, &gift, paid, ended] {
    // Guarded, so that a late payment doesn't raise the count on a button that shows another gift
    // by then.
    const auto paying = gift.offer.guard([&gift] { gift.sent->add(*gift.button); });
    // The payment itself lives as long as the room, not the offer or the panel. If a question was
    // opened, the gift owns its card, and withdraw() can take it away.
    if (QuestionCard* asked = sendGiftWithApi(m_room, paid, AskedLast, m_room.life(), ended, paying))
      gift.question = *asked;
  };
  if (isSpendSilent(m_room.page(), AskedLast)) return send();
  whenUndisturbed(m_room.page(), gift.offer, send);
}

}  // namespace kx::room
