#pragma once
#include "foundation/lists/PagedList.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/pages/boards/Board.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostTableView.h"

namespace kx::hall {

// A whole board of the last period, from the first place on. The entry of the page says which.
class PastBoardPage final : public Page {
 public:
  PastBoardPage(PageHost& page, const HallSettings& settings);

 private:
  void ask(std::int64_t start, const PagedList::Done& done);

  HallContext m_hall;
  const Board& m_board;
  PagedList m_list;
  Ref<KXWolfNoDataView> m_empty;
  Ref<HostTableView> m_table;
  Lifetime m_life;
};

}  // namespace kx::hall
