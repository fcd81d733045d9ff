/*
 * Darkens the page below and shows a card with a title, an optional reason and a button. A tap on
 * the ground or the button closes the page. The card is built hidden and fades in after a short
 * wait.
 */
#include "nimbus/pages/chats/NimbusNoSpeaAlterView.h"

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/PageParams.h"
#include "nimbus/core/look.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {

NimbusNoSpeaAlterView::NimbusNoSpeaAlterView(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings) {
  page.window().background(black(0.4)).onTap([&page] { page.close(); });
  recordExposure(m_nimbus.host(), {.requireId = "16986", .page = "orbelle.home", .action = "content.mute"});
  addCard(page.window());
}

void NimbusNoSpeaAlterView::addCard(HostView& ground) {
  constexpr double Side = 30, Wait = 0.2, Coming = 0.15;
  PageHost& page = m_nimbus.page();
  HostLinearLayout& card = ground.add<HostLinearLayout>().left(Side).right(Side).centerY().corner(15).background(Box);
  // swallow() keeps taps on the card from reaching the ground, which would close the page.
  card.padding({20, 28, 20, 24}).contentGravity({Align::Center, Align::Start}).swallow().hidden();
  addText(card, "警告提示", 18, Ink, Weight::Medium);
  const std::string why = m_nimbus.params().text("contentText");
  // Without a reason the label is left out, and its margin with it.
  if (!why.empty()) addText(card, why, 14, Quiet).lines(0).lineSpacing(4).align(Align::Center).marginTop(14);
  HostView& button = card.add<HostView>().size(200, 44).corner(22).background(Brand).marginTop(24);
  addText(button, "确定", 15, white(), Weight::Medium).center();
  button.onTap([&page] { page.close(); });
  // The callback holds references to the page and the card, so it is tied to m_life and must not
  // outlast them.
  page.after(Wait, m_life, [&page, &card] {
    card.hidden(false);
    page.animate(card).alpha(0, 1).seconds(Coming).start();
  });
}

}  // namespace kx::nimbus
