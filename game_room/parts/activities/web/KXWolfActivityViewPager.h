#pragma once
#include <functional>
#include <vector>

#include "foundation/widgets/KXWolfIndicator.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostViewPager.h"

namespace kx::room {

class RoomContext;

// The box of the web activities at the lower right: small pages that turn by themselves. Its cross hides it until there
// is news.
class KXWolfActivityViewPager : private HostListAdapter {
 public:
  // `actionOf` gives what a tap on an activity does; without one its own page takes the touches.
  using ActionOf = std::function<std::function<void()>(const Value& item)>;
  KXWolfActivityViewPager(RoomContext& room, HostView& layer, ActionOf actionOf);

  void refreshViewPager(std::vector<Value> list);
  void changeBottomMargin(double bottom) { m_box->bottom(bottom); }

 private:
  int rows(int) override { return int(m_list.size()); }
  std::string reuseId(RowAt at) override { return m_list[std::size_t(at.row)]["activityIdStr"].text(); }
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;

  RoomContext& m_room;
  const ActionOf m_actionOf;
  std::vector<Value> m_list;
  Owned<HostView> m_box;
  Ref<HostViewPager> m_pager;
  Ref<KXWolfIndicator> m_dots;
  Lifetime m_life;
};

}  // namespace kx::room
