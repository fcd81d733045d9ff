#pragma once
#include "nimbus/core/NimbusContext.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Value.h"

namespace kx {
struct Operation;
class HostView;
class PopoverContainerView;
}  // namespace kx

namespace kx::nimbus {

// Somebody in a radio show, with two buttons. What they say and do is the service's choice, for whoever looks.
class NimbusFMUserInfoDialog final : public Page {
 public:
  NimbusFMUserInfoDialog(PageHost& page, const NimbusSettings& settings);

 private:
  void show(const Value& person);
  void addButton(HostView& row, const Value& button, const Value& person);
  void act(const Value& button, const Value& person);
  void remove(const Operation& operation, std::string_view done);
  Value who() const;

  NimbusContext m_nimbus;
  bool m_isActing = false;
  Lifetime m_life;
};

}  // namespace kx::nimbus
