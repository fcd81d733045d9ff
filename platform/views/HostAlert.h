#pragma once
#include <functional>
#include <memory>
#include <string_view>

#include "platform/time/Lifetime.h"

namespace kx {

class PageHost;

// The phone's own question: a title, a message and up to three buttons. Any button closes it, then its action runs. The
// back key works as the button without an action, and taps beside the card do nothing.
class HostAlert {
 public:
  explicit HostAlert(PageHost& page);
  ~HostAlert();

  HostAlert& title(std::string_view title);
  HostAlert& message(std::string_view message);
  // From left to right. An empty text shows "确定".
  HostAlert& button(std::string_view text, const LifeSign& owner, std::function<void()> action);
  HostAlert& button(std::string_view text);

  void show();
  void dismiss();  // nothing when it is closed
  bool isShown() const;

 private:
  struct State;
  std::unique_ptr<State> m_state;
};

}  // namespace kx
