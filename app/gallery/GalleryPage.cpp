/*
 * Registers two pages with the host's navigator: a gallery with one wall per tab, and a note that
 * fits a full or a lower window. Registration only stores factories; a page is built when a
 * factory is called. The gallery takes both its tab titles and its pager cells from one table, so
 * an index means the same wall in each. The service string is handed down unchanged to the one
 * wall that uses it.
 */
#include "app/gallery/GalleryPage.h"

#include <string>
#include <utility>

#include "app/gallery/ChatWall.h"
#include "app/gallery/GridWall.h"
#include "app/gallery/ListWall.h"
#include "app/gallery/MessageWall.h"
#include "app/gallery/MotionWall.h"
#include "app/gallery/PictureWall.h"
#include "app/gallery/QueueWall.h"
#include "app/gallery/ReadyWall.h"
#include "app/gallery/RoomWidgetWall.h"
#include "app/gallery/SeatWall.h"
#include "app/gallery/SpaceWall.h"
#include "app/gallery/TextWall.h"
#include "app/gallery/WritingWall.h"
#include "app/gallery/look.h"
#include "app/gallery/pages.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostTabSegmentView.h"
#include "platform/views/HostViewPager.h"
#include "platform/views/PageWindow.h"

namespace kx::gallery {
namespace {

// Gives walls built from the page alone the signature the table needs; the unnamed string is
// dropped.
template <class Wall>
void make(HostCell& cell, PageHost& page, const std::string&) {
  cell.make<Wall>(page);
}
void makeReady(HostCell& cell, PageHost& page, const std::string& service) { cell.make<ReadyWall>(page, service); }

// The order here is the order of the tabs. A new wall needs only a row, as titles and page count
// are both taken from the table.
constexpr struct {
  std::string_view title;
  void (*make)(HostCell& cell, PageHost& page, const std::string& service);
} Walls[] = {
    {"文字", make<TextWall>},   {"图画", make<PictureWall>},    {"列表", make<ListWall>},
    {"网格", make<GridWall>},   {"输入", make<WritingWall>},    {"消息", make<MessageWall>},
    {"动画", make<MotionWall>}, {"房间", make<RoomWidgetWall>}, {"聊天", make<ChatWall>},
    {"麦序", make<QueueWall>},  {"座位", make<SeatWall>},       {"三维", make<SpaceWall>},
    {"备用", makeReady},
};

constexpr double TitleHeight = 52, TabHeight = 44;

}  // namespace

GalleryPage::GalleryPage(PageHost& page, const std::string& service) {
  PageWindow& window = page.window();
  window.background(Gradient{{Night, Dusk}, Gradient::TopToBottom});
  window.onAppear(page.life(), [&window] { window.statusBarLight(true); });
  // Everything is placed below the status bar: with a height of 24 the tabs start at 24 + 52 = 76
  // and the pager at 24 + 52 + 44 + 8 = 128.
  const double top = page.host().system.statusBarHeight;
  window.add<HostLabel>().text("画廊").font(26, Weight::Bold).color(white()).left(Side).top(top + 8);
  window.add<HostLabel>().text("常用的视图，都在这里工作").font(12).color(Quiet).right(Side).top(top + 22);

  HostViewPager& pager = window.add<HostViewPager>().left(0).right(0).top(top + TitleHeight + TabHeight + 8).bottom(0);
  HostTabSegmentView& tabs =
      window.add<HostTabSegmentView>().width(Dim::match()).height(TabHeight).top(top + TitleHeight);
  std::vector<std::string> titles;
  for (const auto& wall : Walls) titles.emplace_back(wall.title);
  tabs.titles(std::move(titles))
      .normalFontSize(15)
      .selectScale(1.2)
      .leftSpacing(Side - 2)
      .rightSpacing(Side)
      .tabSpacing(16);
  tabs.normalColor(white(0.55)).selectColor(white()).selectWeight(Weight::Semibold);
  const Ref<HostView> mark = makeRef<HostView>();
  mark->size(16, 3).corner(1.5).background(Pink).bottom(2);
  tabs.indicatorView(mark, 1.8);
  // The callback outlives this constructor, so it copies service, while page is held by reference
  // and must last as long as the pager.
  pager.tabs(page.life(), int(std::size(Walls)),
             [&page, service](HostCell& cell, int wall) { Walls[std::size_t(wall)].make(cell, page, service); });
  tabs.link(pager, true);
}

NotePage::NotePage(PageHost& page) {
  constexpr Color Paper{250, 248, 244}, Ink{40, 34, 30};
  PageWindow& window = page.window();
  // A window lower than the screen counts as half: it gets round top corners and leaves the status
  // bar as it was. One of equal height is a full page and sets dark status bar text.
  const bool half = window.size().height < page.host().system.screen.height;
  window.background(Paper).corner(half ? 16 : 0, Corners::Top);
  if (!half) window.onAppear(page.life(), [&window] { window.statusBarLight(false); });

  HostLinearLayout& note = window.add<HostLinearLayout>().left(40).right(40).centerY(-24).gap(14).contentGravity(
      {Align::Center, Align::Start});
  addFace(note, 56);
  // Takes the first child, which is the face just added; anything put into note before it would be
  // drawn on instead.
  showFace(*note.children().front(), "笺", 1);
  note.add<HostLabel>().text("便条").font(20, Weight::Semibold).color(Ink);
  addText(note, "每一页都有自己的窗口、时间和服务。\n关上它，它的一切就都结束了。", 15, Ink.withAlpha(0.7))
      .lines(0)
      .lineSpacing(8)
      .align(Align::Center);
  addPill(window, "关上", Ink).centerX().bottom(40).onTap([&page] { page.close(); });
}

}  // namespace kx::gallery

namespace kx {

void addGalleryPages(Host& host, const std::string& service) {
  // Copies service, since the factory may run long after the caller's string is gone.
  host.navigator.add("gallery",
                     [service](PageHost& page) { return std::make_unique<gallery::GalleryPage>(page, service); });
  host.navigator.add("gallery_note", [](PageHost& page) { return std::make_unique<gallery::NotePage>(page); });
}

}  // namespace kx
