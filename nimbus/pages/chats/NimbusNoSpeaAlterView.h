#pragma once
#include "nimbus/core/NimbusContext.h"
#include "platform/services/HostNavigator.h"

namespace kx::nimbus {

// Tells somebody why he may not speak for now, above the page on which he tried.
class NimbusNoSpeaAlterView final : public Page {
 public:
  NimbusNoSpeaAlterView(PageHost& page, const NimbusSettings& settings);

 private:
  void addCard(HostView& ground);

  NimbusContext m_nimbus;
  Lifetime m_life;
};

}  // namespace kx::nimbus
