#pragma once
#include <functional>
#include <string_view>

#include "platform/views/HostView.h"

namespace kx {
class PageHost;
}

namespace kx::nimbus {

class NimbusContext;

// A few words above a page for some seconds. It takes no touch: the first touch anywhere closes it, and still does what
// the user meant.
class Tip final : public HostView {
 public:
  Tip(PageHost& page, double seconds, std::function<void()> ended = {});

 private:
  bool pressed() override;
  void end();

  PageHost& m_page;
  const std::function<void()> m_ended;
};

// Explains a button in a bubble above it, once on each phone: the phone remembers it under `key`.
struct ButtonTip {
  std::string_view key, text;
  double width = 194;
  Color ground = {78, 127, 255};
};
void showTipOnce(NimbusContext& nimbus, HostView& button, const ButtonTip& tip);

// That worries can be told. Each feed has a colour of its own for it.
void showHelpTip(NimbusContext& nimbus, HostView& button, Color ground);

}  // namespace kx::nimbus
