#pragma once
#include <array>
#include <functional>
#include <optional>

#include "foundation/lists/PagedList.h"
#include "foundation/ranks/PodiumPlace.h"
#include "foundation/widgets/KXWolfNoDataView.h"
#include "game_hall/pages/boards/Board.h"
#include "platform/views/HostTableView.h"

namespace kx::hall {

// The running period of a board: a way to the last one, the best on a podium, and the others in a list that slides up
// over both.
class BoardView {
 public:
  using Report = std::function<void(const Value& own)>;  // the reader's own place, with each first page
  BoardView(HostView& page, HallContext& hall, const Board& board, Report report);

  void appear();                        // each time that the reader turns to it
  void restart() { m_list.restart(); }  // after a change

 private:
  void addPastBar(HostView& page);
  void addPodium(HostView& page);
  void addList(HostView& page);
  void addTapAreas(HostView& page);

  void ask(std::int64_t start, const PagedList::Done& done);
  void changed();
  void showPodium();
  void showBestOfPast(const Value& best);
  Value onPodium(int place) const;  // from 0
  void podiumTapped(int place);
  void openPast();

  HallContext& m_hall;
  const Board& m_board;
  const Report m_report;
  PagedList m_list;
  std::array<Ref<HostImageView>, BestOfPast> m_bestOfPast;  // from left to right
  std::array<std::optional<PodiumPlace>, 3> m_podium;
  std::array<Ref<HostView>, 3> m_podiumTaps;
  Ref<KXWolfNoDataView> m_empty;
  Ref<HostTableView> m_table;
  Ref<HostView> m_pastBar;
  Lifetime m_life;
};

}  // namespace kx::hall
