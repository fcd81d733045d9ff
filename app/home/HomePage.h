#pragma once
#include <span>
#include <string_view>

#include "platform/services/HostNavigator.h"
#include "platform/time/Lifetime.h"

namespace kx {

class HostLabel;

// The ways from the phone's first screen, which the window's menu offers too.
struct HomeIcon {
  std::string_view page, title, picture;  // the page as in `knownPages`
};
std::span<const HomeIcon> homeIcons();

// The phone's own first screen. It lies below all pages, and nothing closes it.
class HomePage : public Page {
 public:
  static constexpr std::string_view Hint = "Esc 返回上一页 · 右键或 F1 打开菜单";
  explicit HomePage(PageHost& page);

 private:
  void addClock();
  void addIcons();
  void showTime();

  PageHost& m_page;
  HostLabel* m_time = nullptr;
  HostLabel* m_day = nullptr;
  Lifetime m_life;
};

void addHomePage(Host& host);

}  // namespace kx
