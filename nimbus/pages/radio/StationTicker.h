#pragma once
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::nimbus {

class NimbusContext;

// What a live station says of itself, one line at a time; each rolls away when the next one comes.
class StationTicker {
 public:
  StationTicker(HostView& place, NimbusContext& nimbus);
  void show(std::vector<Value> entries);

 private:
  void tick();
  HostView& write(const Value& entry);
  void writeAudience(HostView& line, const Value& audience);
  void writeMessage(HostView& line, const Value& message);

  NimbusContext& m_nimbus;
  std::vector<Value> m_entries;
  std::size_t m_at = 0;
  Ref<HostView> m_place, m_line;
  Lifetime m_life;
};

}  // namespace kx::nimbus
