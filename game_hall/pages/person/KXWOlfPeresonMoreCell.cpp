/*
 * Lays out the functions it is given as a grid of icons with names, and remembers each function
 * with its red dot. updateView rebuilds everything, while showRedDots only decides again which
 * dots are hidden, so it can be called alone when the news has changed.
 */
#include "game_hall/pages/person/KXWOlfPeresonMoreCell.h"

#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/pages/person/personItems.h"
#include "platform/Host.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::hall {
namespace {

constexpr int Columns = 4;
constexpr double GridMargin = 25, Top = 35, AcrossGap = 35, DownGap = 10;

}  // namespace

KXWOlfPeresonMoreCell::KXWOlfPeresonMoreCell(HallContext& hall, const RedDotNews& news) : m_hall(hall), m_news(news) {
  width(Dim::match()).padding({0, 0, 0, GridMargin + hall.app().homeBarHeight()});
  add<HostLabel>().text("更多功能").font(12, Weight::Bold).color(Ink).left(15).top(0);
  m_grid = add<HostView>().left(GridMargin).right(GridMargin).top(Top);
}

void KXWOlfPeresonMoreCell::updateView(const Value& functions) {
  m_grid->removeAll();
  // Has to be emptied together with the grid, because addFunction takes the next position from its
  // size.
  m_dots.clear();
  for (const Value& function : functions.items()) addFunction(function);
  showRedDots();
}

void KXWOlfPeresonMoreCell::addFunction(const Value& function) {
  const int at = int(m_dots.size());
  // 155 is two margins of 25 and three gaps of 35. A hall 375 wide gives cells of 55 × 72, and the
  // sixth (at = 5) stands at left 90, top 82.
  const double width = (m_hall.width() - 155) / Columns, height = width + 17;
  HostView& view = m_grid->add<HostView>().size(width, height);
  view.left(at % Columns * (width + AcrossGap)).top(at / Columns * (height + DownGap));
  // Holds its own copy of function, since the tap comes long after the loop in updateView.
  view.onTap([this, function, &view] {
    safeClick(m_hall.page(), view);
    openPersonItem(m_hall, function);
  });
  HostView& icon = view.add<HostView>().size(32, 32).top((width - 32) / 2).centerX();
  icon.add<HostImageView>().image(function["icon"].text()).fill().fit(PictureFit::Fit);
  HostView& dot = icon.add<HostView>().size(10, 10).corner(5).background({255, 59, 48}).right(-4).top(-4);
  view.add<HostLabel>().text(function["name"].text()).font(12).color(Ink).bottom(0).centerX();
  m_dots.push_back({function, Ref<HostView>(dot)});
}

void KXWOlfPeresonMoreCell::showRedDots() const {
  for (const Dot& dot : m_dots) dot.view->hidden(!hasFunctionNews(dot.function, m_news, m_hall.host().preferences));
}

}  // namespace kx::hall
