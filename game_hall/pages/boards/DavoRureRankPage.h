#pragma once
#include <array>

#include "game_hall/core/HallContext.h"
#include "game_hall/pages/boards/Board.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostListAdapter.h"

namespace kx::hall {

// The leaderboards: users in one tab, rooms in the other. The colour behind them and the rules follow the board.
class DavoRureRankPage final : public Page {
 public:
  DavoRureRankPage(PageHost& page, const HallSettings& settings);

 private:
  enum Tab : int { Users, Rooms, TabCount };

  void addBar();
  void addTabs();
  void addBoards(HostCell& page, bool ofRooms);
  void choose(int tab);
  void showGround() const;
  const Board& board() const { return *m_boards[std::size_t(m_tab)]; }

  HallContext m_hall;
  int m_tab = Users;
  std::array<const Board*, TabCount> m_boards;  // the latest of each tab
  Ref<HostView> m_ground;
  Ref<HostImageView> m_picture;
  Lifetime m_life;
};

}  // namespace kx::hall
