#pragma once
#include <functional>
#include <string>

#include "foundation/lists/PagedList.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "game_hall/pages/friends/KXWolfGameFriendShipItemCell.h"
#include "platform/values/Ids.h"
#include "platform/views/HostCollectionView.h"

namespace kx::hall {

// Close friends in two columns, page by page.
class FriendGrid : private HostListAdapter {
 public:
  using Card = KXWolfGameFriendShipItemCell;
  using Ask = std::function<void(int page, PagedList::Done done)>;
  FriendGrid(HostView& area, const HallContext& hall, Card::Type type, Ask ask, Card::Taps taps);

  void reload() { m_list.reload(); }
  void restart() { m_list.restart(); }  // also drops an answer on its way, which may not know a change
  void renew() { m_list.renew(); }      // for a reader who keeps his place
  void set(const Value& friend_, std::string_view key, const Value& value) { m_list.set(friend_, key, value); }
  void remove(const UserId& kanuid) { m_list.remove(kanuid); }
  bool isPulled() const { return m_grid->isRefreshing(); }
  LifeSign question() const { return m_list.question(); }  // ends when the friends are asked for anew
  void keepFree(double below);                             // under the last card
  void lastLook(double time) { m_lastLook = time; }

 private:
  int rows(int) override { return int(m_list.rows().size()); }
  Dim height(RowAt) override { return Card::sizeOn(m_hall, m_type).height; }
  void create(HostCell& cell) override { cell.make<Card>(m_hall, m_type, m_taps); }
  void fill(HostCell& cell, RowAt at) override;

  const HallContext& m_hall;
  const Card::Type m_type;
  const Card::Taps m_taps;
  double m_lastLook = Card::Never;
  PagedList m_list;
  Ref<KXWolfNoDataView> m_empty;
  Ref<HostCollectionView> m_grid;
  Lifetime m_life;
};

}  // namespace kx::hall
