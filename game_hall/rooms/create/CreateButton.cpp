/*
 * Lays out a white pill with an icon and a label, which show fills and makes visible.
 */
#include "game_hall/rooms/create/CreateButton.h"

#include "foundation/color/palette.h"

namespace kx::hall {

CreateButton::CreateButton() {
  height(45)
      .corner(22.5)
      .background(white())
      .border(0.5, Hairline)
      .right(15)
      .bottom(34)
      .shadow({black(0.1), {0, 2}, 8});
  m_icon = add<HostImageView>().size(24, 24).left(16).centerY();
  // The icon ends at 16 + 24 = 40, so 42 leaves a gap of 2.
  m_text = add<HostLabel>().font(14, Weight::Bold).color(Ink).left(42).marginRight(21).centerY();
}

CreateButton& CreateButton::show(std::string_view text, std::string_view icon) {
  m_text->text(text);
  m_icon->image(icon);
  return gone(false);
}

}  // namespace kx::hall
