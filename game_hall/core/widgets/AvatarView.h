#pragma once
#include <string_view>

#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"

namespace kx::hall {

// A round picture of a user with a small badge of the user's sex.
class AvatarView : public Chained<AvatarView, HostView> {
 public:
  explicit AvatarView(double width);
  AvatarView& avatar(std::string_view address);
  AvatarView& gender(const Value& sex, bool shown = true);  // "M" is a man

  HostImageView& picture() const { return *m_picture; }

 private:
  Ref<HostImageView> m_picture, m_sex;
};

}  // namespace kx::hall
