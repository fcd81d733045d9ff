/*
 * Builds a cell of fixed height with a centred row of line, words and line, whose words can be
 * replaced and whose lines can be hidden.
 */
#include "nimbus/core/widgets/NoMoreDataCell.h"

#include "nimbus/core/look.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

// The service's own words may be longer than ours.
NoMoreDataCell::NoMoreDataCell() {
  width(Dim::match()).height(100);
  HostLinearLayout& row = add<HostLinearLayout>().across().gap(19).left(Side).right(Side).top(20);
  row.contentGravity({Align::Center, Align::Center});
  const auto addLine = [&row] { return Ref<HostView>(row.add<HostView>().size(29, 1).background(Faint).priority(1)); };
  // The row shows its children in the order they are added, so the words must come between the two
  // lines.
  m_left = addLine();
  m_tip = addText(row, "到达了小云穹的尽头", 12, Faint);
  m_right = addLine();
}

NoMoreDataCell& NoMoreDataCell::updateTip(std::string_view tip) { return m_tip->text(tip), *this; }

NoMoreDataCell& NoMoreDataCell::lines(bool shown) {
  m_left->gone(!shown);
  m_right->gone(!shown);
  return *this;
}

}  // namespace kx::nimbus
