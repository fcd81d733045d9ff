/*
 * Builds a dimmed cover with a white card, a pager for the pictures and a row of dots below. The
 * pager's position drives both the dots and the button's words, while the button moves the pager
 * on. The last tap and the back key both end in hideGuidePage, which tells the owner.
 */
#include "game_room/parts/notices/KXWolfRoomCpnGuidePage.h"

#include <utility>

#include "foundation/widgets/KXWolfIndicator.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostViewPager.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr double Padding = 10;

struct Picture {
  explicit Picture(HostView& page) : image(page.add<HostImageView>().fill()) {}
  HostImageView& image;
};

}  // namespace

void KXWolfRoomCpnGuidePage::showGuidePage(const Guide& guide) {
  if (guide.pictures.empty()) return;
  const int count = int(guide.pictures.size());
  m_closed = guide.closed;
  HostView& over = guide.over ? *guide.over : m_page.window();
  m_view = over.add<HostView>().fill().background(black(0.4)).swallow().onBack([this] { hideGuidePage(); });

  HostLinearLayout& column = m_view->add<HostLinearLayout>().gap(3).center().width(Dim::match());
  HostView& card = column.add<HostView>().background(white()).corner(15).clip().gravity({Align::Center, Align::Unset});
  // The default picture of 295 by 343.5 gives a card of 315 by 363.5. With several pictures
  // addButton makes it higher.
  card.size(guide.size.width + 2 * Padding, guide.size.height + 2 * Padding);
  HostViewPager& pager = card.add<HostViewPager>().size(guide.size.width, guide.size.height).left(Padding).top(Padding);
  // The pictures are copied, since the guide is only a reference and pages may be filled after
  // this method has returned.
  pager.pages<Picture>(
      [count] { return count; },
      [pictures = guide.pictures](Picture& page, int at) { page.image.image(pictures[std::size_t(at)]); });
  HostView& dots = column.add<HostView>().width(Dim::match()).height(50);
  KXWolfIndicator& indicator = dots.add<KXWolfIndicator>(count, white(), white(0.1)).center();
  // The button has to exist before the handler below, which changes its words.
  if (count > 1) addButton(card, pager, guide);
  pager.onPageChanged(m_life, [this, count, &indicator](int at) {
    // Pages count from 0 and the indicator from 1. Of three pictures the last is page 2, where the
    // button says that the guide is done.
    indicator.setCurrentPageColor(at + 1);
    m_button->text(at + 1 == count ? "我知道了" : "下一步");
  });
}

void KXWolfRoomCpnGuidePage::addButton(HostView& card, HostViewPager& pager, const Guide& guide) {
  constexpr double Height = 50, Below = 30, Above = 41.5;
  // For the default size the button starts at 385 and the card becomes 385 + 50 + 30 = 465 high.
  const double top = guide.size.height + Above;
  card.height(top + Height + Below);
  m_button = card.add<HostLabel>().text("下一步").font(14).color(white()).align(Align::Center);
  m_button->size(200, Height).corner(Height / 2).background({64, 128, 255}).centerX().top(top);
  m_button->onTap([this, &pager, last = int(guide.pictures.size()) - 1] {
    if (pager.current() < last) return pager.scrollTo(pager.current() + 1, true);
    hideGuidePage();
  });
}

void KXWolfRoomCpnGuidePage::hideGuidePage() {
  m_view.reset();
  // m_closed is emptied before the call, so the owner is told once even if this runs twice, and he
  // may open another guide from within.
  if (const auto tell = std::exchange(m_closed, {})) tell();
}

}  // namespace kx::room
