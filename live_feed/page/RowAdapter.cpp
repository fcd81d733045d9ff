/*
 * Ties the rows of a page to the cells that show them. The kind of a row picks its line in Kinds,
 * which says how to build the content, how wide the cell is and whether a tap opens something. The
 * list first has a cell created, then filled, and after that tells when it appears and disappears;
 * the content stays in the cell throughout and is found again by contentOf().
 */
#include "live_feed/page/RowAdapter.h"

#include <iterator>
#include <memory>

#include "live_feed/cells/FoldCell.h"
#include "live_feed/cells/GroupTile.h"
#include "live_feed/cells/LivePreviewCell.h"
#include "live_feed/cells/RecommendCell.h"
#include "live_feed/cells/RoomCard.h"
#include "live_feed/cells/RoomTile.h"
#include "live_feed/cells/StreamerCell.h"
#include "live_feed/cells/notices.h"
#include "live_feed/cells/titles.h"
#include "live_feed/core/LiveContext.h"
#include "live_feed/core/LiveTraceLog.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/LastTap.h"

namespace kx::live {
namespace {

// Gives all cell classes one signature, so that they fit a plain function pointer. Extra template
// arguments go to the constructor of the cell, as the looks of StreamerCell do.
template <class Cell, auto... Look>
std::unique_ptr<RowContent> make(HostView& cell, LiveContext& live) {
  return std::make_unique<Cell>(cell, live, Look...);
}

using enum StreamerCell::Look;

// In the order of the kinds.
constexpr struct {
  std::unique_ptr<RowContent> (*make)(HostView& cell, LiveContext& live);
  bool isTile = false;
  bool opens = true;  // by a tap anywhere
} Kinds[] = {
    {make<StreamerCell, Normal>},
    {make<StreamerCell, New>},
    {make<StreamerCell, WithFriends>},
    {make<StreamerCell, New | WithFriends>},
    {make<StreamerCell, New | Recommended>},
    {make<StreamerCell, New | WithFriends | Recommended>},
    {make<RoomTile>, true},
    {make<RoomTile>, true},
    {make<EmptyCell>},
    {make<SmallEmptyCell>},
    {make<GridTitleCell>},
    {make<DynamicFooterShowAllCell>},
    {make<SubTitleCell>},
    {make<LivePreviewCell>},
    {make<FoldCell>},
    {make<RecommendCell>},
    {make<GroupTitleCell>},
    {make<GroupTile>, true},
    {make<ColumnTitleCell>, false, false},
    {make<RoomCard>, true},
    {make<StationCell>},
    {make<FullNoticeCell>, false, false},
};
// Compares the number of lines only. A new kind in the middle needs its line at the same place, or
// later kinds get the wrong cell.
static_assert(std::size(Kinds) == std::size_t(RowKind::FullNotice) + 1);

struct Held {
  Held(HostView& cell, LiveContext& live, RowKind kind) : content(Kinds[int(kind)].make(cell, live)) {}
  std::unique_ptr<RowContent> content;
};

}  // namespace

// Null for a cell that create() has not been through; the methods below rely on it having been.
RowContent* RowAdapter::contentOf(const HostCell& cell) {
  const Held* held = cell.find<Held>();
  return held ? held->content.get() : nullptr;
}

Dim RowAdapter::width(RowAt at) { return Kinds[int(rowAt(at).kind)].isTile ? Dim::wrap() : Dim::match(); }

// The content is built for the kind of the first row. It can be filled with other rows because
// reuseId() is the kind too.
void RowAdapter::create(HostCell& cell) { cell.make<Held>(m_live, rowAt(cell.at()).kind); }
void RowAdapter::fill(HostCell& cell, RowAt at) {
  const Record& row = rowAt(at).data;
  contentOf(cell)->fillData(row);
  m_live.page().host().lastTap.guard(cell, row["kanuid"].text());
}

void RowAdapter::willAppear(HostCell& cell, RowAt at) {
  contentOf(cell)->appear();
  m_live.reports().recordCell(rowAt(at));
}

void RowAdapter::didDisappear(HostCell& cell, RowAt) { contentOf(cell)->disappear(); }

void RowAdapter::selected(HostCell&, RowAt at) {
  if (Kinds[int(rowAt(at).kind)].opens) m_live.executeGoto(rowAt(at).data);
}

}  // namespace kx::live
