/*
 * Sets up a window with a bar and an empty body, and reports its appearing and disappearing from
 * one record, so that both carry the same id and page name.
 */
#include "nimbus/pages/profile/meteorPage.h"

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NavView.h"
#include "platform/Host.h"
#include "platform/services/HostStatistics.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {

HostView& buildMeteorPage(NimbusContext& nimbus, const LifeSign& owner, std::string_view title,
                          std::string_view requireId, std::string_view name) {
  PageWindow& window = nimbus.page().window();
  const Host& host = nimbus.host();
  const Value record = Value::map({{"require_id", requireId}, {"page", name}});
  // The callbacks run after this function has returned, so they hold the record by value. Each
  // report gets its own copy, and a receiver that changes it doesn't spoil the next.
  window.background(Paper).onAppear(owner, [&window, &host, record] {
    window.statusBarByLook();
    if (const auto& enter = host.statistics.pageEnter) enter(record.copy());
  });
  window.onDisappear(owner, [&host, record] {
    if (const auto& leave = host.statistics.pageExit) leave(record.copy());
  });
  window.add<NavView>(nimbus.page()).titleText(title);
  return window.add<HostView>().left(0).right(0).top(host.system.statusBarHeight + NavView::Height).bottom(0);
}

}  // namespace kx::nimbus
