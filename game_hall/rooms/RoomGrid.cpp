/*
 * Shows a tab's rows in a waterfall of two columns and reports taps and first sightings of rooms
 * in the game zone. refreshData takes the whole list each time, drops rows of unknown kinds, adds
 * the closing row, stamps the rooms and then either inserts the new end or reloads. The list view
 * asks for everything else through the adapter methods, which read m_rows by way of rowAt. The
 * table of kinds joins them: a row's theme finds its width, its height and the class that draws
 * it, and as a reuse id it leads create() back to the same entry.
 */
#include "game_hall/rooms/RoomGrid.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <utility>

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
#include "platform/views/LastTap.h"

namespace kx::hall {
namespace {

struct Content {
  Content(HostView&, std::unique_ptr<RowCell> row) : row(std::move(row)) {}
  std::unique_ptr<RowCell> row;
};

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
// Heights are rounded up after scaling. At a scale of 1.25 an entrance is ceil(87.5) = 88 high, so
// the row with two lines takes 88 * 2 + 20 = 196 and the one with three 88 * 3 + 26 = 290.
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

// Null for a kind that the table lacks. height() uses the result unasked, which holds because
// refreshData has dropped such rows and the row that stands for an empty list is in the table.
const RowKind* kindOf(const Value& row) {
  const auto found = std::ranges::find(Kinds, themeOf(row), &RowKind::theme);
  return found == std::end(Kinds) ? nullptr : found;
}

}  // namespace

// The grid keeps a reference to the given MoreRows, which therefore has to outlive it.
RoomGrid::RoomGrid(HostView& parent, ListPlace place, std::function<void()> refresh, MoreRows& more)
    : m_place(std::move(place)), m_more(more) {
  m_view = parent.add<HostCollectionView>().fill().indicator(false).grid({.span = 2, .waterfall = true});
  if (m_place.hall.host().system.isIos()) m_view->contentInset({0, 0, 0, 50});
  m_view->onRefresh(m_life, std::move(refresh)).adapter(m_life, *this);
  m_view->follow(more);
}

// A server may send kinds of rows that this build doesn't know.
void RoomGrid::refreshData(std::vector<Value> rows, bool isRefresh, int countType) {
  std::erase_if(rows, [](const Value& row) { return !kindOf(row); });
  // Read after the unknown rows are gone, so that the first row is one that will really be shown.
  // A failed list gets no closing row.
  const bool hasFailed = !rows.empty() && themeOf(rows.front()) == RowTheme::NoResult;
  if (!rows.empty() && !hasFailed && !m_more.hasMore())
    rows.push_back(makeRow(RowTheme::NoMoreData, "type", "no_more_data"));

  // The old rows carry the stamps of placeRooms, so the new ones need theirs before hasGrownFrom
  // compares the two. If a new page brings the first wedding, isFestive changes on the old rooms
  // as well and the list is reloaded.
  const std::vector<Value> before = std::exchange(m_rows, std::move(rows));
  m_isLoaded = true;
  placeRooms(countType);
  if (!isRefresh && hasGrownFrom(before))
    m_view->insertRows(int(before.size()), int(m_rows.size() - before.size()));
  else
    m_view->reload();
}

// True: it begins as it was, and has more than one new row at its end.
bool RoomGrid::hasGrownFrom(const std::vector<Value>& before) const {
  // The size is asked first, also because std::equal would otherwise read past the end of a
  // shorter m_rows. After 20 rows, 21 lead to a reload and 22 to an insertion of two.
  return !before.empty() && m_rows.size() > before.size() + 1 &&
         std::equal(before.begin(), before.end(), m_rows.begin(), Value::sameContent);
}

// Each card knows on which side it stands, and all of them whether a wedding is among them.
void RoomGrid::placeRooms(int countType) {
  const bool festive = std::ranges::any_of(m_rows, [](const Value& row) {
    const int reason = int(row["recommend_reason"]["type"].num());
    return reason == 5 || reason == 7;
  });
  // A row that isn't a room takes the whole width, so the room after it begins on the left again:
  // room, room, banner, room stand left, right, across, left.
  bool isLeft = true;
  for (Value& row : m_rows) {
    const bool isRoom = themeOf(row) == RowTheme::Room;
    Record placed = row.copy().set("countType", countType);
    if (isRoom) placed.set("isLeftShow", isLeft).set("isFestive", festive);
    row = placed;
    isLeft = !isRoom || !isLeft;
  }
}

// ---- Rows

// A list without any shows that it has none.
const Value& RoomGrid::rowAt(RowAt at) const {
  // Static because a reference to it is returned. No bounds are checked below: the index has to
  // come from the count that rows() gives.
  static const Value nothing = makeRow(RowTheme::NoResult, "type", "");
  return m_rows.empty() ? nothing : m_rows[std::size_t(at.row)];
}

// Nothing before the first refreshData; after it an empty list still counts one row, for the
// notice that rowAt supplies.
int RoomGrid::rows(int) { return m_isLoaded ? std::max(1, int(m_rows.size())) : 0; }
std::string RoomGrid::reuseId(RowAt at) { return rowAt(at)["theme"].text(); }

// Rounded down so that two rooms always fit beside each other: a width of 375 gives 187 to each.
Dim RoomGrid::width(RowAt at) {
  const double whole = m_place.hall.width();
  return themeOf(rowAt(at)) == RowTheme::Room ? std::floor(whole / 2) : whole;
}

Dim RoomGrid::height(RowAt at) {
  const double height = kindOf(rowAt(at))->height(m_place.hall);
  return height > 0 ? height : m_view->size().height;
}

// A cell is made without knowing its row, only its reuse id. That has to be the theme as a decimal
// number, as reuseId gives it, or no kind is found.
void RoomGrid::create(HostCell& cell) {
  const auto kind = std::ranges::find_if(
      Kinds, [&cell](const RowKind& row) { return std::to_string(int(row.theme)) == cell.reuseId(); });
  cell.make<Content>(kind->make(cell, m_place));
}

void RoomGrid::fill(HostCell& cell, RowAt at) {
  const Value& row = rowAt(at);
  cell.as<Content>().row->fillData(row);
  m_place.hall.host().lastTap.guard(cell, row["gotoStr"].text());
  // The insertion stands last, so that only rooms of the game zone are remembered. It fails for an
  // id that is there already, which makes a room count once for this grid however often its cell
  // is filled.
  if (!m_place.isGameZone || themeOf(row) != RowTheme::Room ||
      !m_seenRooms.insert(row["roominfo"]["roomid"].text()).second)
    return;
  recordExposure(m_place.hall.host(), {"18666", "wolf.game_zone", "content.room_card", "", roomArguments(row, at.row)});
}

void RoomGrid::willAppear(HostCell& cell, RowAt at) { cell.as<Content>().row->willAppear(rowAt(at)); }

void RoomGrid::didDisappear(HostCell& cell, RowAt) { cell.as<Content>().row->didDisappear(); }

void RoomGrid::selected(HostCell&, RowAt at) {
  // A copy, because a reference would dangle if opening the room changed m_rows before the click
  // is recorded.
  const Value row = rowAt(at);
  if (themeOf(row) != RowTheme::Room) return;
  m_place.hall.open(row["gotoStr"].text());
  if (m_place.isGameZone) {
    recordClick(m_place.hall.host(), {"18667", "wolf.game_zone", "content.room_card", "", roomArguments(row, at.row)});
  }
}

// The index counts from 1 and includes the rows that aren't rooms: a room below one banner at the
// top has index 2.
Value RoomGrid::roomArguments(const Value& room, int row) const {
  return Value::map({{"tab_name", m_place.tabKey},
                     {"index", std::to_string(row + 1)},
                     {"room_id", room["roominfo"]["roomid"].text()},
                     {"room_mode", room["gameinfo"]["mode"].text()},
                     {"rec_kanu_id", m_place.hall.app().getCurrentKanuId()}});
}

}  // namespace kx::hall
