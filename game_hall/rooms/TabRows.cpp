/*
 * Puts together the rows of one tab from the pages of the server. add() clears the list for a
 * first page, moves the mark for the next page and hands the data to one of two ways: lists of all
 * games get their headers, then the rooms, then a banner, while single games get rooms and then
 * banners at given positions. That order matters, since banners and broadcasts find their places
 * by counting the rows already there. Ids of listed rooms are kept across pages, so a room that is
 * sent again is left out.
 */
#include "game_hall/rooms/TabRows.h"

#include <algorithm>

namespace kx::hall {
namespace {

constexpr int CardStyles = 6;        // of room cards, in turn
constexpr int RoomsAboveBanner = 8;  // whole lines of two
constexpr int EntrancesInGrid = 6;   // the others stand in a row of their own

// The first person speaks for the whole list. Callers make sure that it isn't empty.
bool isRecommended(const Value& people) { return people[0]["recommend"].num() == 1; }

// Weddings stand out in the list, and count apart.
std::string_view specialSource(const Value& reason) {
  const int type = int(reason["type"].num());
  return type == 5 ? "baiwanxinniang" : type == 7 ? "shikongailian" : "";
}

// From "from" up to but not including "to", cut at the end of the list. A start behind the end
// gives an empty list, for which addHeader makes no row.
Value part(const Value& list, int from, int to) {
  Record out = Value::list();
  for (int i = from; i < std::min(to, list.size()); ++i) out.add(list[i]);
  return out;
}

}  // namespace

TabConfig::TabConfig(const Value& entry, bool isGame)
    : key(entry["tabkey"].text()),
      path(entry["path"].text()),
      title(entry["title"].text()),
      logPrefix(entry["logPrefix"].text()),
      logNum(entry["logNum"].whole()),
      countType(int(entry["countType"].num(2))),
      isGame(isGame) {}

// Broadcasts stay, as they don't come with the pages; placeBroadcasts puts them back.
void TabRows::startAfresh() {
  m_rows.clear();
  m_ids.clear();
  m_rooms = 0;
  m_headers = 0;
  m_next = 0;
  m_waitingBanners.clear();  // the first page brings them again
}

// The notice is itself a row, so only an add() with isRefresh set removes it again.
void TabRows::fail() {
  startAfresh();
  m_rows.push_back(makeRow(RowTheme::NoResult, "type", "net_error"));
}

std::int64_t TabRows::pageAfter(const Value& data) const {
  return m_tab.isGame ? data["currentPage"].whole() + 1 : data["index"].whole() + data["limit"].whole();
}

bool TabRows::add(const Value& data, bool isRefresh) {
  if (isRefresh || m_rows.empty()) startAfresh();
  // After startAfresh this counts from 0. If the first page says index 0 and limit 20, the mark is
  // 20, and a later page without both numbers gives 0 and leaves it there.
  m_next = std::max(m_next, pageAfter(data));  // behind the end a page may not say where it stands
  return m_tab.isGame ? addGamePage(data, isRefresh) : addPage(data, isRefresh);
}

// ---- Lists of all games. They end with the first page that brings no new room, whatever the server says.

bool TabRows::addPage(const Value& data, bool isRefresh) {
  m_offset = data["offset"].whole();
  if (isRefresh) {
    if (m_tab.isFriend()) {
      addHeader(RowTheme::KingKong, "data", data["topArea"]);
      addHeader(RowTheme::MatchEnters, "data", data["matchArea"]);
    }
    addPeople(data);
    placeBroadcasts();
    addEntrances(data["buttonsV2"]);
  }
  if (m_tab.isWolf() && m_known.createGameOptions.empty()) m_known.createGameOptions = data["options"];
  // The rooms have to be in before the banner, which needs enough of them above it.
  const bool hasNew = addRooms(data["list"]) > 0;
  if (isRefresh) placeBanner(data["banner"]);
  return hasNew;
}

void TabRows::addHeader(RowTheme theme, std::string_view key, const Value& content) {
  if (content.empty()) return;
  m_rows.push_back(makeRow(theme, key, content));
  ++m_headers;
}

void TabRows::addEntrances(const Value& buttons) {
  addHeader(RowTheme::GameMatchEnters, "list", part(buttons, 0, EntrancesInGrid));
  addHeader(RowTheme::MoreGames, "list", part(buttons, EntrancesInGrid, buttons.size()));
}

void TabRows::addPeople(const Value& data) {
  // Asked before the tab is checked, because it also updates the people kept in m_known: followed
  // ones that come with another tab end the recommendation, too.
  const Value people = peopleToShow(data["focus"]);
  if (!m_tab.isFriend() || people.empty()) return;
  m_rows.push_back(makeRow(RowTheme::Attention, "list", people).set("focusInfo", data["focusInfo"]));
  ++m_headers;
}

// Followed people come as the server sends them. The first ones that it recommends stay until followed ones come.
Value TabRows::peopleToShow(const Value& focus) {
  if (m_known.recommended.empty()) m_known.recommended = focus;
  if (!focus.empty() && !isRecommended(focus)) m_known.recommended = {};
  return focus.empty() || m_known.recommended.empty() ? focus : m_known.recommended;
}

bool TabRows::setBroadcasts(const Value& list) {
  m_broadcasts = list.isList() ? list.copy() : Value::list();
  return placeBroadcasts();
}

// They lie below the second row, and below the people whom one follows.
bool TabRows::placeBroadcasts() {
  std::erase_if(m_rows, [](const Value& row) { return themeOf(row) == RowTheme::Broadcast; });
  if (!m_tab.isFriend() || m_rows.size() < 2) return false;
  // Found after the old broadcasts are gone, so that they don't shift the count. They get no share
  // in m_headers.
  const std::size_t at = m_rows.size() > 2 && themeOf(m_rows[2]) == RowTheme::Attention ? 3 : 2;
  if (!m_broadcasts.empty())
    m_rows.insert(m_rows.begin() + std::ptrdiff_t(at), makeRow(RowTheme::Broadcast, "list", m_broadcasts));
  return true;
}

// ---- Rooms

int TabRows::addRooms(const Value& rooms) {
  // Goes on where the last page ended: with 20 rooms and no headers the next one gets 20 % 6 + 1 =
  // 3, and the number then rises with each room added.
  int style = int(m_rows.size()) <= m_headers ? 1 : int(m_rows.size()) % CardStyles + 1 + m_headers;
  int added = 0;
  for (const Value& sent : rooms.items()) {
    const std::string id = sent["roominfo"]["roomid"].text();
    // The insertion both tests and remembers the id. Rooms without an id are skipped, except in a
    // game's list, where the empty id counts like any other and lets one such room in.
    if ((id.empty() && !m_tab.isGame) || !m_ids.insert(id).second) continue;
    Record room = sent.copy();
    ++added;
    const std::string gotoText = room["gotoStr"].text();
    room.set("localIndex", style++);
    ++m_rooms;
    if (!gotoText.empty()) room.set("gotoStr", insertSource(gotoText, sourceOf(room, m_rooms)));
    m_rows.push_back(std::move(room));
  }
  return added;
}

std::string TabRows::sourceOf(const Value& room, std::int64_t number) const {
  // Comes before the look at weddings, so that a wedding behind the first logNum rooms also gets
  // the shared name.
  if (number > m_tab.logNum) return m_tab.logPrefix + "-after";
  const Value reason = room["recommend_reason"];
  const std::string_view special = specialSource(reason);
  const std::string named = reason["inner_source"].text();
  if (!special.empty()) return named.empty() ? std::string(special) : named;
  return m_tab.logPrefix + '-' + std::to_string(number);
}

void TabRows::placeBanner(const Value& banner) {
  const int first = int(std::ranges::count_if(m_rows, [](const Value& row) { return themeOf(row) != RowTheme::Room; }));
  const int at = first + RoomsAboveBanner;
  // With 6 other rows the place is 14. 9 rooms make 15 rows and the banner goes in before the
  // last; 8 rooms make 14 and there is none, so it never ends the list.
  if (!banner.empty() && int(m_rows.size()) > at)
    m_rows.insert(m_rows.begin() + at, makeRow(RowTheme::Banner, "list", banner));
}

// ---- Lists of single games

bool TabRows::addGamePage(const Value& data, bool isRefresh) {
  const std::int64_t page = data["currentPage"].whole();
  if (isRefresh && !data["focus"].empty() && !isRecommended(data["focus"])) m_known.recommended = {};
  if (m_tab.isWolf() && m_known.createGameOptions.empty()) m_known.createGameOptions = data["options"];
  addRooms(data["items"]);
  placeGameBanners(data["banner"]);
  return data["totalPages"].whole() > page;
}

void TabRows::placeGameBanners(const Value& banners) {
  // New banners are taken only when none is waiting; otherwise those of this page are passed over.
  if (m_waitingBanners.empty()) {
    for (const Value& banner : banners.items()) m_waitingBanners.push_back(banner);
  }
  auto next = m_waitingBanners.begin();
  for (; next != m_waitingBanners.end(); ++next) {
    const std::int64_t at = (*next)["index"].whole();
    // Positions count from 1 and include the banners placed before. The first one that doesn't fit
    // ends the loop, and those behind it wait with it.
    if (at < 1 || at > std::int64_t(m_rows.size())) break;
    m_rows.insert(m_rows.begin() + at - 1, makeRow(RowTheme::Banner, "list", (*next)["list"]));
  }
  m_waitingBanners.erase(m_waitingBanners.begin(), next);
}

}  // namespace kx::hall
