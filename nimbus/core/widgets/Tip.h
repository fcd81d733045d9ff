#pragma once
#include <functional>
#include <string_view>

#include "platform/views/HostView.h"

namespace kx {
class PageHost;
}

namespace kx::nimbus {

class NimbusContext;

// Lies over a page for some seconds and holds a few words. It takes no touch: the first one anywhere ends it, and does
// what it was meant to do.
class Tip final : public HostView {
 public:
  Tip(PageHost& page, double seconds, std::function<void()> ended = {});

 private:
  bool pressed() override;
  void end();

  const std::function<void()> m_ended;
};

// Once in a phone's life: a bubble over a button says what it is for. The phone remembers it under `key`.
struct ButtonTip {
  std::string_view key, text;
  double width = 194;
  Color ground = {78, 127, 255};
};
void showTipOnce(NimbusContext& nimbus, HostView& button, const ButtonTip& tip);

}  // namespace kx::nimbus
