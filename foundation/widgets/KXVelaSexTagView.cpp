/*
 * Draws a pill whose colour and icon follow the sex and whose age label sits to the right of the
 * icon; it has the woman's look until an update changes it.
 */
#include "foundation/widgets/KXVelaSexTagView.h"

#include "foundation/color/palette.h"

namespace kx {

KXVelaSexTagView::KXVelaSexTagView() {
  height(12).corner(6.2).background(WomanPink);
  m_sex = add<HostImageView>().image("sex_f").size(12, 12).left(1.5).centerY();
  m_age = add<HostLabel>().font(9).color(white()).padding({1.5, 0, 1.5, 0}).left(13.5).marginRight(2.5).centerY();
}

void KXVelaSexTagView::update(const Value& sex, const Value& age) {
  // This comes before the sex is read, so a new sex without an age leaves the old colour too.
  if (age.isNone()) return;
  // A text other than "M", also an empty one, gives the woman's look.
  const bool isMan = sex.text() == "M";
  background(isMan ? ManBlue : WomanPink);
  m_sex->image(isMan ? "sex_m" : "sex_f");
  m_age->text(age.text());
}

}  // namespace kx
