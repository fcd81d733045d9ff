/*
 * Builds a white card with a title and a scrolling column of pictures on a dimmed mask that fills
 * the parent or the page's window. The owned `m_mask` is also the state: while it is set the
 * dialog shows, and resetting it takes the card away. A change of the window's size builds
 * everything again at the new scale. The title lives in `m_title`, so it can be set before, during
 * and between showings.
 */
#include "foundation/widgets/HelpDialog.h"

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double TitleHeight = 37;

}  // namespace

HelpDialog::HelpDialog(PageHost& page, const HelpLook& look) : m_page(page), m_look(look) {}

void HelpDialog::show(const std::vector<std::string>& pictures, HostView* parent) {
  // While one showing is up, a second call is ignored together with its pictures.
  if (isShowing()) return;
  // A column 414 points wide gives a scale of 1.104, and the lengths of the look are multiplied by
  // it.
  m_scale = ScreenMetrics::of(m_page).column / 375;
  m_mask =
      (parent ? *parent : m_page.window()).add<HostView>().fill().background(black(0.4)).onLeave([this] { dismiss(); });
  const Insets& m = m_look.margin;
  HostView& card =
      m_mask->add<HostView>().size(m_look.dialogWidth * m_scale, m_look.dialogHeight * m_scale).gravity(m_look.gravity);
  card.margin({m.left * m_scale, m.top * m_scale, m.right * m_scale, m.bottom * m_scale});
  card.background(white()).corner(15 * m_scale).swallow();
  m_titleLabel = card.add<HostLabel>().font(18).color(Ink).centerX().top(m_look.marginTop * m_scale);
  m_scroll = card.add<HostScrollView>().left(0).right(0).bottom(m_look.marginDown * m_scale);
  HostLinearLayout& column = m_scroll->add<HostLinearLayout>().width(Dim::match());
  for (const std::string& picture : pictures) {
    column.add<HostImageView>().image(picture).fit(PictureFit::Fit).width(m_look.imageWidth * m_scale).centerX();
  }
  HostView& close = card.add<HostView>().size(50 * m_scale, 50 * m_scale).right(0).top(0).onTap([this] { dismiss(); });
  close.add<HostImageView>().image("close_gray").size(24 * m_scale, 24 * m_scale).right(12 * m_scale).top(12 * m_scale);
  // This must come after the mask, the label and the scroll view exist, for `setTitle` touches the
  // views only while the dialog shows. It also gives the scroll view its top.
  setTitle(m_title);
  // The mask is reset here without `dismiss`, so the callback isn't told of a mere rebuild; left
  // in place, it would make `show` return at once.
  m_page.window().onSizeChanged(*m_mask, [this, pictures, parent](Size) {
    m_mask.reset();
    show(pictures, parent);
  });
}

void HelpDialog::setTitle(std::string_view title) {
  m_title = title;
  if (!isShowing()) return;
  m_titleLabel->text(m_title).hidden(m_title.empty());
  // With the usual look the pictures begin at 67 below a title and at 30 without one, before
  // scaling.
  m_scroll->top((m_look.marginTop + (m_title.empty() ? 0 : TitleHeight)) * m_scale);
}

void HelpDialog::dismiss() {
  if (!isShowing()) return;
  m_mask.reset();
  // The mask is already gone, so the callback may show the dialog again. It is called through a
  // copy, which outlives a change of `m_onDismissed` made from within.
  if (const auto tell = m_onDismissed) tell();
}

}  // namespace kx
