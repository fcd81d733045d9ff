/*
 * Builds one dock button and keeps it in step with its DockItem. The constructor decides by
 * menuType which child views exist, and show then writes the item into them, both at first and
 * after each real change. The item is kept to tell whether an update changes anything.
 */
#include "game_room/parts/dock/KXWolfRoomCpnBottomBtnDockView.h"

#include <algorithm>

#include "foundation/widgets/safeClick.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

constexpr Color Red{255, 89, 89};
constexpr double LeastText = 25;

}  // namespace

KXWolfRoomCpnBottomBtnDockView::KXWolfRoomCpnBottomBtnDockView(PageHost& page, const DockItem& item,
                                                               std::function<void()> pressed)
    : m_lastTap(page.host().lastTap), m_item(item) {
  size(Side, Side).corner(Side / 2).background(black(0.3));
  onTap([this, &page, pressed = std::move(pressed)] {
    safeClick(page, *this);
    pressed();
  });
  // The input bar gets only a text. Its icon, red point and number stay null, which show relies
  // on.
  if (item.menuType == menuBottomItem::Item_InPut) {
    m_text = add<HostLabel>().font(13, Weight::Bold).left(0).right(0).centerY();
  } else {
    m_icon = add<HostImageView>().fit(PictureFit::Fit).center();
    addMarks();
  }
  show();
}

void KXWolfRoomCpnBottomBtnDockView::addMarks() {
  const auto addPill = [this](double fontSize, Weight weight, double height, Color ground) -> HostLabel& {
    return add<HostLabel>()
        .font(fontSize, weight)
        .align(Align::Center)
        .height(height)
        .padding({4, 0, 4, 0})
        .corner(6)
        .background(ground);
  };
  m_redPoint = add<HostView>().size(10, 10).corner(5).background(Red).right(0).top(0);
  m_num = addPill(9, Weight::Semibold, 12, Red).minWidth(12).right(-4).top(-2);
  m_text = addPill(8, Weight::Regular, 11, black(0.5)).centerX().bottom(0);
}

void KXWolfRoomCpnBottomBtnDockView::updateView(const DockItem& item) {
  // Skips the work for an equal item. A new one must be of the same kind, input bar or round
  // button, because the child views are not rebuilt; the dock ensures this by comparing types
  // first.
  if (item == m_item) return;
  m_item = item;
  show();
}

void KXWolfRoomCpnBottomBtnDockView::show() {
  // Others come and go beside it, and the room may offer another gift.
  m_lastTap.guard(*this, "dock " + std::to_string(int(m_item.menuType)) + " " + m_item.gift);
  m_text->text(m_item.menuText).color(white(m_item.faded ? 0.3 : 1)).hidden(m_item.menuText.empty());
  // The input bar ends here; m_icon stands for all the views that only round buttons have.
  if (!m_icon) return;
  // Measured after the new text is set, as the width depends on it. Short texts still get a pill
  // 25 points wide.
  m_text->width(std::max(LeastText, m_text->naturalWidth()));  // it may stick out of the button
  m_icon->image(m_item.menuIcon).size(m_item.menuIconWidth, m_item.menuIconWidth);
  m_redPoint->hidden(!m_item.redPoint);
  m_num->text(m_item.num).color(white()).hidden(m_item.num.empty());
}

}  // namespace kx::room
