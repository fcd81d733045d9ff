#pragma once
#include <string>

#include "foundation/lists/PagedList.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "game_hall/core/HallContext.h"
#include "platform/services/HostNavigator.h"
#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostTableView.h"

namespace kx::hall {

// Everybody who calls others into their room. While nothing is asked, the page looks for newer calls and tells of them.
class PromotionBroadcastListPage final : public Page {
 public:
  PromotionBroadcastListPage(PageHost& page, const HallSettings& settings);

 private:
  void addTip(HostView& area);
  void ask(std::int64_t index, const PagedList::Done& done);
  void lookForNew();
  void tell(std::int64_t count);
  void hideTip();

  HallContext m_hall;
  PagedList m_list;
  Value m_next = 0, m_newest = 0;  // times, as the server gave them
  Ref<HostTableView> m_table;
  Ref<KXWolfNoDataView> m_empty;
  Ref<HostLinearLayout> m_tip;
  Ref<HostLabel> m_tipText;
  bool m_tells = false;
  HostTimer m_poll;
  Lifetime m_life;
};

}  // namespace kx::hall
