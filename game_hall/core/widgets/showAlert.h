#pragma once
#include <functional>
#include <string>

#include "foundation/sheet/PopoverContainerView.h"

namespace kx::hall {

// A message that must be read, or a question with two answers.
struct Alert {
  std::string title, message;
  std::string confirm = "确定", cancel = {};  // without a text for "no" there is a cross in its place
  std::function<void()> confirmed = {};
  std::function<void()> cancelled = {};  // also by the cross, a tap beside the card and the back key
};
// By default above the whole page.
PopoverContainerView& showAlert(PageHost& page, HostView* layer, const Alert& alert);

}  // namespace kx::hall
