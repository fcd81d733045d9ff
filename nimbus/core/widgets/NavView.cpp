/*
 * Builds the top bar of a page from a ground, a back button, a title and a right button that is
 * hidden until it gets a text or an icon. The setters change these views in place and return the
 * bar, so calls can be chained. The ground is a view of its own behind the rest, which lets it
 * fade alone.
 */
#include "nimbus/core/widgets/NavView.h"

#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"

namespace kx::nimbus {

NavView::NavView(PageHost& page) {
  // With a status bar of 20 the view is 64 high: the ground fills it all, and the bar with the
  // buttons starts at 20.
  const double status = page.host().system.statusBarHeight;
  width(Dim::match()).height(status + Height);
  m_ground = add<HostView>().fill().background(Paper);
  m_bar = add<HostView>().width(Dim::match()).height(Height).top(status);
  m_back = m_bar->add<HostView>().size(44, 44).left(0).onTap([&page] { page.close(); });
  m_arrow = m_back->add<HostImageView>().image("back_dark", "back").size(24, 24).center();
  // Equal margins keep the title centred on the page and clear of the back button, which is 44
  // wide.
  m_title = addText(*m_bar, "", 17, Ink, Weight::Semibold).align(Align::Center).left(60).right(60).centerY();
  m_right = m_bar->add<HostView>().minWidth(44).height(44).right(5).gone();
  m_icon = m_right->add<HostImageView>().size(24, 24).center();
  m_word = addText(*m_right, "", 16, Brand, Weight::Medium).center();
}

NavView& NavView::titleText(std::string_view text) { return m_title->text(text), *this; }
NavView& NavView::titleAlpha(double alpha) { return m_title->alpha(alpha), *this; }
NavView& NavView::groundAlpha(double alpha) { return m_ground->alpha(alpha), *this; }

NavView& NavView::lightText() {
  m_title->color(white());
  m_arrow->image("back");
  return *this;
}

// The handler takes the place of closing the page, so it has to close the page itself where that
// is wanted.
NavView& NavView::onBack(std::function<void()> instead) { return m_back->onTap(std::move(instead)), *this; }

NavView& NavView::backIcon(std::string_view icon) { return m_arrow->image(icon), *this; }

// Adds a label at each call, so call it once for a bar. The arrow is gone afterwards, and
// `backIcon` shows nothing.
NavView& NavView::backText(std::string_view text, std::function<void()> action) {
  m_arrow->gone();
  addText(*m_back, text, 16).center();
  m_back->marginLeft(8);
  return onBack(std::move(action));
}

NavView& NavView::hideBack() { return m_back->gone(), *this; }

// An empty text hides the whole button. Text and icon share one box and neither setter clears the
// other, so use one of them.
NavView& NavView::rightText(std::string_view text, std::function<void()> action) {
  m_word->text(text);
  m_right->gone(text.empty()).onTap(std::move(action));
  return *this;
}

NavView& NavView::rightImage(std::string_view icon, std::function<void()> action, double size) {
  m_icon->image(icon).size(size, size);
  m_right->gone(icon.empty()).onTap(std::move(action));
  return *this;
}

}  // namespace kx::nimbus
