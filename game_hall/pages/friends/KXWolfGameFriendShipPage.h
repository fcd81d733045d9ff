#pragma once
#include <array>
#include <optional>
#include <vector>

#include "game_hall/core/HallContext.h"
#include "game_hall/pages/friends/KXWolfGameFriendShipView.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostTabSegmentView.h"
#include "platform/views/HostViewPager.h"

namespace kx::hall {

// The user's close friends: those whom a relation binds, in groups, and all the others.
class KXWolfGameFriendShipPage final : public Page {
 public:
  KXWolfGameFriendShipPage(PageHost& page, const HallSettings& settings);

 private:
  enum Tab : int { Bound, Free, TabCount };

  void addTabs(double top);
  void fillTab(HostCell& page, int tab);
  void refreshData();
  void came(const Value& data);
  void showGroups();
  void followed(const Value& kanuid);
  void addGroup(std::size_t relation);
  void addCard(HostView& line, const Value& friend_);
  void addCallEntrance();

  HallContext m_hall;
  std::array<std::vector<Value>, 3> m_groups;  // by relation
  bool m_isFirst = true, m_isAsking = false, m_offersCall = false;
  Ref<HostTabSegmentView> m_tabs;
  Ref<HostViewPager> m_pager;
  Ref<HostLinearLayout> m_column;
  Ref<HostView> m_callEntrance;
  Owned<> m_freeArea;  // waits for its tab
  std::optional<KXWolfGameFriendShipView> m_free;
  Lifetime m_question;  // the latest for the groups
  Lifetime m_life;
};

}  // namespace kx::hall
