/*
 * Puts the full profile card on a page of its own. The constructor asks for the profile; an answer
 * leads to show, which dims the window and slides the card in, and none leads to close. Talking
 * opens the chat and then closes this page too.
 */
#include "nimbus/pages/profile/NimbusPersonMiniCardView.h"

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/PageParams.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/VelaWidgets.h"
#include "platform/Host.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {

NimbusPersonMiniCardView::NimbusPersonMiniCardView(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings), m_userId(m_nimbus.params().text("userId")) {
  page.window().onTap([&page] { page.close(); });  // until there is a card, nobody sees what takes his touches
  requestProfile(m_nimbus, m_userId, m_life, [this](const Value* profile) {
    if (profile) return show(*profile);
    close();
  });
}

void NimbusPersonMiniCardView::show(const Value& profile) {
  constexpr double Wait = 0.2, SlideTime = 0.15;
  PageHost& page = m_nimbus.page();
  page.window().background(black(0.4)).onTap([this] { close(); });
  m_card.emplace(page.window(), m_nimbus, true, [this] { talk(); });
  m_card->fillData(profile);
  // Filled but hidden for 0.2 seconds, then slid up from its own height in 0.15. fillData has to
  // come first, because his words change the height that the slide starts from.
  HostView& card = m_card->view().hidden();
  page.after(Wait, m_life, [this, &page, &card] {
    card.hidden(false);
    page.animate(card).y(m_card->height(), 0).seconds(SlideTime).start();
  });
  recordExposure(m_nimbus.host(), {.requireId = "18942",
                                   .page = "orbelle.home",
                                   .action = "content.profile_present",
                                   .args = Value::map({{"userId", profile["userId"].isText() ? profile["userId"] : ""},
                                                       {"source_page", m_nimbus.params().text("source")}})});
}

void NimbusPersonMiniCardView::talk() {
  // A refused user stays on the card: nothing is recorded, opened or closed.
  if (m_nimbus.user().isRefused()) return;
  recordTalk(m_nimbus, m_userId);
  const VelaWidgets& app = m_nimbus.app();
  app.openGoto(
      app.gotoNativeString("goto_nimbus_chat", Value::map({{"remoteId", m_userId}, {"source", "smart_card"}})));
  close();
}

void NimbusPersonMiniCardView::close() {
  // The dimming goes first, so that the closing animation doesn't carry it along.
  m_nimbus.page().window().background(clear());
  m_nimbus.host().navigator.close(m_nimbus.page(), PageAnimation::BottomToTop);
}

}  // namespace kx::nimbus
