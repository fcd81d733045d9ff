#pragma once
#include <functional>
#include <string>
#include <vector>

#include "foundation/sheet/PopoverContainerView.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::hall {

class HallContext;

// The dialog in which the user chooses the wings that a close friend is shown with.
class KXWolfFriendShipUpdateView {
 public:
  KXWolfFriendShipUpdateView(HostView& body, PopoverContainerView& sheet, HallContext& hall, const Value& friend_,
                             std::function<void()> saved);

 private:
  void addPreview(HostView& column);
  void addWings(HostView& column);
  void showWing(HostView& cell, int wing);
  void preview(int wing) const;
  void choose(int wing);
  void save();

  HallContext& m_hall;
  PopoverContainerView& m_sheet;
  const Value m_friend, m_wings;
  const std::function<void()> m_saved;
  int m_chosen = -1;
  std::vector<Ref<HostView>> m_cells;  // by wing; none before it was first seen
  Ref<HostImageView> m_picture;
  Ref<HostSvgaPlayer> m_movie;
  Ref<HostLabel> m_name;
};

// `saved` hears when the server has taken the choice.
void changeWings(HallContext& hall, const Value& friend_, std::function<void()> saved);

// Until when one may be worn.
std::string wingExpiry(const Value& milliseconds, int secondsEastOfUtc);

}  // namespace kx::hall
