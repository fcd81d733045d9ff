#include "foundation/widgets/KXWolfRankTagLayout.h"

#include "foundation/widgets/NobleLevel.h"

namespace kx {
namespace {

constexpr double TagGap = 3;

}  // namespace

KXWolfRankTagLayout::KXWolfRankTagLayout() {
  across();
  height(20);
  m_nobility = add<HostImageView>().fit(PictureFit::Fit).centerY().gone();
  m_sex = add<KXVelaSexTagView>().marginLeft(TagGap).centerY().gone();
  m_wealth = add<HostImageView>().fit(PictureFit::Fit).marginLeft(TagGap).centerY().gone();
}

void KXWolfRankTagLayout::update(const Value& user) {
  const int level = int(user["nobility_level"].num());
  const NobilityIcon nobility = GetNobilityLevelIcon(level, NobilityIconType::Small, int(user["super_level"].num()));
  const bool isNoble = level > NobleLevel::level_0 && !nobility.path.empty();
  m_nobility->image(nobility.path).size(nobility.size.width, nobility.size.height).gone(!isNoble);
  m_sex->update(user["sex"], user["age"].text());  // also without an age: the row may have been somebody else's
  m_sex->gone(false);

  const double fortune = user["fortune_level"].num();
  const std::string icon = user["fortune_icon"].text();
  const Size wealth = fortune >= 30 ? Size{35, 18} : Size{31, 12};
  const double length = (isNoble ? nobility.size.width : 0) + m_sex->naturalWidth() + TagGap + wealth.width + TagGap;
  const bool hasWealth = user["iswealth"].num() != 1 && fortune > 0 && !icon.empty();
  m_wealth->image(icon).size(wealth.width, wealth.height).gone(!hasWealth || length > user["length"].num(Unlimited));
}

void KXWolfRankTagLayout::updateRanked(const Value& user, double length) {
  Record whole = user.copy().set("length", length);
  if (!user["sex"]) whole.set("sex", "F");
  if (!user["age"]) whole.set("age", 11);
  update(whole);
}

}  // namespace kx
