#pragma once
#include "foundation/people/RankedPerson.h"
#include "foundation/widgets/KXVelaSexTagView.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {

// The tags under a name in lists: nobility, sex and age, wealth. Wealth gives way when the row is too short.
class KXWolfRankTagLayout : public Chained<KXWolfRankTagLayout, HostLinearLayout> {
 public:
  KXWolfRankTagLayout();
  void update(const RankedPerson& user, double length = Unlimited);  // the room for all of it

 private:
  Ref<HostImageView> m_nobility, m_wealth;
  Ref<KXVelaSexTagView> m_sex;
};

}  // namespace kx
