/*
 * Shows one current leaderboard: a bar leading to the last period, a podium for the best and a
 * table for the rest. Both podium and table read from the same paged list, which asks the server
 * page by page and calls changed() when it has news. The table spans the whole page with a clear
 * space on top, so its rows slide over the podium; separate tap areas above it make the covered
 * parts reachable. The reader's own place is passed on to the owner.
 */
#include "game_hall/pages/boards/BoardView.h"

#include <algorithm>
#include <utility>

#include "foundation/api/ServiceClient.h"
#include "foundation/page/AppBridge.h"
#include "foundation/text/ShortNumber.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/pages/boards/BoardRow.h"
#include "game_hall/pages/boards/WKSelfInfoView.h"
#include "platform/Host.h"
#include "platform/values/Text.h"
#include "platform/views/LastTap.h"

namespace kx::hall {
namespace {

constexpr double ListTop = 301, PastTop = 10, PastHeight = 65;
constexpr Color PodiumGold{255, 214, 98}, PodiumSilver{226, 232, 242}, PodiumBronze{240, 190, 146};
// Offset from the middle, upper edge, side length and colour of each face, the first place in the
// middle and the next two left and right of it.
constexpr PodiumPlace::Look Best[] = {{0, 108, 84, PodiumGold, "crown_1"},
                                      {-118, 152, 64, PodiumSilver, "crown_2"},
                                      {118, 152, 64, PodiumBronze, "crown_3"}};
// Positions and sizes must equal those in Best, because the tap areas are laid out from Best for
// all boards.
constexpr PodiumPlace::Look Guarded[] = {{0, 108, 84, PodiumGold, "crown_1"},
                                         {-118, 152, 64, PodiumGold, "", "金守护"},
                                         {118, 152, 64, Color{160, 174, 196}, "", "银守护"}};

}  // namespace

// The order matters: the table is added after the bar and the podium and the tap areas after the
// table, so each lies above what came before. addTapAreas() also needs m_table to exist.
BoardView::BoardView(HostView& page, HallContext& hall, const Board& board, Report report)
    : m_hall(hall),
      m_board(board),
      m_report(std::move(report)),
      m_list(
          std::string(board.idKey()), [this](std::int64_t start, auto done) { ask(start, done); },
          [this] { changed(); }) {
  addPastBar(page);
  addPodium(page);
  addList(page);
  addTapAreas(page);
}

// Rooms change all the time; people who have come keep their place until the page is opened again.
void BoardView::appear() {
  m_board.isOfRooms() ? m_list.reload() : m_list.loadFirst();
  askBoard(m_hall, m_board, Period::Past, 0, BestOfPast, m_life, [this](const ApiReply& reply) {
    // A failed answer leaves the pictures of an earlier one in place.
    if (reply.ok && reply.reply["data"]) showBestOfPast(reply.data["lists"]);
  });
}

// ---- The last period

void BoardView::addPastBar(HostView& page) {
  constexpr double Side = 35, Step = 27, Arrow = 34;
  HostView& bar = page.add<HostView>().left(10).right(10).top(PastTop).height(PastHeight).corner(12);
  bar.background(white(0.16))
      .add<HostLabel>()
      .text(m_board.pastTitle)
      .font(15, Weight::Medium)
      .color(white())
      .left(15)
      .centerY();
  bar.add<HostImageView>().image("arrow_right").size(16, 16).right(12).centerY();
  // Counts down so that the best is added last and lies on top, as pictures 35 wide at steps of 27
  // overlap by 8. With three of them the distances from the right are 34, 61 and 88, the best
  // farthest from the arrow.
  for (std::size_t at = m_bestOfPast.size(); at-- > 0;) {
    m_bestOfPast[at] = bar.add<HostImageView>().size(Side, Side).corner(Side / 2).border(1, white()).centerY();
    m_bestOfPast[at]->right(Arrow + Step * double(m_bestOfPast.size() - 1 - at)).hidden();
  }
}

// They end beside the arrow, the best first.
void BoardView::showBestOfPast(const Value& best) {
  const int count = std::min(best.size(), BestOfPast);
  for (int at = 0; at < BestOfPast; ++at) {
    // Shifts a short list to the right. With two entries the first picture reads index -1, comes
    // out empty and is hidden, and the other two take entries 0 and 1.
    const Value entry = best[at - (BestOfPast - count)];
    const std::string picture = entry[m_board.isOfRooms() ? "cover" : "avatar"].text();
    m_bestOfPast[std::size_t(at)]
        ->hidden(entry.empty())
        .image(picture.empty() ? "avatar_placeholder" : m_hall.app().pictureUrl(picture));
  }
}

void BoardView::openPast() {
  // m_pastBar is the clear tap area above the table, not the bar that is drawn.
  safeClick(m_hall.page(), *m_pastBar);
  // The boards of rooms have no name for this button, so nothing is logged for them.
  if (!m_board.pastButton.empty()) m_hall.appLogClick(m_board.pastButton);
  m_hall.gotoPage(m_board.pastEntry);
}

// ---- The best

void BoardView::addPodium(HostView& page) {
  constexpr double Steps[] = {192, 212, 218};  // below the faces, above the names
  // All steps are added before the first face, so that no step covers a neighbour's face or name.
  for (std::size_t place = 0; place < m_podium.size(); ++place) {
    const PodiumPlace::Look& look = (m_board.kind == Board::Charm ? Guarded : Best)[place];
    // Each step reaches 12 below the list's upper edge, which fills the gap left by the panel's
    // rounded corners. The first is 301 + 12 - 192 = 121 high.
    HostView& step = page.add<HostView>().size(116, ListTop + 12 - Steps[place]).centerX(look.x).top(Steps[place]);
    step.corner(10, Corners::Top).background(Gradient{{white(0.3), white(0.05)}, Gradient::TopToBottom});
  }
  for (std::size_t place = 0; place < m_podium.size(); ++place)
    m_podium[place].emplace(page, m_hall.page(), (m_board.kind == Board::Charm ? Guarded : Best)[place]);
}

// Beside the most charming one stand those who guard him.
Value BoardView::onPodium(int place) const {
  const auto& rows = m_list.rows();
  const bool isGuard = m_board.kind == Board::Charm && place > 0;
  // On the charm board places 1 and 2 are read from the first row's guards, so place 2 gives guard
  // 1 of row 0. Elsewhere the place is the row. A place that nobody holds comes back empty.
  const std::size_t row = isGuard ? 0 : std::size_t(place);
  if (row >= rows.size()) return {};
  return isGuard ? rows[row]["guards"][place - 1] : rows[row];
}

void BoardView::showPodium() {
  // The first two follow Board::Wealth and Board::Charm and are indexed by kind. Rooms use the
  // third by a fixed index, since Day and Week would run past the end.
  constexpr std::string_view Units[] = {"人气豪气", "人气魅力值", "人气火爆"};
  constexpr int NameInRooms = 7;
  for (int place = 0; place < int(m_podium.size()); ++place) {
    const Value entry = onPodium(place);
    PodiumPlace& shown = *m_podium[std::size_t(place)];
    // Set before the empty check, so a place that has lost its holder does not keep the old id.
    m_hall.host().lastTap.guard(*m_podiumTaps[std::size_t(place)], "meet " + entry[m_board.idKey()].text());
    if (entry.empty()) {
      shown.show();
      continue;
    }
    const std::string name = entry["name"].text();
    if (m_board.isOfRooms()) {
      shown.show(entry["cover"].text(), firstCharacters(name, NameInRooms),
                 shortCount(entry["value"].whole(), HallForm) + std::string(Units[2]), RankedRoomRow::isPlaying(entry));
      continue;
    }
    const bool isGuard = m_board.kind == Board::Charm && place > 0;
    // Guards carry their picture under another key than ranked users do, and their value has its
    // own unit. Only the wealth board marks who is online.
    shown.show(m_hall.app().pictureUrl(entry[isGuard ? "icon" : "avatar"].text()), name,
               entry["value"].text("0") + std::string(isGuard ? "守护值" : Units[m_board.kind]),
               m_board.kind == Board::Wealth && entry["online"].num() == 1);
  }
}

void BoardView::podiumTapped(int place) {
  const Value entry = onPodium(place);
  // The charm board opens the card directly, even for somebody who is in a room; the others try
  // the room first.
  if (m_board.kind == Board::Charm) return showCard(m_hall, entry);
  meet(m_hall, m_board, entry);
}

// ---- The others

void BoardView::addList(HostView& page) {
  // Users' boards end the table above the footer with the reader's place. Rooms have no footer, so
  // their table runs to the bottom and gets the window's margin as an inset instead.
  const double below = m_board.isOfRooms() ? 0 : WKSelfInfoView::Height + m_hall.app().windowBottomMargin();
  HostView& panel = page.add<HostView>().left(0).right(0).top(ListTop).bottom(0).background(white());
  m_empty = panel.corner(12, Corners::Top).add<KXWolfNoDataView>(101).gone();
  m_empty->setNoDataIconAndText("empty_list", "暂无数据", "快去送礼助力上榜");

  // Never negative: two rows on a board with a podium of three leave 0 rows for the table.
  const auto rest = [this] { return std::max(0, int(m_list.rows().size()) - m_board.onPodium); };
  // Table row 0 is the first entry below the podium: with three on it that is index 3, shown as
  // place 4.
  const auto entryAt = [this](int row) { return m_list.rows()[std::size_t(row + m_board.onPodium)]; };
  m_table = page.add<HostTableView>().left(0).right(0).top(0).bottom(below).indicator(false);
  // The table starts at the page's top, and this inset keeps its rows below the podium until they
  // are scrolled up over it.
  m_table->contentInset({0, ListTop, 0, m_board.isOfRooms() ? m_hall.app().windowBottomMargin() : 0});
  m_table->rows<BoardRow>(
      m_life, rest, [this, entryAt](BoardRow& row, int at) { row.show(entryAt(at), at + m_board.onPodium + 1); },
      std::ref(m_hall), std::cref(m_board), Period::Current);
  m_table->onRowTap(m_life, [this, entryAt](int row) { meet(m_hall, m_board, entryAt(row)); });
  m_list.showIn(*m_table);
}

void BoardView::ask(std::int64_t start, const PagedList::Done& done) {
  // Copies `done`, as the reference ends with this call and the answer comes later.
  askBoard(m_hall, m_board, Period::Current, start, BoardPage, m_life, [=, this](const ApiReply& reply) {
    const bool ok = reply.ok && reply.reply["data"];
    // The next start moves by a full page however many rows came: 0, 20, 40.
    done({.ok = ok, .rows = reply.data["lists"], .next = start + BoardPage, .more = reply.data["remain"].num() > 0});
    // Only the first page brings the reader's own place, so loading further pages leaves the
    // footer alone.
    if (ok && start == 0) m_report(reply.data["self"]);
  });
}

void BoardView::changed() {
  // Until the first load is done, an empty list does not yet mean an empty board.
  if (!m_list.isLoaded()) return;
  showPodium();
  // The notice belongs to the part below the podium, so it also shows when the podium is filled
  // and no row is left over.
  m_empty->gone(int(m_list.rows().size()) > m_board.onPodium);
}

// The list covers the bar and the podium, also where it is clear. Each is tapped through an area above it, until the
// rows have come over that place.
void BoardView::addTapAreas(HostView& page) {
  struct Area {
    double covered;  // with the list's upper edge there
    Ref<HostView> view;
  };
  constexpr double Covered = 60;  // of a picture, until a tap belongs to the list
  std::vector<Area> areas;
  for (const PodiumPlace::Look& look : Best) {
    HostView& area = page.add<HostView>().size(look.side, look.side).centerX(look.x).top(look.top);
    m_podiumTaps[areas.size()] = area;
    // The index is taken before the area is appended, so the faces get 0, 1 and 2, matching
    // m_podiumTaps.
    areas.push_back({look.top + Covered, area.onTap([this, at = int(areas.size())] { podiumTapped(at); })});
  }
  HostView& bar = page.add<HostView>().left(10).right(10).top(PastTop).height(PastHeight);
  areas.push_back({PastTop + PastHeight, bar.onTap([this] { openPast(); })});
  m_pastBar = areas.back().view;
  m_table->onScroll(m_life, [areas](double offset) {
    // The negated offset is where the list's upper edge stands. At 200 the side faces, covered
    // from 212 on, give their taps to the list, while the middle one keeps its own until 168 and
    // the bar until 75. Scrolling back shows the areas again.
    for (const Area& area : areas) area.view->hidden(-offset <= area.covered);
  });
}

}  // namespace kx::hall
