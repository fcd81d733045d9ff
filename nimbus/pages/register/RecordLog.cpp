#include "nimbus/pages/register/RecordLog.h"

#include "foundation/logs/RecordUtils.h"
#include "nimbus/core/NimbusContext.h"
#include "platform/Host.h"
#include "platform/services/HostStatistics.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view Page = "orbelle.registration";

Value pageView() { return Value::map({{"require_id", "12068"}, {"page", Page}}); }

}  // namespace

void RecordLog::logPageExposure() const {
  if (const auto& enter = m_nimbus.host().statistics.pageEnter) enter(pageView());
}
void RecordLog::logPageExit() const {
  if (const auto& leave = m_nimbus.host().statistics.pageExit) leave(pageView());
}
void RecordLog::enter() const {
  recordClick(m_nimbus.host(), {.requireId = "12071", .page = Page, .action = "pop.enter"});
}
void RecordLog::produce() const {
  recordClick(m_nimbus.host(), {.requireId = "12070", .page = Page, .action = "window.produce_photo"});
}
void RecordLog::labelSelector(std::string_view question, std::string_view option) const {
  recordClick(m_nimbus.host(), {.requireId = "12189",
                                .page = Page,
                                .action = "window.suit_words",
                                .args = Value::map({{"type", question}, {"word", option}})});
}

}  // namespace kx::nimbus
