#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/views/HostLabel.h"
#include "platform/views/HostScrollView.h"

namespace kx {

class PageHost;

// For a screen 375 points wide; everything grows with the screen.
struct HelpLook {
  double imageWidth = 245, marginTop = 30, marginDown = 28.5;
  double dialogWidth = 315, dialogHeight = 500;
  Gravity gravity{Align::Center, Align::Center};
  Insets margin;
};

// A card with pictures that explain something, one under another.
class HelpDialog {
 public:
  explicit HelpDialog(PageHost& page, const HelpLook& look = {});

  void setTitle(std::string_view title);  // also while it shows; empty: none
  void setOnDissmissCallback(std::function<void()> dismissed) { m_onDismissed = std::move(dismissed); }

  void show(const std::vector<std::string>& pictures, HostView* parent = nullptr);  // over the whole page by default
  void dismiss();
  bool isShowing() const { return bool(m_mask); }

 private:
  PageHost& m_page;
  const HelpLook m_look;
  double m_scale = 1;
  std::string m_title;
  std::function<void()> m_onDismissed;
  Owned<HostView> m_mask;
  Ref<HostLabel> m_titleLabel;
  Ref<HostScrollView> m_scroll;
};

}  // namespace kx
