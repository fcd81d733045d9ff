/*
 * Offers the user an invitation to hold hands that came in the page's parameters. The
 * HandInvitation event starts check, which drops what needs no question and asks the server about
 * the rest; a flag of 1 leads to show. The yes goes out through accept, which brings the sheet
 * back if its reply is lost. The same activity and inviter are sent in both requests.
 */
#include <string>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/page/AppBridge.h"
#include "foundation/page/PageParams.h"
#include "foundation/page/leadOn.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/PersonRows.h"
#include "game_hall/pages/home/HomeLayers.h"
#include "game_hall/pages/home/popupCard.h"
#include "game_hall/pages/home/popupParts.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"

namespace kx::hall {
namespace {

constexpr std::string_view Shown = "KXCurrentMarryTimeID";  // the last invitation; the room goes by it too

class HandPart final : public HomePart {
 public:
  HandPart(HallContext& hall, const HomeLayers& layers) : m_hall(hall), m_layer(layers.high) {
    hall.events().on<HandInvitation>(m_life, [this](const HandInvitation&) { check(); });
  }

 private:
  // The server knows whether the invitation still stands.
  void check() {
    if (!m_hall.params().find("m_ext").isMap()) return;
    const std::string activity = m_hall.mExt("activity_id").text(), from = m_hall.mExt("kanuid").text();
    const std::string self = m_hall.app().getCurrentKanuId();
    // Invitation, inviter and user in a row: id 12 from 70 to 95 gives "127095". With the user in
    // it, another account on the same phone is still asked.
    const std::string key = m_hall.mExt("id").text("0") + from + self;
    TextStore& kept = m_hall.host().preferences;
    // Nobody is asked about an invitation of his own, nor twice in a row about the same one.
    if (activity.empty() || from.empty() || from == self || kept.get(Shown, "0") == key) return;
    // The time is the end of the invitation; one that ends this very second is already over.
    if (m_hall.mExt("time").num() <= m_hall.host().unixTime()) return;
    const Value asked = Value::map({{"activity_id", activity}, {"rekanuid", from}});
    m_hall.api().call(op::handQuery, asked, m_life, [this, &kept, key, asked](const ApiReply& reply) {
      if (!reply.ok || reply.data["flag"].num() != 1) return;
      m_hall.showWith(reply, m_life, [this, &kept, key, asked] {
        // Noted as the sheet opens, not when the answer comes, so an invitation that never got its
        // turn is not marked as shown.
        kept.set(Shown, key);
        show(asked);
      });
    });
  }

  // Nobody knows whether the yes was heard, and the invitation is offered only once.
  void accept(const Value& asked) {
    m_hall.api().call(op::handInvite, asked, m_life, [this, asked](const ApiReply& reply) {
      // A refusal by the server ends the matter. A lost reply goes straight to show, because check
      // would stop at the key kept under Shown.
      if (reply.isLost()) whenUndisturbed(m_hall.page(), m_life, [this, asked] { show(asked); });
    });
  }

  void show(const Value& asked) {
    PopoverContainerView& sheet = openSheet(m_hall.page(), &m_layer, AnimationDirection::Center).ground(black(0.6));
    // A stray touch beside the card would otherwise lose an invitation that check does not offer
    // again.
    sheet.disableDismissOnTouchOutside();
    HostLinearLayout& card = sheet.panel().size(315, 302).corner(18).padding({20, 24, 20, 10});
    card.background(Gradient{{{255, 122, 170}, {150, 84, 240}}, Gradient::TopToBottom});
    card.contentGravity({Align::Center, Align::Start});
    card.add<HostImageView>().image("love_heart").size(84, 84);
    addCardText(card, m_hall.mExt("name").text() + "向你发出了牵手邀请，\n 是否想与TA牵手？", 14, white())
        .marginTop(16);
    addPopupButton(m_hall, card, "接受邀请",
                   [this, &sheet, asked] {
                     m_hall.appLogClick("womenyuehuiba10");
                     // accept copies what was asked into its callback, so the reply may come after
                     // the sheet has gone.
                     accept(asked);
                     sheet.dismiss();
                   })
        .color(Magenta)
        .background(white())
        .marginTop(22);
    HostLabel& cancel = addCardText(card, "取消", 14, white(0.8)).size(200, 40).marginTop(4);
    cancel.onTap([&sheet] { sheet.dismiss(); });
  }

  HallContext& m_hall;
  HostView& m_layer;
  Lifetime m_life;
};

}  // namespace

HomePartPtr makeHandPart(HallContext& hall, const HomeLayers& layers) {
  return std::make_unique<HandPart>(hall, layers);
}

}  // namespace kx::hall
