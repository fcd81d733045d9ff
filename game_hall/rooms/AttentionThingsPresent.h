#pragma once
#include <vector>

#include "game_hall/rooms/RowCell.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostTableView.h"

namespace kx::hall {

// The people and rooms that one follows, or who plays now, in one line. One alone takes the whole line, two share it.
class AttentionThingsPresent final : public RowCell, private HostListAdapter {
 public:
  AttentionThingsPresent(HostView& cell, const ListPlace& place);
  void fillData(const Value& row) override;

 private:
  struct Card;
  int rows(int) override { return int(m_entries.size()); }
  Dim width(RowAt at) override;
  void create(HostCell& cell) override;
  void fill(HostCell& cell, RowAt at) override;
  void selected(HostCell& cell, RowAt at) override;
  void openAll();

  double cardWidth() const;
  double marginBefore(int at) const { return at == 0 ? 15 : 7.5; }

  HallContext& m_hall;
  std::vector<Value> m_entries;
  Ref<HostLabel> m_title;
  Ref<HostView> m_more;
  Ref<HostTableView> m_line;
  Lifetime m_life;
};

}  // namespace kx::hall
