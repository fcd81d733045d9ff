#pragma once
#include <functional>
#include <span>
#include <vector>

#include "game_hall/pages/boards/Board.h"
#include "game_hall/pages/boards/WKSelfInfoView.h"
#include "platform/views/HostViewPager.h"

namespace kx::hall {

// Boards of one kind side by side, with a small tab for each. Below those of users stands the reader's own place.
class BoardTabs {
 public:
  using Chosen = std::function<void(const Board& board)>;  // when the reader turns to another one
  BoardTabs(HostView& page, HallContext& hall, std::span<const Board> boards, Chosen chosen);

 private:
  void addBoard(HostCell& page, std::size_t at);
  void choose(int board);
  void showTabs() const;
  void showOwn() const;
  void settingChanged(const Value& change);

  HallContext& m_hall;
  const std::span<const Board> m_boards;
  const Chosen m_chosen;
  int m_board = 0;
  std::vector<Ref<HostLabel>> m_tabs;
  std::vector<Value> m_own;     // the reader's place on each
  std::vector<char> m_isStale;  // which must be loaded anew when it is seen
  Ref<HostViewPager> m_pager;
  Ref<WKSelfInfoView> m_footer;
  Lifetime m_life;
};

}  // namespace kx::hall
