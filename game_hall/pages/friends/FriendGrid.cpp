#include "game_hall/pages/friends/FriendGrid.h"

#include <utility>

#include "foundation/page/AppBridge.h"
#include "game_hall/core/HallContext.h"

namespace kx::hall {

FriendGrid::FriendGrid(HostView& area, const HallContext& hall, Card::Type type, Ask ask, Card::Taps taps)
    : m_hall(hall),
      m_type(type),
      m_taps(std::move(taps)),
      m_list(
          "kanuid", [ask = std::move(ask)](std::int64_t page, auto done) { ask(int(page), std::move(done)); },
          [this] { changed(); }) {
  m_empty = area.add<KXWolfNoDataView>().gone();
  m_empty->setNoDataIconAndText("empty_list", "暂无密友");
  m_grid = area.add<HostCollectionView>().fill().indicator(false).hidden().adapter(m_life, *this);
  m_grid->onRefresh(m_life, [this] { m_list.reload(); }).onLoadMore(m_life, [this] { m_list.loadMore(); });
  keepFree(30);
}

// A page can hold nobody for this list; without rows the grid itself never asks for the next.
void FriendGrid::changed() {
  if (m_list.rows().empty() && m_list.isAnswered() && m_list.hasMore()) return m_list.loadMore();
  m_grid->stopRefreshing();
  m_grid->hidden(false).reload();
  showPaging(*m_grid, m_list);
  m_empty->gone(!m_list.isLoaded() || !m_list.rows().empty());
}

void FriendGrid::fill(HostCell& cell, RowAt at) {
  cell.as<Card>().updateCell(m_list.rows()[std::size_t(at.row)], m_lastLook);
}

void FriendGrid::set(const Value& friend_, std::string_view key, const Value& value) {
  m_list.set(friend_, key, value);
  m_grid->reload();
}

void FriendGrid::remove(const UserId& kanuid) {
  m_list.remove(kanuid);
  changed();
}

void FriendGrid::keepFree(double below) {
  m_grid->grid(
      {.span = 2, .itemGap = 9, .lineGap = 12, .inset = {15, 12, 15, below + m_hall.app().windowBottomMargin()}});
}

}  // namespace kx::hall
