#pragma once
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::nimbus {

class NimbusContext;

// The screen on which waves are received and thrown: a quiet light that whirls while the service is asked.
class AttractionMainView {
 public:
  struct Actions {
    std::function<void()> receive, publish;
  };
  AttractionMainView(HostView& parent, NimbusContext& nimbus, Actions actions);

  void updateInfo(const Value& config);  // the price, the prompt; from now on waves can be received
  void startSlave(bool isFree);
  void revert();

 private:
  void buildGround(HostView& parent) const;
  void buildLights(HostView& parent);
  void buildPrice(HostView& parent);
  void buildPublish(HostView& parent);
  void showPrice(const Value& config);
  void receiving(bool on);

  NimbusContext& m_nimbus;
  const Actions m_actions;
  Ref<HostSvgaPlayer> m_idle, m_whirl;
  Ref<HostLinearLayout> m_price;
  Ref<HostView> m_middle, m_bottom;
  Ref<HostLabel> m_start, m_receiving, m_prompt, m_publish;
  Lifetime m_life;
};

}  // namespace kx::nimbus
