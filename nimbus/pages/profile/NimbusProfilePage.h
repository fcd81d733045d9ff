#pragma once
#include <optional>

#include "foundation/widgets/SecondTimer.h"
#include "nimbus/pages/profile/ProfileNewHeaderView.h"
#include "nimbus/pages/profile/ProfilePage.h"

namespace kx::nimbus {

// Somebody who uses the feature, maybe the reader himself.
class NimbusProfilePage final : public ProfilePage {
 public:
  NimbusProfilePage(PageHost& page, const NimbusSettings& settings);

 private:
  void showHead() override;
  void showOwner(bool own) override;
  void scrolled(double by) override;
  void listenToPage();
  void clickNavPhotoButton();
  void showTagList();
  void editName();

  std::optional<ProfileNewHeaderView> m_header;
  bool m_asksTags = false;         // or shows them
  std::int64_t m_accompanied = 0;  // seconds, as the first answer says and then counted here
  SecondTimer m_clock;
  Sale m_newName{m_nimbus.page()};
  Lifetime m_checking, m_life;
};

}  // namespace kx::nimbus
