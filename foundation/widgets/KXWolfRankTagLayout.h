#pragma once
#include "foundation/widgets/KXVelaSexTagView.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {

// The tags under a name in lists: nobility, sex and age, wealth. Wealth gives way when the row is too short.
class KXWolfRankTagLayout : public Chained<KXWolfRankTagLayout, HostLinearLayout> {
 public:
  KXWolfRankTagLayout();
  // "nobility_level", "super_level", "sex", "age", "fortune_level", "fortune_icon", "iswealth" 1: without wealth, and
  // "length", the room for all of it.
  void update(const Value& user);
  // As ranks show people, of whom some say neither sex nor age.
  void updateRanked(const Value& user, double length);

 private:
  Ref<HostImageView> m_nobility, m_wealth;
  Ref<KXVelaSexTagView> m_sex;
};

}  // namespace kx
