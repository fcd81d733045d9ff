#pragma once
#include <string_view>
#include <vector>

#include "game_hall/core/HallContext.h"
#include "game_hall/core/widgets/SwitchRow.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {

// What others see of the user, and the gift that keeps them company. A setting that the server doesn't name has no row.
class KXWolfGamePersonSetView final : public Page {
 public:
  KXWolfGamePersonSetView(PageHost& page, const HallSettings& settings);

 private:
  void requestRows();
  void showRows(const Value& data);
  void addGiftRow();
  void showGiftRow() const;
  void choose();
  void change(std::size_t setting, bool on);
  void changed(std::size_t setting, std::string_view value);

  HallContext m_hall;
  Ref<HostLinearLayout> m_rows;
  std::vector<Ref<SwitchRow>> m_switches;
  Ref<HostView> m_giftRow;
  Ref<HostImageView> m_giftIcon;
  Value m_gift;
  bool m_hasCompany = false, m_isChoosing = false, m_isAsking = false;
  Lifetime m_question;  // how the switches stand
  Lifetime m_life;
};

}  // namespace kx::hall
