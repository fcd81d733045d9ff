#pragma once
#include <optional>
#include <string>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/pages/profile/MiniProfileCard.h"
#include "platform/services/HostNavigator.h"

namespace kx::nimbus {

// Somebody in short, as a page that leaves the one below in sight. It is there when the service has said who he is, and
// goes when nobody knows.
class NimbusPersonMiniCardView final : public Page {
 public:
  NimbusPersonMiniCardView(PageHost& page, const NimbusSettings& settings);

 private:
  void show(const Value& profile);
  void talk();
  void close();

  NimbusContext m_nimbus;
  const std::string m_userId;
  std::optional<MiniProfileCard> m_card;
  Lifetime m_life;
};

}  // namespace kx::nimbus
