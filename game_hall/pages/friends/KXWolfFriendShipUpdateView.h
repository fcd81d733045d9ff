#pragma once
#include <functional>

#include "foundation/sheet/PopoverContainerView.h"
#include "game_hall/pages/friends/WingChoice.h"

namespace kx::hall {

class HallContext;

// The dialog in which the user chooses the wings that a close friend is shown with.
class KXWolfFriendShipUpdateView {
 public:
  KXWolfFriendShipUpdateView(HostView& body, PopoverContainerView& sheet, HallContext& hall, const Value& friend_,
                             std::function<void()> saved);

 private:
  WingChoice::Preview addPreview();
  void addWings();
  void save();

  HallContext& m_hall;
  PopoverContainerView& m_sheet;
  const Value m_friend;
  const std::function<void()> m_saved;
  HostView& m_column;
  WingChoice m_wings;
};

// `saved` hears when the server has taken the choice.
void changeWings(HallContext& hall, const Value& friend_, std::function<void()> saved);

}  // namespace kx::hall
