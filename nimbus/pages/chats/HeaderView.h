#pragma once
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

class NimbusContext;

// With whom one talks: a card that leads to his profile.
class HeaderView : public Chained<HeaderView, HostLinearLayout> {
 public:
  HeaderView(NimbusContext& nimbus, const Value& profile);
  void updateName(std::string_view name) { m_name->text(name); }

 private:
  Ref<HostImageView> m_avatar;
  Ref<HostLabel> m_name;
  Lifetime m_life;
};

}  // namespace kx::nimbus
