#pragma once
#include "nimbus/core/NimbusContext.h"
#include "nimbus/pages/radio/RadioShow.h"
#include "platform/services/HostNavigator.h"

namespace kx {
class HostView;
class PopoverContainerView;
}  // namespace kx

namespace kx::nimbus {

// What somebody may do with a radio show besides listening. Forms lie above the menu and take it away when they close.
class NimbusFMMoreDialog final : public Page {
 public:
  NimbusFMMoreDialog(PageHost& page, const NimbusSettings& settings);

 private:
  void addItem(HostView& row, RadioItem item);
  void chosen(RadioItem item);
  void openForm(std::string_view file, const Value& params) const;
  void askToForceClose();
  void forceClose();

  NimbusContext m_nimbus;
  bool m_isEnding = false;  // the show, by force
  Lifetime m_life;
};

}  // namespace kx::nimbus
