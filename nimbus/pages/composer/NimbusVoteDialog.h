#pragma once
#include <optional>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/pages/composer/NimbusVoteMainView.h"
#include "platform/services/HostNavigator.h"

namespace kx::nimbus {

// The editor of a vote, above the page that asked for it.
class NimbusVoteDialog final : public Page {
 public:
  NimbusVoteDialog(PageHost& page, const NimbusSettings& settings);

 private:
  void close();

  NimbusContext m_nimbus;
  std::optional<NimbusVoteMainView> m_editor;
};

}  // namespace kx::nimbus
