#pragma once
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::live {

// One coloured capsule in the corner of a cover: an emoji or a small picture, and a word.
class TagLabelView : public Chained<TagLabelView, HostLinearLayout> {
 public:
  explicit TagLabelView(Gradient::Direction way);
  void fillData(const Value& tag);

 private:
  const Gradient::Direction m_way;
  Ref<HostImageView> m_icon;
  Ref<HostLabel> m_label;
};

}  // namespace kx::live
