/*
 * Lays the vote editor over a dimmed ground, hands it the setup from the page's parameters, and
 * drops the focus before it closes the page, whether the ground or the editor asks for it.
 */
#include "nimbus/pages/composer/NimbusVoteDialog.h"

#include "foundation/page/PageParams.h"
#include "platform/Host.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {

NimbusVoteDialog::NimbusVoteDialog(PageHost& page, const NimbusSettings& settings) : m_nimbus(page, settings) {
  HostView& ground = page.window().add<HostView>().fill().background(black(0.4)).onLeave([this] { close(); });
  m_editor.emplace(m_nimbus, ground, m_nimbus.params().find("voteInfo"), [this] { close(); });
}

void NimbusVoteDialog::close() {
  m_nimbus.page().window().dropFocus();
  m_nimbus.host().navigator.close(m_nimbus.page(), PageAnimation::BottomToTop);
}

}  // namespace kx::nimbus
