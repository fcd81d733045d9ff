/*
 * Offers two popups in answer to events of the hall: a weekly invitation to turn messages on, and
 * a card about the person whose message led to the page. Each goes into its own slot as a function
 * that gets a layer, builds the sheet there and returns it, so the building can wait until the
 * slot's turn. The card needs a good reply of the server first, and a page opened from the message
 * box with a target skips it and is led straight on.
 */
#include <cmath>
#include <string>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "foundation/page/messageBoxSwitch.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/PersonRows.h"
#include "game_hall/pages/home/PopupSlot.h"
#include "game_hall/pages/home/popupCard.h"
#include "game_hall/pages/home/popupParts.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr std::string_view MessageBoxOfferedAt = "kx_wolf_message_box_popup_time";
// In seconds: 7 days * 86400.
constexpr double Week = 604800;

enum Message : int { Congratulation = 1, Gift = 3 };

// The empty target is tested first and outweighs the type: a Gift without goto_url reads 确定 and
// not 去领取. A type other than the two named ones falls through to the last line, where any sex but
// "M" gives 去找她.
std::string buttonOf(const Value& card, int type) {
  if (card["goto_url"].text().empty()) return "确定";
  if (type == Congratulation) return "去恭喜";
  if (type == Gift) return "去领取";
  return card["sex"].text() == "M" ? "去找他" : "去找她";
}

class MessageBoxPart final : public HomePart {
 public:
  explicit MessageBoxPart(HallContext& hall) : m_hall(hall), m_switch(hall), m_message(hall) {
    hall.events().on<MessageSwitchIsOff>(m_life, [this](const MessageSwitchIsOff&) { popupMessageSwitchByTime(); });
    hall.events().on<MessageBoxAsked>(m_life, [this](const MessageBoxAsked& asked) { showPopupMessageBox(asked); });
  }

 private:
  // Once a week, counted from the offer: it may wait behind other popups.
  void popupMessageSwitchByTime() {
    TextStore& kept = m_hall.host().preferences;
    const double now = std::floor(m_hall.host().unixTime());
    // With nothing kept the difference is the whole unix time, so a first offer goes through. An
    // offer kept at 1,000,000 bars the next one until 1,604,800, when the difference equals Week
    // and is no longer below it.
    if (now - Value(kept.get(MessageBoxOfferedAt, "0")).num() < Week) return;
    kept.set(MessageBoxOfferedAt, Value(std::int64_t(now)).text());
    m_switch.offer([this](HostView& layer) -> PopoverContainerView& { return openSwitch(layer); });
  }

  PopoverContainerView& openSwitch(HostView& layer) {
    // A tap beside this card must not close it, because the offer has already used up the week.
    PopoverContainerView& sheet = openPopup(m_hall, layer, {.closesOutside = false});
    HostLinearLayout& card = sheet.panel();
    HostView& plate = card.add<HostView>().size(112, 112).corner(56).background({238, 243, 255});
    plate.add<HostImageView>().image("bell_dark").size(56, 56).center();
    addCardText(card, "开启消息通知", 18, Ink, Weight::Semibold).marginTop(20);
    addCardText(card, "快来接收来自你亲密好友的消息吧", 14, PopupQuiet).marginTop(8);
    addPopupButton(m_hall, card, "开启提醒", [this, &sheet] {
      // Closing is left to this callback, so a press alone doesn't take the sheet away before the
      // switch has reported its new state.
      turnMessageBoxOn(m_hall.host(), m_life, [this, kept = Ref<PopoverContainerView>(sheet)](const Value& now) {
        m_hall.events().post(MessageSwitchChanged{int(now.num())});
        m_hall.appLogClick("box001");
        kept->dismiss();
      });
    });
    addPopupCancel(sheet, "下次再说");
    return sheet;
  }

  // The page that the message opened is built again when the server's tabs come, and asks anew.
  void showPopupMessageBox(const MessageBoxAsked& asked) {
    // Sets the flag and reads its old value in one step, so a second event that comes while the
    // first request is under way sends nothing.
    if (std::exchange(m_hasAsked, true)) return;
    m_hall.api().call(op::getMessageBoxInfo,
                      {{"rekanuid", asked.kanuid}, {"type", asked.type}, {"relation", asked.relation}}, m_life,
                      [this, type = int(asked.type.num())](const ApiReply& reply) {
                        // A failed reply lifts the bar again and the next MessageBoxAsked may try
                        // once more. After a good one it stays for the life of this part.
                        m_hasAsked = reply.ok;
                        if (reply.ok) came(reply.data, type);
                      });
  }

  // Who taps a message in the app's own box wants to go on at once.
  void came(const Value& card, int type) {
    const std::string target = card["goto_url"].text();
    // Both conditions are needed: from "IM-Box" but without a target the reply still goes on to
    // the card. The wait is bound to m_life and holds its own copy of the target.
    if (m_hall.params().text("source") == "IM-Box" && !target.empty())
      return m_hall.page().after(0.2, m_life, [this, target] { leadOn(m_hall.page(), target); });
    // A reply that names nobody has no card to show.
    if (card["kanuid"].text().empty()) return;
    m_message.offer(
        [this, card, type](HostView& layer) -> PopoverContainerView& { return openMessage(layer, card, type); });
  }

  PopoverContainerView& openMessage(HostView& layer, const Value& message, int type) {
    PopoverContainerView& sheet = openPopup(m_hall, layer);
    HostLinearLayout& card = sheet.panel();
    addPopupFace(card, message["avatar"].text(), 156);
    addCardText(card, message["name"].text(), 18, Ink, Weight::Semibold).marginTop(18);
    HostLabel& words = addCardText(card, message["text"].text(), 14, PopupQuiet).marginTop(8);
    // The text follows the width of the column: 375 leaves it 215, which is 100 less than the 315
    // that openPopup allows the card.
    m_hall.page().window().onSize(words, [this, &words](Size) { words.maxWidth(m_hall.column() - 160); });
    addPopupButton(m_hall, card, buttonOf(message, type), [this, &sheet, target = message["goto_url"].text()] {
      m_hall.open(target);
      sheet.dismiss();
    });
    // Congratulation and Gift have the main button alone. The other types also get a way to
    // decline.
    if (type != Congratulation && type != Gift) addPopupCancel(sheet, "取消");
    return sheet;
  }

  HallContext& m_hall;
  PopupSlot m_switch, m_message;
  bool m_hasAsked = false;
  // Declared last and so destroyed first, ahead of the slots and the flag that the callbacks bound
  // to it use.
  Lifetime m_life;
};

}  // namespace

HomePartPtr makeMessageBoxPart(HallContext& hall, const HomeLayers&) { return std::make_unique<MessageBoxPart>(hall); }

}  // namespace kx::hall
