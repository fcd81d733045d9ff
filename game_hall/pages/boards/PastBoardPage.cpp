/*
 * Shows a finished period of one board as a paged list. The entry among the page's parameters
 * picks the board, ask fetches a page for m_list, and the answer returns through done with its
 * rows, the next start and whether more follow. The same rows feed the table and its taps.
 */
#include "game_hall/pages/boards/PastBoardPage.h"

#include <algorithm>

#include "foundation/api/ServiceClient.h"
#include "foundation/page/AppBridge.h"
#include "foundation/page/PageParams.h"
#include "foundation/widgets/NavigationBar.h"
#include "game_hall/pages/boards/BoardRow.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {

// The entry must equal the pastEntry of one of Boards, as the result of the search is dereferenced
// at once. m_board is set before m_list, which takes its idKey.
PastBoardPage::PastBoardPage(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings),
      m_board(*std::ranges::find(Boards, m_hall.params().text("entry"), &Board::pastEntry)),
      m_list(
          std::string(m_board.idKey()), [this](std::int64_t start, auto done) { ask(start, done); },
          [this] { m_empty->gone(!m_list.isEmpty()); }) {
  HostView& window = page.window();
  window.add<NavigationBar>(page, m_board.pastTitle);
  HostView& area = window.add<HostView>().left(0).right(0).top(NavigationBar::heightOn(page)).bottom(0);
  m_empty = area.add<KXWolfNoDataView>().gone();
  m_empty->setNoDataIconAndText("empty_list", "暂无数据", "快去送礼助力上榜");
  m_table = area.add<HostTableView>().fill().indicator(false);
  m_table->contentInset({0, 0, 0, m_hall.app().windowBottomMargin()});
  m_table->rows<BoardRow>(
      m_life, [this] { return int(m_list.rows().size()); },
      [this](BoardRow& row, int at) { row.show(m_list.rows()[std::size_t(at)], at + 1); }, std::ref(m_hall),
      std::cref(m_board), Period::Past);
  m_table->onRowTap(m_life, [this](int row) { meet(m_hall, m_board, m_list.rows()[std::size_t(row)]); });
  m_list.showIn(*m_table);
  // Comes last, since the callbacks of the list use m_empty and the table.
  m_list.loadMore();
}

// Boards of rooms say themselves where the next page begins, and a short first page is all that there is.
void PastBoardPage::ask(std::int64_t start, const PagedList::Done& done) {
  // done is copied into the callback, because the reference may not outlast this call.
  askBoard(m_hall, m_board, Period::Past, start, BoardPage, m_life, [=, this](const ApiReply& reply) {
    const Value rows = reply.data["lists"];
    const bool isShort = m_board.isOfRooms() && start == 0 && rows.size() < BoardPage;
    const std::int64_t index = reply.data["index"].whole(-1);
    // For users the next start is simply one BoardPage further. For rooms it is the server's
    // index; a missing one reads as -1 and keeps the present start.
    done({.ok = reply.ok && (m_board.isOfRooms() || reply.reply["data"]),
          .rows = rows,
          .next = m_board.isOfRooms() ? (index < 0 ? start : index) : start + BoardPage,
          .more = reply.data["remain"].num() > 0 && !isShort});
  });
}

}  // namespace kx::hall
