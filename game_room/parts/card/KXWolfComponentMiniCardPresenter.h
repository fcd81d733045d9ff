#pragma once
#include <functional>
#include <vector>

#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/parts/card/MiniCardPage.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {

// Opens the cards of users on one page, each with a profile that it asks for.
class KXWolfComponentMiniCardPresenter {
 public:
  explicit KXWolfComponentMiniCardPresenter(const MiniCardPage& in) : m_in(in) {}

  void initUI(HostView& parent, const MiniCardRequest& request);  // above the parent's children
  void setOnDismissCallback(std::function<void()> dismissed) { m_dismissed = std::move(dismissed); }  // of any card

 private:
  void loadData(PopoverContainerView& sheet, const MiniCardRequest& request);
  void show(PopoverContainerView& sheet, const MiniCardData& card, bool isLate) const;

  const MiniCardPage& m_in;
  std::function<void()> m_dismissed;
  std::vector<Owned<PopoverContainerView>> m_sheets;
  Lifetime m_life;
};

}  // namespace kx::room
