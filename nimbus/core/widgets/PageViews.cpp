/*
 * Reports a page's visits to the host's statistics, as pairs of an enter and an exit. One record
 * serves all visits: appearing gives it a new page id and sends a copy, and disappearing sends a
 * copy that still bears this id, with the duration added. Either report is left out when the host
 * has no function for it.
 */
#include "nimbus/core/widgets/PageViews.h"

#include <cmath>
#include <random>

#include "nimbus/core/NimbusContext.h"
#include "platform/Host.h"
#include "platform/services/HostStatistics.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {

std::string createUUID() {
  constexpr std::string_view Characters = "0123456789abcdefghijklmnopqrstuvwxyz";
  std::random_device chance;
  std::uniform_int_distribution<std::size_t> any(0, Characters.size() - 1);
  std::string id;
  // Groups of 8, 4, 4, 4 and 12 characters with four dashes between them make 36 characters; an
  // empty `id` means that no dash is due yet.
  for (const int group : {8, 4, 4, 4, 12}) {
    if (!id.empty()) id += '-';
    for (int i = 0; i < group; ++i) id += Characters[any(chance)];
  }
  return id;
}

PageViews::PageViews(NimbusContext& nimbus, const Value& requireId, std::string_view page, const Value& args)
    : m_nimbus(nimbus),
      m_record(Value::map({{"require_id", requireId},
                           {"page", page},
                           {"is_back", false},
                           {"is_container", false},
                           {"args", args ? args : Value::map()}})) {
  nimbus.page().window().onAppear(m_life, [this] { appeared(); });
  nimbus.page().window().onDisappear(m_life, [this] { disappeared(); });
}

void PageViews::appeared() {
  m_record.set("page_id", createUUID());
  if (const auto& enter = m_nimbus.host().statistics.pageEnter) enter(m_record.copy());
  // Set after the report, so that the first enter says false and those after it say true.
  m_record.set("is_back", true);
  m_shownAt = std::floor(m_nimbus.host().unixTime());
}

void PageViews::disappeared() {
  // Both times are cut to whole seconds before they are subtracted: shown at 100.9 and left at
  // 103.1 gives 103 - 100 = 3, sent as 3000.
  const double seconds = m_shownAt > 0 ? std::floor(m_nimbus.host().unixTime()) - m_shownAt : 0;
  if (const auto& leave = m_nimbus.host().statistics.pageExit)
    leave(m_record.copy().set("duration", std::int64_t(seconds * 1000)));
}

}  // namespace kx::nimbus
