#pragma once
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::live {

// What the service writes over a room's cover: a capsule, badges in two corners, pictures over all of it.
class NewTagView : public Chained<NewTagView, HostView> {
 public:
  explicit NewTagView(double corner = 0, Weight weight = Weight::Bold);  // of the cover, and of the capsule's words
  void update(const Value& tagList);  // of several tags for one place the first counts

 private:
  void updateTagA(const Value& tag, bool besideB);

  Ref<HostImageView> m_tagD, m_shadow, m_tagC, m_tagB;
  Ref<HostView> m_tagA;
  Ref<HostImageView> m_ground, m_icon;
  Ref<HostLabel> m_label;
};

}  // namespace kx::live
