/*
 * Offers the gift of the rich board or, failing that, of the charm board, in a popup from which it
 * can be sent. offer() checks that there is a gift and that its board hasn't been shown today,
 * asks the server for the product and then calls show(). Closing the rich popup offers the charm
 * one. Each board has its own remembered day and its own Sale.
 */
#include "game_room/parts/gifts/PrivilegeGifts.h"

#include <utility>

#include "foundation/color/palette.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

constexpr std::string_view Question = "kx_wolf_privilege_gift_tip_time";

}  // namespace

PrivilegeGifts::PrivilegeGifts(RoomContext& room, HostView& layer, std::string receiver, int giftListId)
    : m_room(room), m_layer(layer), m_receiver(std::move(receiver)), m_giftListId(giftListId) {
  // Only one board is begun here; after the rich one, close() goes on to the charm board.
  const bool isRich = !room.store().switches.getPrivilegeGiftRichInfo()["base_id"].text().empty();
  offer(isRich ? Board::Rich : Board::Charm);
}

void PrivilegeGifts::offer(Board board) {
  const RoomSwitches& switches = m_room.store().switches;
  const Value gift = board == Board::Rich ? switches.getPrivilegeGiftRichInfo() : switches.getPrivilegeGiftCharmInfo();
  // The enum's number is part of the stored key: "kx_wolf_privilege_gift2" for the rich,
  // "kx_wolf_privilege_gift1" for the charming. Other numbers would lose the remembered days.
  const std::string key = "kx_wolf_privilege_gift" + std::to_string(int(board));
  const auto wasShown = [this, key] {
    return m_room.host().preferences.get(key, "") == m_room.host().localDate("%Y-%m-%d");
  };
  // Asked before the request, to spare it when there is nothing to show.
  if (gift["base_id"].text().empty() || wasShown()) return;
  m_room.api().call(op::getGiftIdByBID, {{"base_id", gift["base_id"]}, {"category", m_giftListId}}, m_life,
                    [this, board, gift, key, wasShown](const ApiReply& reply) {
                      const std::string product = reply.data["product_id"].text();
                      // The day is checked again because the popup may have been shown while the
                      // request was on its way. An open popup is never replaced.
                      if (!reply.ok || product.empty() || wasShown() || m_popup) return;
                      show(board, gift, product);
                      // The day is stored only after the popup has been shown, so a failed request
                      // or an empty product doesn't use up today's offer.
                      m_room.host().preferences.set(key, m_room.host().localDate("%Y-%m-%d"));
                    });
}

void PrivilegeGifts::show(Board board, const Value& gift, const std::string& product) {
  // Serves both the cross and leaving the popup, so that either way is counted and leads on to the
  // next board.
  const auto closes = [this, board] { close(board); };
  m_popup = m_layer->add<HostView>().fill().background(black(0.4)).onLeave(closes);
  HostView& card = m_popup->add<HostView>().size(285, 300).center().corner(16).background(white()).swallow();
  card.add<HostLabel>().text("特权礼物").font(18, Weight::Semibold).color(Ink).centerX().top(22);
  HostView& cross = card.add<HostView>().size(44, 44).right(0).top(0).onTap(closes);
  cross.add<HostImageView>().image("close_gray").size(18, 18).center();

  StyledText text;
  text.add(board == Board::Rich ? "你已解锁富豪榜第一的特权礼物，在" : "你已解锁魅力榜第一的特权礼物，在");
  text.add("礼物面板--特权切页", Blue).add("，送一个看看吧~");
  HostLabel& words = card.add<HostLabel>().text(text).font(14).color({100, 100, 100}).lines(0).lineSpacing(4);
  words.align(Align::Center).left(24).right(24).top(56);
  card.add<HostImageView>().image(gift["icon"].text()).fit(PictureFit::Fit).size(72, 72).centerX().top(116);
  card.add<HostLabel>().text(gift["name"].text()).font(14, Weight::Medium).color(Ink).centerX().top(192);
  card.add<HostLabel>().text(gift["price"].text() + "缇币").font(12).color(Gold).centerX().top(213);

  HostView& button = card.add<HostView>().height(42).left(24).right(24).bottom(18).corner(21);
  button.background(Gradient{{{255, 92, 157}, Magenta}});
  button.add<HostLabel>().text("送一个看看").font(15, Weight::Medium).color(white()).center();
  m_room.host().lastTap.guard(button, "give " + product);  // his tap was for the panel
  // A board's Sale is made once and used again. Elements of a std::map stay where they are when
  // others are added, so the tap handler may keep the reference.
  Sale& sale = m_sales.try_emplace(board, m_room.page()).first->second;
  // This way out only removes the popup. It doesn't pass through close(), so it counts nothing and
  // offers no further board.
  sale.offerOn(*m_popup, [this] { m_popup.reset(); });
  button.onTap([this, &sale, gift, product] {
    m_room.api().DDStatistic("tequanliwutanchuang001");
    // The tap is counted even if there is no receiver or no valid gift list, but nothing is bought
    // then.
    if (m_receiver.empty() || m_giftListId <= 0) return;
    sale.buy(termsOf(m_room,
                     {.giftId = product,
                      .appId = m_giftListId,
                      .receiver = m_receiver,
                      .price = gift["price"].num(),
                      .refused = "网络请求失败，请稍后重试"},
                     Question));
  });
}

// The board of the charming has its turn after that of the rich.
void PrivilegeGifts::close(Board board) {
  m_room.api().DDStatistic("tequanliwutanchuang002");
  // Must come before offer(): the reply to the next request is dropped as long as m_popup is set.
  m_popup.reset();
  if (board == Board::Rich) offer(Board::Charm);
}

}  // namespace kx::room
