/*
 * Covers a page with a notice of failed loading and a button to retry. The constructor tells the
 * window that it is covered in white and silenced takes that back, so the two calls must stay
 * paired.
 */
#include "foundation/widgets/TryAgainView.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/widgets/NavigationBar.h"
#include "platform/PageHost.h"
#include "platform/views/PageWindow.h"

namespace kx {
TryAgainView::TryAgainView(PageHost& page) : m_page(page) {
  fill().background(white()).swallow();
  page.window().coveredInWhite(true);
  HostLinearLayout& column =
      add<HostLinearLayout>().width(Dim::match()).centerY().contentGravity({Align::Center, Align::Start});
  column.add<HostImageView>().image("nimbus_offline").size(120, 90).fit(PictureFit::Fit);
  column.add<HostLabel>().text("网络开小差了").font(16, Weight::Medium).color(Ink).marginTop(12);
  column.add<HostLabel>().text("检查一下网络，再试一次").font(13).color(Quiet).marginTop(6);
  HostLabel& button = column.add<HostLabel>().text("重新加载").font(14, Weight::Medium).color(white()).marginTop(20);
  m_button = button.align(Align::Center).size(120, 40).corner(20).background(Blue);
  // Added last, so that the way back lies above the rest of the cover.
  add<NavigationBar>(page, "");
}

void TryAgainView::silenced() { m_page.window().coveredInWhite(false); }

TryAgainView& TryAgainView::onAgain(std::function<void()> handler) {
  // A tap just runs the handler; nothing here removes the cover, so that is left to its owner.
  m_button->onTap(std::move(handler));
  return *this;
}

}  // namespace kx
