#pragma once
#include <string>
#include <vector>

#include "game_hall/core/HallContext.h"
#include "platform/services/HostNavigator.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {

// What a host has earned, and how his last broadcasts went. The numbers are the server's, as it writes them.
class WolfRevenueController final : public Page {
 public:
  WolfRevenueController(PageHost& page, const HallSettings& settings);

 private:
  void addIncome(HostView& card);
  void addStream(HostView& card);
  HostLinearLayout& addLine(HostView& card) const;
  void loadData();
  void showToastView(std::string_view title, std::string_view text);
  void openIncome() const;

  HallContext m_hall;
  Ref<HostLinearLayout> m_card;
  std::vector<Ref<HostLabel>> m_values;
  std::string m_details;  // where they are told; empty until the server has answered
  Lifetime m_question, m_life;
};

}  // namespace kx::hall
