#pragma once
#include "game_hall/core/HallContext.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostTableView.h"

namespace kx {
class PopoverContainerView;
}

namespace kx::hall {

// The sheet with the games that one may open a room for. One is chosen; the button asks the server for a room of it.
class WolfCreateCardPresent : private HostListAdapter {
 public:
  WolfCreateCardPresent(HallContext& hall, PopoverContainerView& sheet, Value options);

 private:
  struct WolfCard;
  int rows(int) override { return m_options.size(); }
  Dim height(RowAt) override { return 80; }
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;
  void selected(HostCell& cell, RowAt at) override;
  void play();
  Value chosenMode() const;

  HallContext& m_hall;
  PopoverContainerView& m_sheet;
  const Value m_options;
  int m_selected = 0;
  Ref<HostTableView> m_list;
  Lifetime m_life;
};

}  // namespace kx::hall
