#include "nimbus/core/widgets/NoMoreDataCell.h"

#include "nimbus/core/look.h"

namespace kx::nimbus {

NoMoreDataCell::NoMoreDataCell() {
  width(Dim::match()).height(100);
  m_tip = addText(*this, "到达了小云穹的尽头", 12, Faint).centerX().top(20);
  m_left = add<HostView>().size(29, 1).centerX(-87.5).top(28).background(Faint);
  m_right = add<HostView>().size(29, 1).centerX(87.5).top(28).background(Faint);
}

NoMoreDataCell& NoMoreDataCell::updateTip(std::string_view tip) { return m_tip->text(tip), *this; }

NoMoreDataCell& NoMoreDataCell::lines(bool shown) {
  m_left->gone(!shown);
  m_right->gone(!shown);
  return *this;
}

}  // namespace kx::nimbus
