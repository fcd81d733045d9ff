#pragma once
#include <functional>
#include <string_view>

#include "foundation/color/palette.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {

class PageHost;

// The bar at the top of a page: the way back, a title, and what the page puts at the right. It covers the phone's
// status bar too.
class NavigationBar : public Chained<NavigationBar, HostView> {
 public:
  static constexpr double Row = 44;
  static double heightOn(const PageHost& page);

  NavigationBar(PageHost& page, std::string_view title);

  NavigationBar& title(std::string_view text);
  NavigationBar& titleSize(double points);  // 18
  NavigationBar& titleColor(Color color);
  NavigationBar& subtitle(std::string_view text, double size = 12, Color color = Quiet);  // empty: none
  NavigationBar& backPicture(std::string_view address, std::string_view dark = {});
  NavigationBar& onBack(std::function<void()> handler);  // before the page closes
  NavigationBar& redPoint(bool shown);                   // over what stands at the right
  NavigationBar& line(bool shown = true);                // under the bar

  HostLinearLayout& right() const { return *m_right; }  // add to it from left to right

 private:
  void back();

  PageHost& m_page;
  Ref<HostView> m_row, m_line, m_point;
  Ref<HostView> m_wayBack;
  Ref<HostImageView> m_back;
  Ref<HostLabel> m_title, m_subtitle;
  Ref<HostLinearLayout> m_right;
  std::function<void()> m_onBack;
};

}  // namespace kx
