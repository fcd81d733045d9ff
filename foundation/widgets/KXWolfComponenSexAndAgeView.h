#pragma once
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {

// Sex and age in rows of equal pills. Hidden while the user wears a mask.
class KXWolfComponenSexAndAgeView : public Chained<KXWolfComponenSexAndAgeView, HostView> {
 public:
  explicit KXWolfComponenSexAndAgeView(bool isMan = false, const Value& age = {});
  void setData(bool isMan, const Value& age, int maskState);

 private:
  Ref<HostImageView> m_ground;
  Ref<HostLabel> m_age;
};

}  // namespace kx
