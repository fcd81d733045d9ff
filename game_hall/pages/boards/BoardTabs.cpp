/*
 * Puts several boards into a pager with a row of small tabs and keeps both in step. A tap only
 * scrolls the pager; the pager's page change then moves the selection, the log and the footer, so
 * swiping and tapping take the same path. Each board reports the reader's own place, which is kept
 * per board for the footer. A change of the ranking setting reloads a built page at once and marks
 * any other for later.
 */
#include "game_hall/pages/boards/BoardTabs.h"

#include <utility>

#include "game_hall/core/HallContext.h"
#include "game_hall/pages/boards/BoardView.h"
#include "game_hall/pages/boards/DavoRureRankSettingView.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {

// The span must not be empty, as its first board decides the layout, and the boards must outlive
// this object. The vectors for own places and stale marks get their full size here, before any
// page can write to them.
BoardTabs::BoardTabs(HostView& page, HallContext& hall, std::span<const Board> boards, Chosen chosen)
    : m_hall(hall), m_boards(boards), m_chosen(std::move(chosen)), m_own(boards.size()), m_isStale(boards.size()) {
  HostLinearLayout& tabs = page.add<HostLinearLayout>().across().left(15).top(9).height(32);
  for (int at = 0; at < int(boards.size()); ++at) {
    HostLabel& tab = tabs.add<HostLabel>().text(boards[std::size_t(at)].title).align(Align::Center);
    m_tabs.emplace_back(tab.size(72, 32).corner(16).onTap([this, at] {
      if (at != m_board) m_pager->scrollTo(at, true);
    }));
  }
  showTabs();
  m_pager = page.add<HostViewPager>().left(0).right(0).top(boards.front().isOfRooms() ? 50 : 55).bottom(0);
  m_pager->tabs(
      m_life, int(boards.size()), [this](HostCell& cell, int at) { addBoard(cell, std::size_t(at)); },
      [this](HostCell& cell, int at) {
        BoardView& board = cell.as<BoardView>();
        // Reads and clears the mark in one step, so a board is restarted once for a change and not
        // at each later appearance.
        if (std::exchange(m_isStale[std::size_t(at)], 0)) board.restart();
        board.appear();
      });
  m_pager->onPageChanged(m_life, [this](int board) { choose(board); });
  // Boards of rooms end here: they have no footer, no first log entry and no interest in the
  // setting.
  if (boards.front().isOfRooms()) return;
  m_footer = page.add<WKSelfInfoView>(hall);
  // The first board is logged here because choose() returns early for the board already selected,
  // which is 0 from the start.
  hall.appLogClick(boards.front().button);
  hall.host().events.on(RankSettingChanged, m_life,
                        [this](const Value& message) { settingChanged(payloadOf(message)); });
}

void BoardTabs::addBoard(HostCell& page, std::size_t at) {
  page.make<BoardView>(m_hall, m_boards[at], [this, at](const Value& own) {
    // Kept even when the reader has moved on before the answer came; the footer changes only if
    // this board is still the chosen one.
    m_own[at] = own;
    if (int(at) == m_board) showOwn();
  });
}

void BoardTabs::choose(int board) {
  if (board == m_board) return;
  m_board = board;
  showTabs();
  showOwn();
  m_hall.appLogClick(m_boards[std::size_t(board)].button);
  m_chosen(m_boards[std::size_t(board)]);
}

void BoardTabs::showTabs() const {
  const Weight heavy = m_boards.front().isOfRooms() ? Weight::Semibold : Weight::Medium;
  for (int at = 0; at < int(m_tabs.size()); ++at) {
    const bool chosen = at == m_board;
    HostLabel& tab = *m_tabs[std::size_t(at)];
    tab.font(14, chosen ? heavy : Weight::Regular).color(white(chosen ? 1 : 0.8));
    tab.background(chosen ? Color{243, 243, 243, 0.2} : Color{}).border(chosen ? 0.5 : 0, white(0.2));
  }
}

// Until a board has brought it, the place on the one before stays.
void BoardTabs::showOwn() const {
  const bool isWealth = m_boards[std::size_t(m_board)].kind == Board::Wealth;
  // Boards of rooms have no footer, so the pointer is null for them.
  if (m_footer) m_footer->fillSelfData(m_own[std::size_t(m_board)], isWealth ? "人气豪气值" : "人气魅力值");
}

// The reader has joined a board or left it. One that is not in sight asks when it comes back.
void BoardTabs::settingChanged(const Value& change) {
  // The message counts boards from 1 in the order of the tabs, unlike Board::type. A 1 means index
  // 0, and a 0 becomes -1 and is dropped.
  const int at = int(change["type"].whole()) - 1;
  if (at < 0 || at >= int(m_boards.size())) return;
  HostCell* const page = m_pager->pageAt(at);
  // A page that exists is restarted right away and its mark cleared; one that does not is only
  // marked, and the pager's callback restarts it when it appears.
  m_isStale[std::size_t(at)] = !page;
  if (page) page->as<BoardView>().restart();
}

}  // namespace kx::hall
