/*
 * Draws a pill of fixed size from a background picture and an age, and fills it through `setData`
 * from the constructor too, with a mask state that leaves it visible.
 */
#include "foundation/widgets/KXWolfComponenSexAndAgeView.h"

namespace kx {

KXWolfComponenSexAndAgeView::KXWolfComponenSexAndAgeView(bool isMan, const Value& age) {
  size(30, 12);
  m_ground = add<HostImageView>().fill();
  m_age = add<HostLabel>().font(9).color(white()).align(Align::Center).size(13, 12).right(4);
  setData(isMan, age, 0);
}

void KXWolfComponenSexAndAgeView::setData(bool isMan, const Value& age, int maskState) {
  m_ground->image(isMan ? "sex_pill_m" : "sex_pill_f");
  m_age->text(age.text());
  // Only 1 hides the pill; a later call with another state shows it again.
  hidden(maskState == 1);
}

}  // namespace kx
