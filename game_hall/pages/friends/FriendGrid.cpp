/*
 * Lays out one PagedList as a two-column grid of friend cards. The list fetches pages through the
 * caller's `ask`, and its callback uncovers the grid and decides whether the empty note shows, so
 * both stay out of sight until then.
 */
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
          [this] {
            m_grid->hidden(false);
            m_empty->gone(!m_list.isEmpty());
          }) {
  m_empty = area.add<KXWolfNoDataView>().gone();
  m_empty->setNoDataIconAndText("empty_list", "暂无密友");
  m_grid = area.add<HostCollectionView>().fill().indicator(false).hidden().adapter(m_life, *this);
  m_grid->onRefresh(m_life, [this] { m_list.reload(); });
  m_list.showIn(*m_grid);
  keepFree(30);
}

void FriendGrid::fill(HostCell& cell, RowAt at) {
  cell.as<Card>().updateCell(m_list.rows()[std::size_t(at.row)], m_lastLook);
}

void FriendGrid::keepFree(double below) {
  // The side insets of 15 and the gap are what Card::sizeOn takes off the page's width, so change
  // them together.
  m_grid->grid({.span = 2,
                .itemGap = Card::gapOf(m_type),
                .lineGap = m_type == Card::Friend ? 12. : 15.,
                .inset = {15, 12, 15, below + m_hall.app().windowBottomMargin()}});
}

}  // namespace kx::hall
