#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game_hall/core/HallContext.h"
#include "game_hall/rooms/RowTheme.h"
#include "platform/values/Value.h"

namespace kx::hall {

// A tab of the home page or of the game zone, as its configuration names it.
struct TabConfig {
  explicit TabConfig(const Value& entry, bool isGame = false);
  bool isFriend() const { return !isGame && key == "friend"; }  // a game may have that name, too
  bool isWolf() const { return key == "wolf"; }

  std::string key, path, title;
  std::string logPrefix;  // with its number it says from where in the hall a room was entered;
  std::int64_t logNum;    // rooms after the first so many share one such place
  int countType;          // 1: how many people are in a room; 2: how hot it is
  bool isGame;            // a single one, by page numbers
};

// The rows of a tab's list, put together from the pages that the server sends: rooms, each once, below what leads to
// rooms of one kind. Lists of single games come by page number and place their banners themselves.
class TabRows {
 public:
  TabRows(const TabConfig& tab, HallContext::Known& known) : m_tab(tab), m_known(known) {}

  // The "data" of a reply. False: the list ends here.
  bool add(const Value& data, bool isRefresh);
  void fail();  // nothing came, and nothing is shown but that

  // Promotion broadcasts, which arrive on their own. False: there is no place for them yet.
  bool setBroadcasts(const Value& list);

  const std::vector<Value>& rows() const { return m_rows; }
  std::int64_t next() const { return m_next; }      // where the next page begins, or its number
  std::int64_t pageAfter(const Value& data) const;  // the one that came with it
  std::int64_t offset() const { return m_offset; }

 private:
  void startAfresh();
  bool addPage(const Value& data, bool isRefresh);
  bool addGamePage(const Value& data, bool isRefresh);
  void addHeader(RowTheme theme, std::string_view key, const Value& content);
  void addEntrances(const Value& buttons);
  void addPeople(const Value& data);
  Value peopleToShow(const Value& focus);
  bool placeBroadcasts();
  int addRooms(const Value& rooms);
  std::string sourceOf(const Value& room, std::int64_t number) const;
  void placeBanner(const Value& banner);
  void placeGameBanners(const Value& banners);

  const TabConfig& m_tab;
  HallContext::Known& m_known;
  std::vector<Value> m_rows;
  std::set<std::string> m_ids;  // of the rooms that are listed
  std::int64_t m_rooms = 0;
  int m_headers = 0;  // rows above the rooms, broadcasts aside
  std::int64_t m_next = 0, m_offset = 0;
  Value m_broadcasts = Value::list();
  std::vector<Value> m_waitingBanners;  // of games: for rows that have not come yet
};

}  // namespace kx::hall
