/*
 * Builds a scrolling row of pills and keeps one of them chosen. Taps and calls from code both go
 * through scrollToIndex(), which moves the highlight, scrolls and then tells the handler.
 */
#include "nimbus/core/widgets/TitleGroupView.h"

#include "nimbus/core/look.h"

namespace kx::nimbus {

TitleGroupView::TitleGroupView(const std::vector<std::string>& titles) {
  width(Dim::match()).height(Height);
  m_scroll = add<HostScrollView>().fill().across().indicator(false);
  m_row = m_scroll->add<HostLinearLayout>().across().height(Height).padding({15, 0, 15, 0}).gap(10);
  for (int i = 0; i < int(titles.size()); ++i) {
    HostLabel& label = addText(*m_row, titles[std::size_t(i)], 14).align(Align::Center);
    m_titles.push_back(
        label.height(28).padding({14, 0, 14, 0}).corner(14).centerY().onTap([this, i] { scrollToIndex(i); }));
    // The label must be in `m_titles` by now, since show() looks it up there. The first title
    // starts chosen, as `m_chosen` does, without a call to the handler.
    show(i, i == 0);
  }
}

TitleGroupView& TitleGroupView::onClick(std::function<void(int)> handler) {
  return m_onClick = std::move(handler), *this;
}

void TitleGroupView::show(int title, bool chosen) {
  HostLabel& label = *m_titles[std::size_t(title)];
  label.font(14, chosen ? Weight::Bold : Weight::Regular).color(chosen ? Ink : Quiet);
  label.background(chosen ? Panel : clear()).border(chosen ? 0.5 : 0, Line);
}

void TitleGroupView::scrollToIndex(int title) {
  // The old title is cleared first, so choosing the same one again leaves it lit. `title` must be
  // a valid index.
  show(m_chosen, false);
  show(m_chosen = title, true);
  const Rect place = m_titles[std::size_t(title)]->frame();
  // A title centred at 300 in a view 200 wide scrolls to 200, which puts it in the middle.
  m_scroll->scrollTo(place.center().x - m_scroll->size().width / 2, true);
  if (m_onClick) m_onClick(title);
}

}  // namespace kx::nimbus
