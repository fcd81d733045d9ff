/*
 * Puts a nobility icon, a sex and age pill and a wealth icon in a row, all gone until the first
 * update. Each update decides anew which of them show, and only the wealth icon gives way when the
 * row would grow longer than allowed.
 */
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

void KXWolfRankTagLayout::update(const RankedPerson& user, double length) {
  const NobilityIcon nobility = GetNobilityLevelIcon(user.nobility, NobilityIconType::Small, user.superKing);
  // A level alone isn't enough: without a picture the icon is gone and takes no part in the sum
  // below.
  const bool isNoble = user.nobility > NobleLevel::level_0 && !nobility.path.empty();
  m_nobility->image(nobility.path).size(nobility.size.width, nobility.size.height).gone(!isNoble);
  // A negative age is passed on as an empty text. The pill is filled before its width is measured
  // below.
  m_sex->update(user.sex, user.age >= 0 ? std::to_string(user.age) : "");
  m_sex->gone(false);

  const Size wealth = user.fortune >= 30 ? Size{35, 18} : Size{31, 12};
  // Without nobility, a pill of 30 and a fortune of 30 need 30 + 3 + 35 + 3 = 71: a `length` of 71
  // still shows the wealth icon, 70 doesn't.
  const double all = (isNoble ? nobility.size.width : 0) + m_sex->naturalWidth() + TagGap + wealth.width + TagGap;
  const bool hasWealth = user.fortune > 0 && !user.fortuneIcon.empty();
  m_wealth->image(user.fortuneIcon).size(wealth.width, wealth.height).gone(!hasWealth || all > length);
}

}  // namespace kx
