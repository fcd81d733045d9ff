#pragma once
#include "nimbus/pages/profile/ProfilePage.h"
#include "platform/views/HostImageView.h"

namespace kx::nimbus {

// Somebody who is heard on the radio, with his past shows.
class FMHostProfilePage final : public ProfilePage {
 public:
  FMHostProfilePage(PageHost& page, const NimbusSettings& settings);

 private:
  void showHead() override;
  HostLabel& addNumber(HostView& row, std::string_view unit);

  Ref<HostImageView> m_photo;
  Ref<HostLabel> m_label, m_name, m_shows, m_minutes;
};

}  // namespace kx::nimbus
