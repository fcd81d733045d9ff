/*
 * Fills its parent and stacks an icon and two lines in a centred column. The first line has a
 * default text, while the icon and the second line stay empty until they are set.
 */
#include "foundation/widgets/KXWolfNoDataView.h"

#include "foundation/color/palette.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {

KXWolfNoDataView::KXWolfNoDataView(std::optional<double> topHeight) {
  fill();
  HostLinearLayout& column = add<HostLinearLayout>().centerX().contentGravity({Align::Center, Align::Start});
  // A height of 0 is a real distance from the top; only a missing value centres the column.
  if (topHeight) {
    column.top(*topHeight);
  } else {
    column.centerY();
  }
  m_icon = column.add<HostImageView>().size(95, 95);
  m_text = column.add<HostLabel>().text("暂无数据").font(16, Weight::Semibold).color(Ink).marginTop(1);
  m_textLine2 = column.add<HostLabel>().font(14, Weight::Semibold).color(Quiet).marginTop(5);
}

KXWolfNoDataView& KXWolfNoDataView::setNoDataIconAndText(std::string_view icon, std::string_view text,
                                                         std::string_view textLine2) {
  // Empty arguments leave what earlier calls have set, so nothing can be cleared here. The view
  // itself is returned, so that calls can be chained.
  if (!icon.empty()) m_icon->image(icon);
  if (!text.empty()) m_text->text(text);
  if (!textLine2.empty()) m_textLine2->text(textLine2);
  return *this;
}

}  // namespace kx
