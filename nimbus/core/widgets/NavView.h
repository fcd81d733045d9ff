#pragma once
#include <functional>
#include <string_view>

#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {
class PageHost;
}

namespace kx::nimbus {

// The bar at the top of a page: the way back, a title and one button. Its ground fades apart from the title, for pages
// that begin with a picture.
class NavView : public Chained<NavView, HostView> {
 public:
  static constexpr double Height = 44;  // below the status bar
  explicit NavView(PageHost& page);

  NavView& titleText(std::string_view text);
  NavView& titleAlpha(double alpha);
  NavView& groundAlpha(double alpha);
  NavView& lightText();  // over a dark picture
  NavView& onBack(std::function<void()> instead);
  NavView& backIcon(std::string_view icon);  // in place of the arrow
  NavView& backText(std::string_view text, std::function<void()> action);
  NavView& hideBack();
  NavView& rightText(std::string_view text, std::function<void()> action);
  NavView& rightImage(std::string_view icon, std::function<void()> action, double size = 24);

 private:
  Ref<HostView> m_ground, m_bar, m_back, m_right;
  Ref<HostImageView> m_arrow, m_icon;
  Ref<HostLabel> m_title, m_word;
};

}  // namespace kx::nimbus
