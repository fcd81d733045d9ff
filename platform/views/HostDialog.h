#pragma once
#include <functional>
#include <memory>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {

class PageHost;

// Content above its page, on a dim ground. It can be shown again after it was closed, and several may lie on top of
// each other. When this object ends, the dialog closes without `onGone`.
class HostDialog {
 public:
  explicit HostDialog(PageHost& page);
  ~HostDialog();

  HostView& content() const;                // place and size are its own; touches on it never reach the ground
  HostDialog& gravity(Gravity place);       // centred by default
  HostDialog& dim(double alpha);            // 0.5 by default
  HostDialog& cancelable(bool cancelable);  // by the back key and a tap beside the content; on by default
  HostDialog& unasked();                    // opens by itself, so it leaves the keyboard up
  // Called once for every way of closing: `dismiss`, the back key, a tap beside it.
  HostDialog& onGone(const LifeSign& owner, std::function<void()> handler);

  void show();
  void dismiss();
  bool isShown() const;

 private:
  struct State;
  std::unique_ptr<State> m_state;
};

// For a card on a ground that fills the page. On short phones it stands higher while somebody writes, so that the
// keyboard covers none of its buttons.
void leaveKeyboard(const PageHost& page, HostView& card);

}  // namespace kx
