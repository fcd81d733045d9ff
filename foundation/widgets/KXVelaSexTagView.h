#pragma once
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {

// The small pill with a user's sex and age.
class KXVelaSexTagView : public Chained<KXVelaSexTagView, HostView> {
 public:
  KXVelaSexTagView();
  void update(const Value& sex, const Value& age);  // "M" is a man; without an age nothing changes

 private:
  Ref<HostImageView> m_sex;
  Ref<HostLabel> m_age;
};

}  // namespace kx
