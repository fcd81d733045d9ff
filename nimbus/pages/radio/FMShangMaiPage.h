#pragma once
#include <set>
#include <string>
#include <vector>

#include "nimbus/core/NimbusContext.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostTableView.h"

namespace kx::nimbus {

// Who would like to speak in a radio show. Its host lets them on, one by one.
class FMShangMaiPage final : public Page {
 public:
  FMShangMaiPage(PageHost& page, const NimbusSettings& settings);

 private:
  void build();
  void requestQueue();
  void shangMaiAction(const Value& applicant);
  void reload();

  NimbusContext m_nimbus;
  std::vector<Record> m_applicants;
  std::set<std::string> m_asked;  // those for whom the service has not answered yet
  Ref<HostView> m_empty;
  Ref<HostTableView> m_table;
  Lifetime m_life;
};

}  // namespace kx::nimbus
