#include "foundation/widgets/KXVelaSexTagView.h"

namespace kx {
namespace {

constexpr Color Blue{62, 206, 235}, Pink{255, 129, 180};

}  // namespace

KXVelaSexTagView::KXVelaSexTagView() {
  height(12).corner(6.2).background(Pink);
  m_sex = add<HostImageView>().image("sex_f").size(12, 12).left(1.5).centerY();
  m_age = add<HostLabel>().font(9).color(white()).padding({1.5, 0, 1.5, 0}).left(13.5).marginRight(2.5).centerY();
}

void KXVelaSexTagView::update(const Value& sex, const Value& age) {
  if (age.isNone()) return;
  const bool isMan = sex.text() == "M";
  background(isMan ? Blue : Pink);
  m_sex->image(isMan ? "sex_m" : "sex_f");
  m_age->text(age.text());
}

}  // namespace kx
