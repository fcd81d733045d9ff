/*
 * Turns steps of the registration into statistics. Page views go straight to the host's hooks,
 * while clicks share one path through click(), which adds the page's name. Nothing is stored
 * between calls.
 */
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
  // The hook may be unset, so it is tested before the call. Inside this line the name hides the
  // method enter().
  if (const auto& enter = m_nimbus.host().statistics.pageEnter) enter(pageView());
}
void RecordLog::logPageExit() const {
  if (const auto& leave = m_nimbus.host().statistics.pageExit) leave(pageView());
}
void RecordLog::enter() const { click("12071", "pop.enter"); }
void RecordLog::produce() const { click("12070", "window.produce_photo"); }
void RecordLog::labelSelector(std::string_view question, std::string_view option) const {
  click("12189", "window.suit_words", Value::map({{"type", question}, {"word", option}}));
}

void RecordLog::click(std::string_view requireId, std::string_view action, const Value& args) const {
  // The log id is left out: the test expects no "logid" at all in what is sent, not an empty one.
  recordClick(m_nimbus.host(), {.requireId = requireId, .page = Page, .action = action, .logId = {}, .args = args});
}

}  // namespace kx::nimbus
