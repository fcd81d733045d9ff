/*
 * Shows the hall's rows in a two-column grid, where rooms take half the width and other rows all
 * of it. A row's theme picks an entry of Kinds, which tells how to build its cell and how high it
 * is; the view asks for these through the adapter methods. refreshData() brings in the data: it
 * stores the rows, marks them and tells the view. Room cards in the game zone are also logged when
 * filled and tapped.
 */
#include "game_hall/rooms/CommonCollectPresent.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/AppBridge.h"
#include "game_hall/rooms/AttentionThingsPresent.h"
#include "game_hall/rooms/BannerCell.h"
#include "game_hall/rooms/EndCell.h"
#include "game_hall/rooms/MatchEnters.h"
#include "game_hall/rooms/PromotionBroadcastPresent.h"
#include "game_hall/rooms/RecommendCellPresent.h"
#include "game_hall/rooms/RowTheme.h"
#include "game_hall/rooms/WolfKingKongDistrictLayout.h"
#include "game_hall/rooms/WolfNoResultView.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::hall {
namespace {

struct Content {
  Content(HostView&, std::unique_ptr<RowCell> row) : row(std::move(row)) {}
  std::unique_ptr<RowCell> row;
};

// Gives the cell classes one signature, so that Kinds can hold them as plain function pointers.
template <class Cell>
std::unique_ptr<RowCell> make(HostView& cell, const ListPlace& place) {
  return std::make_unique<Cell>(cell, place);
}

// How each kind of row looks. A height of 0 is the whole list's.
struct RowKind {
  RowTheme theme;
  std::unique_ptr<RowCell> (*make)(HostView& cell, const ListPlace& place);
  double (*height)(const HallContext& hall);
};
constexpr RowKind Kinds[] = {
    {RowTheme::Room, make<RecommendCellPresent>,
     [](const HallContext& hall) { return RecommendCellPresent::heightIn(hall) + 10; }},
    {RowTheme::Banner, make<BannerCell>, [](const HallContext& hall) { return BannerCell::heightIn(hall) + 11; }},
    {RowTheme::Attention, make<AttentionThingsPresent>, [](const HallContext&) { return 127.; }},
    {RowTheme::Broadcast, make<PromotionBroadcastPresent>, [](const HallContext&) { return 88.; }},
    {RowTheme::MoreGames, make<MoreGamesCell>,
     [](const HallContext& hall) { return 54 + std::ceil(5600 * hall.scale()) / 100; }},
    {RowTheme::KingKong, make<WolfKingKongDistrictLayout>, [](const HallContext&) { return 53.; }},
    {RowTheme::MatchEnters, make<HomeEntersCell>,
     [](const HallContext& hall) { return std::ceil(70 * hall.scale()) * 2 + 20; }},
    {RowTheme::GameMatchEnters, make<GameEntersCell>,
     [](const HallContext& hall) { return std::ceil(70 * hall.scale()) * 3 + 26; }},
    {RowTheme::NoResult, make<NoResultCell>, [](const HallContext&) { return 0.; }},
    {RowTheme::NoMoreData, make<EndCell>,
     [](const HallContext& hall) {
       return (hall.host().system.isAndroid() ? 157.5 : 70) + hall.app().windowBottomMargin();
     }},
};

// Null for a theme that Kinds doesn't have. Such a row keeps its index but gets an empty cell
// 0.001 high.
const RowKind* kindOf(const Value& row) {
  const auto found = std::ranges::find(Kinds, themeOf(row), &RowKind::theme);
  return found == std::end(Kinds) ? nullptr : found;
}

}  // namespace

CommonCollectPresent::CommonCollectPresent(HostView& parent, const ListPlace& place, Actions actions) : m_place(place) {
  m_view = parent.add<HostCollectionView>().fill().indicator(false).grid({.span = 2, .waterfall = true});
  if (place.hall.host().system.isIos()) m_view->contentInset({0, 0, 0, 50});
  // Loading more stays off until refreshData() has seen rows that allow it.
  m_view->onRefresh(m_life, std::move(actions.refresh))
      .onLoadMore(m_life, std::move(actions.loadMore))
      .loadMoreEnabled(false);
  m_view->adapter(m_life, *this);
}

void CommonCollectPresent::stopRefreshingAndLoading() {
  m_view->stopRefreshing();
  m_view->stopLoading();
}

void CommonCollectPresent::refreshData(std::vector<Value> rows, bool hasMore, bool isRefresh, int countType) {
  stopRefreshingAndLoading();
  // `rows` is the whole list, not just the new page. With 20 shown and 30 given, 10 are inserted
  // at 20; with 21 given, or on a refresh, everything is reloaded.
  const int before = int(m_rows.size()), added = int(rows.size()) - before;
  const bool grows = m_isLoaded && !isRefresh && before > 0 && added > 1;
  m_rows = std::move(rows);
  m_isLoaded = true;
  // Rows must be in place and marked before the view is told, since it reads them through the
  // adapter.
  placeRooms();
  for (Value& row : m_rows) row.set("countType", countType);
  if (grows)
    m_view->insertRows(before, added);
  else
    m_view->reload();

  // A list that starts with the no-result row or ends with the end row can't load more, whatever
  // hasMore says.
  const bool canGoOn = !m_rows.empty() && themeOf(m_rows.front()) != RowTheme::NoResult &&
                       themeOf(m_rows.back()) != RowTheme::NoMoreData;
  m_view->loadMoreEnabled(canGoOn);
  if (hasMore) m_view->resetLoadMore();
}

// Each card knows on which side it stands, and all of them whether a wedding is among them.
void CommonCollectPresent::placeRooms() {
  const bool festive = std::ranges::any_of(m_rows, [](const Value& row) {
    const int reason = int(row["recommend_reason"]["type"].num());
    return reason == 5 || reason == 7;
  });
  bool isLeft = true;
  for (Value& row : m_rows) {
    const bool isRoom = themeOf(row) == RowTheme::Room;
    if (isRoom) row.set("isLeftShow", isLeft).set("isFestive", festive);
    // A row that isn't a room ends the line, so the next room starts on the left: in room, room,
    // room, banner, room, the rooms stand left, right, left and left.
    isLeft = !isRoom || !isLeft;
  }
}

// ---- Rows

// A list without any shows that it has none.
const Value& CommonCollectPresent::rowAt(RowAt at) const {
  // Static because rowAt() returns a reference.
  static const Value nothing = makeRow(RowTheme::NoResult, "type", "");
  return m_rows.empty() ? nothing : m_rows[std::size_t(at.row)];
}

// None before the first data, so a list still loading doesn't claim to be empty; after that at
// least 1, for the no-result row.
int CommonCollectPresent::rows(int) { return m_isLoaded ? std::max(1, int(m_rows.size())) : 0; }
std::string CommonCollectPresent::reuseId(RowAt at) {
  return kindOf(rowAt(at)) ? rowAt(at)["theme"].text() : "empty_cell";
}

Dim CommonCollectPresent::width(RowAt at) {
  const double whole = m_place.hall.width();
  // Rounded down so that two fit on a line: 375 gives 187 each.
  return themeOf(rowAt(at)) == RowTheme::Room ? std::floor(whole / 2) : whole;
}

Dim CommonCollectPresent::height(RowAt at) {
  const RowKind* kind = kindOf(rowAt(at));
  if (!kind) return 0.001;
  const double height = kind->height(m_place.hall);
  return height > 0 ? height : m_view->size().height;
}

void CommonCollectPresent::create(HostCell& cell) {
  // The row isn't known here, so the reuse id must be the theme's number as text. "empty_cell"
  // matches nothing and the cell stays without Content, which fill(), willAppear() and
  // didDisappear() check for.
  const auto kind = std::ranges::find_if(
      Kinds, [&cell](const RowKind& row) { return std::to_string(int(row.theme)) == cell.reuseId(); });
  if (kind != std::end(Kinds)) cell.make<Content>(kind->make(cell, m_place));
}

void CommonCollectPresent::fill(HostCell& cell, RowAt at) {
  const auto* content = cell.find<Content>();
  if (!content) return;
  const Value& row = rowAt(at);
  content->row->fillData(row);
  // A room's first filling in the game zone is logged, later ones aren't: insert() reports false
  // for an id already there. It comes last in the condition, so other rows don't enter the set.
  if (!m_place.isGameZone || themeOf(row) != RowTheme::Room ||
      !m_seenRooms.insert(row["roominfo"]["roomid"].text()).second)
    return;
  recordExposure(m_place.hall.host(), {"18666", "wolf.game_zone", "content.room_card", "", roomArguments(row, at.row)});
}

void CommonCollectPresent::willAppear(HostCell& cell, RowAt at) {
  if (const auto* content = cell.find<Content>()) content->row->willAppear(rowAt(at));
}

void CommonCollectPresent::didDisappear(HostCell& cell, RowAt) {
  if (const auto* content = cell.find<Content>()) content->row->didDisappear();
}

void CommonCollectPresent::selected(HostCell&, RowAt at) {
  const Value row = rowAt(at);
  // Other rows don't react here; BannerCell, for one, handles its own taps.
  if (themeOf(row) != RowTheme::Room) return;
  m_place.hall.open(row["gotoStr"].text());
  if (m_place.isGameZone) {
    recordClick(m_place.hall.host(), {"18667", "wolf.game_zone", "content.room_card", "", roomArguments(row, at.row)});
  }
}

// index starts at 1 and counts all rows, so the first room below a single banner has "2".
Value CommonCollectPresent::roomArguments(const Value& room, int row) const {
  return Value::map({{"tab_name", m_place.tabKey},
                     {"index", std::to_string(row + 1)},
                     {"room_id", room["roominfo"]["roomid"].text()},
                     {"room_mode", room["gameinfo"]["mode"].text()},
                     {"rec_kanu_id", m_place.hall.app().getCurrentKanuId()}});
}

}  // namespace kx::hall
