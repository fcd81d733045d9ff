#pragma once
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {

// The badge of a clan: its round icon over the beginning of a coloured pill with its name.
class KXWolfFamilyBadgeTagView : public Chained<KXWolfFamilyBadgeTagView, HostView> {
 public:
  KXWolfFamilyBadgeTagView();
  // Records name the same things in two ways: "name" or "text", "font_color" or "textColor", "bgColor" or "back_color".
  void update(const Value& badge);

 private:
  Ref<HostView> m_pill;
  Ref<HostImageView> m_icon;
  Ref<HostLabel> m_name;
};

}  // namespace kx
