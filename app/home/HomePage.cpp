/*
 * Draws the first screen: a background, a clock with the date, a row of icons and a hint. The
 * constructor builds it all once; after that only the two clock labels change, through the
 * pointers that addClock keeps. Tapping an icon opens its page through openKnownPage, so each icon
 * must name a page that knownPages has.
 */
#include "app/home/HomePage.h"

#include <memory>
#include <string>

#include "app/knownPages.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr HomeIcon Icons[] = {
    {"hall", "星沙夜局", "home_hall"},    {"room", "房间", "home_room"}, {"nimbus_feed", "小云穹", "home_nimbus"},
    {"nimbus", "电波广场", "home_waves"}, {"live", "直播", "home_live"},
};
constexpr double Side = 28, IconSide = 52, IconGap = 12;
constexpr std::string_view Weekdays[] = {"日", "一", "二", "三", "四", "五", "六"};

}  // namespace

std::span<const HomeIcon> homeIcons() { return Icons; }

HomePage::HomePage(PageHost& page) : m_page(page) {
  PageWindow& window = page.window();
  // The back key gets a handler that does nothing, which is what keeps this page in place.
  window.background(Color(18, 15, 48)).onBackKey(m_life, [] {});
  window.add<HostImageView>().image("background_night").fill();
  addClock();
  addIcons();
  window.add<HostLabel>().text(Hint).font(12).color(white(0.6)).centerX().bottom(44);
}

void HomePage::addClock() {
  m_time = &m_page.window().add<HostLabel>().font(64, Weight::Regular).color(white()).left(Side).top(90);
  m_day = &m_page.window().add<HostLabel>().font(15).color(white(0.8)).left(Side + 3).top(170);
  // Both labels must exist by now, since showTime writes to them.
  showTime();
}

void HomePage::showTime() {
  const Host& host = m_page.host();
  m_time->text(host.localDate("%H:%M"));
  // The way through stoi drops the leading zero, so "06" is shown as 6. For %w Sunday is 0, which
  // is why Weekdays begins with 日.
  m_day->text(std::to_string(std::stoi(host.localDate("%m"))) + "月" + std::to_string(std::stoi(host.localDate("%d"))) +
              "日 星期" + std::string(Weekdays[std::stoul(host.localDate("%w"))]));
  constexpr int Minute = 60;
  // Waits until the next full minute: 15 seconds at second 45, and 60 at second 0, so never zero.
  // Each call plans the next one, bound to m_life.
  m_page.after(Minute - int(host.unixTime()) % Minute, m_life, [this] { showTime(); });
}

void HomePage::addIcons() {
  HostLinearLayout& row = m_page.window().add<HostLinearLayout>().across().gap(IconGap).centerX().bottom(110);
  for (const HomeIcon& icon : Icons) {
    // The reference to the icon outlives this loop because Icons is static.
    HostView& place = row.add<HostView>().size(IconSide, IconSide + 24).onTap([this, &icon] {
      openKnownPage(m_page.host(), icon.page);
    });
    place.add<HostImageView>().image(icon.picture).size(IconSide, IconSide).top(0);
    place.add<HostLabel>().text(icon.title).font(12).color(white()).centerX().bottom(0);
  }
}

void addHomePage(Host& host) {
  host.navigator.add("home", [](PageHost& page) { return std::make_unique<HomePage>(page); });
}

}  // namespace kx
