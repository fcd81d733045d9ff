#pragma once
#include <functional>
#include <string_view>

#include "platform/views/HostView.h"

namespace kx::room {

// A guide's bubble, hanging below an arrow at a spot. It covers `parent` and takes every tap; it lasts as long as this
// object.
class KXWolfBubblePopupView {
 public:
  KXWolfBubblePopupView(HostView& parent, Point at, std::string_view text, double width,
                        std::function<void()> tapped = {});

 private:
  Owned<> m_view;
};

}  // namespace kx::room
