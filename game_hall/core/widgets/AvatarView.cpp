/*
 * Draws a user's round picture with the badge in its lower right corner.
 */
#include "game_hall/core/widgets/AvatarView.h"

#include "foundation/color/palette.h"

namespace kx::hall {

AvatarView::AvatarView(double width) {
  size(width, width);
  // Half the width as corner makes the circle; the grey shows where no picture covers it.
  m_picture = add<HostImageView>().fill().corner(width / 2).background(Color{243, 243, 243});
  m_sex = add<HostImageView>().size(15, 15).corner(7.5).padding(Insets::all(2)).right(0).bottom(0);
}

AvatarView& AvatarView::avatar(std::string_view address) {
  m_picture->image(address);
  return *this;
}

// Whatever isn't "M", an empty value too, gets the woman's badge.
AvatarView& AvatarView::gender(const Value& sex, bool shown) {
  const bool isMan = sex.text() == "M";
  m_sex->image(isMan ? "sex_m" : "sex_f").background(isMan ? ManBlue : WomanPink).hidden(!shown);
  return *this;
}

}  // namespace kx::hall
