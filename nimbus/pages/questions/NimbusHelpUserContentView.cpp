/*
 * Puts a worry on a sheet made of an edge picture and a scrolling part below it. The views are
 * built once; fillData changes what they show, and the window's size callback sets both heights
 * through fit.
 */
#include "nimbus/pages/questions/NimbusHelpUserContentView.h"

#include "nimbus/core/NimbusContext.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {

NimbusHelpUserContentView::NimbusHelpUserContentView(HostView& parent, NimbusContext& nimbus, double partOfScreen,
                                                     Color paper)
    : m_partOfScreen(partOfScreen) {
  m_view = parent.add<HostLinearLayout>();
  m_edge = m_view->add<HostImageView>().image("nimbus_letter_edge", "nimbus_letter_edge_dark");
  m_edge->width(Dim::match()).background(paper);
  m_scroll = m_view->add<HostScrollView>().width(Dim::match()).indicator(false);
  // Only the bottom is rounded, since the edge picture adjoins the top.
  m_scroll->background(paper).corner(10, Corners::Bottom).clip();
  HostLinearLayout& column = m_scroll->add<HostLinearLayout>().width(Dim::match()).padding({0, 20, 0, 20});
  m_author = std::make_unique<InfoView>(column, nimbus, nullptr);
  m_author->contentView->gone();
  m_text = std::make_unique<WorryText>(column, nimbus);
  // The constructor sets neither height itself; both come from fit.
  nimbus.page().window().onSize(m_life, [this](Size screen) { fit(screen); });
}

void NimbusHelpUserContentView::fit(Size screen) {
  // Keeps the edge at 345 to 10 for a sheet 30 narrower than the screen: a width of 375 gives 10,
  // 720 gives 20.
  m_edge->height((screen.width - 30) * 10 / 345);
  m_scroll->height(m_partOfScreen * screen.height);
}

void NimbusHelpUserContentView::fillData(const Value& worry) {
  // Otherwise the next worry would open at the place where the last one was left.
  m_scroll->scrollToStart();
  m_author->contentView->gone(!worry["userVo"]);
  m_author->setInfo(worry, worry["createTimeFormat"].text());
  m_text->fillData(worry);
}

}  // namespace kx::nimbus
