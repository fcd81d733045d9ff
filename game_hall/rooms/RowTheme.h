#pragma once
#include <cstdint>

#include "platform/values/Value.h"

namespace kx::hall {

// What a row of a tab's list is. The server sends the first kind; the others are made of the rest of its reply.
enum class RowTheme : std::int64_t {
  Room = 1,
  Banner = 80,
  Attention = 90,   // people and rooms that one follows
  Broadcast = 100,  // promotion broadcasts
  MoreGames = 101,
  KingKong = 102,  // shortcuts
  MatchEnters = 103,
  GameMatchEnters = 104,
  NoResult = 404,  // nothing came, or nothing was there
  NoMoreData = 500,
};
inline RowTheme themeOf(const Value& row) { return RowTheme(row["theme"].whole()); }
inline Record makeRow(RowTheme theme, std::string_view key, Value content) {
  return Value::map({{"theme", int(theme)}, {key, std::move(content)}});
}

}  // namespace kx::hall
