#pragma once
#include <functional>
#include <vector>

#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/widgets/HelpDialog.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "foundation/widgets/SecondTimer.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostCollectionView.h"

namespace kx {
class Sale;
}  // namespace kx

namespace kx::room {

class RoomContext;
struct FlowCardVisitors;

// The user's cards in a sheet: those that wait with a button, the running one with what it has brought.
class KXWolfRoomFlowCardListView : private HostListAdapter {
 public:
  // One card at a time works for the room, so that there is one sale. `used` hears when the service has answered to a
  // card's use, also when the sheet was closed meanwhile.
  KXWolfRoomFlowCardListView(HostView& body, PopoverContainerView& sheet, RoomContext& room, Sale& sale,
                             std::function<void()> used);

  void refreshCardList();
  void updateEnterRoomPeopleNum(const FlowCardVisitors& visitors);

 private:
  int rows(int) override { return int(m_cards.size()); }
  std::string reuseId(RowAt at) override;
  Dim height(RowAt at) override;
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;

  void addBar(HostView& body, PopoverContainerView& sheet);
  void tick(int passed);
  void use(const Value& card);

  RoomContext& m_room;
  Sale& m_sale;
  const std::function<void()> m_used;
  std::vector<Record> m_cards;
  Ref<HostCollectionView> m_grid;
  Ref<KXWolfNoDataView> m_empty;
  HelpDialog m_help;
  SecondTimer m_timer;
  Lifetime m_slide;  // until the first
  Lifetime m_loading, m_life;
};

}  // namespace kx::room
