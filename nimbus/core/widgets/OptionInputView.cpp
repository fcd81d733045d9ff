/*
 * Sets up a rounded box, 44 high, that a single-line field fills, so the whole box can be tapped
 * to write.
 */
#include "nimbus/core/widgets/OptionInputView.h"

#include "nimbus/core/look.h"

namespace kx::nimbus {

OptionInputView::OptionInputView(std::string_view placeholder) {
  width(Dim::match()).height(44).corner(8).background(Panel);
  m_field = add<HostEditText>().placeholder(placeholder).font(14).color(Ink).singleLine().fill();
  m_field->padding({12, 0, 12, 0});
}

}  // namespace kx::nimbus
