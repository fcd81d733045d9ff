#pragma once
#include <functional>
#include <vector>

#include "game_room/core/defs/KXWolfRoomDefine.h"
#include "game_room/parts/settings/panelItems.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostCollectionView.h"

namespace kx::room {

// The items of one section of the "more" panel: a grid, or one row that scrolls sideways.
class KXWolfRoomCpnSetView {
 public:
  using Touched = std::function<void(const PanelItem& item)>;
  KXWolfRoomCpnSetView(HostView& parent, BottomCellType kind, Touched touched);

  void updateCollectionView(std::vector<PanelItem> items);
  HostCollectionView& getView() const { return *m_view; }

 private:
  const BottomCellType m_kind;
  const Touched m_touched;
  std::vector<PanelItem> m_items;
  Ref<HostCollectionView> m_view;
  Lifetime m_life;
};

}  // namespace kx::room
