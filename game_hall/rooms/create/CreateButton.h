#pragma once
#include <string_view>

#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::hall {

// The floating button in the lower corner of a page with rooms: the way to a room of one's own.
class CreateButton : public Chained<CreateButton, HostView> {
 public:
  CreateButton();
  CreateButton& show(std::string_view text, std::string_view icon);

 private:
  Ref<HostImageView> m_icon;
  Ref<HostLabel> m_text;
};

}  // namespace kx::hall
