#pragma once
#include <string_view>

#include "nimbus/core/NimbusContext.h"
#include "platform/services/HostNavigator.h"

namespace kx {
class HostView;
}

namespace kx::nimbus {

// What became of a radio show, for the one who hosted it.
class FMFinishedView final : public Page {
 public:
  FMFinishedView(PageHost& page, const NimbusSettings& settings);

 private:
  void fillCard(HostView& card, const Value& summary);

  NimbusContext m_nimbus;
};

}  // namespace kx::nimbus
