/*
 * Turns the service's answers into the rows of a page, choosing for each entry the view that draws
 * it. The functions with the signature of MakeRows are interchangeable, so one page can show its
 * first answer in different arrangements; parseStyle3MoreListData continues the rows that
 * parseStyle3ListData began. Entries are copied out of the answer, because updateStreamer later
 * writes into a row's data in place and all copies of that row see it.
 */
#include "live_feed/core/ListRows.h"

#include "live_feed/core/liveType.h"

namespace kx::live {
namespace {

constexpr std::string_view NobodyLive = "暂无开播主播";
constexpr std::string_view AllFollowed = "[|goto_universal_velapage|followList.vela|]";

bool isLive(const Value& streamer) { return liveTypeOf(streamer) != LiveType::NotLive; }
bool isNotice(const Row& row) { return row.kind == RowKind::Notice; }

RowKind followedKind(const Value& streamer, bool isNew) {
  const bool hasFriends = !streamer["friendImgs"].empty();
  if (isNew) return hasFriends ? RowKind::NewFriends : RowKind::NewStreamer;
  return hasFriends ? RowKind::Friends : RowKind::Streamer;
}

void addRecommended(Rows& rows, const Value& rooms, int style) {
  for (const Value& room : rooms.items()) rows.push_back({recommendedKind(room, style), room.copy()});
}

}  // namespace

// Only the two style3 values give rooms a look of their own; with another style, or none, a room
// is drawn like a followed streamer.
RowKind recommendedKind(const Value& room, int style) {
  switch (style) {
    case ListStyle::style3_second_line: return room["cover_video"].text().empty() ? RowKind::Tile : RowKind::VideoTile;
    case ListStyle::style3_single_line: return room["friendImgs"].empty() ? RowKind::Single : RowKind::FriendsSingle;
    default: return RowKind::Streamer;
  }
}

// Two followed streamers and five rooms give streamers at 0 and 1, the title at 2,
// firstRecommended 3 and, if no more can be loaded, the footer at 8. With nobody followed the
// notice is at 0, the title at 1 and firstRecommended is 2.
FeedRows parseStyle3ListData(const Value& data, const Value& recommended, bool more) {
  FeedRows feed;
  Rows& rows = feed.rows;
  const bool isNew = data["list_style"].whole() == ListStyle::newNormal;
  for (const Value& streamer : data["lists"].items()) rows.push_back({followedKind(streamer, isNew), streamer.copy()});
  // Counted before the notice is added, which is a row but no streamer.
  feed.followed = int(rows.size());
  if (rows.empty()) rows.push_back({RowKind::SmallNotice, {}});
  if (!recommended.empty()) rows.push_back({RowKind::Title, {}});
  // Taken after the title, so that it is the position of the first room itself.
  feed.firstRecommended = int(rows.size());
  feed.recommended = recommended.size();
  // The rooms have their own style under "interest"; the "list_style" read above is that of the
  // followed streamers.
  addRecommended(rows, recommended, int(data["interest"]["list_style"].whole()));
  if (!more) rows.push_back({RowKind::Footer, {}});
  return feed;
}

Rows parseStyle3MoreListData(const Value& recommended, int style, bool more) {
  Rows rows;
  addRecommended(rows, recommended, style);
  if (!more) rows.push_back({RowKind::Footer, {}});
  return rows;
}

FeedRows parseMyFollowListData(const Value& data, const Value&, bool) {
  const auto style = data["list_style"].whole();
  const bool isNew = style == ListStyle::newNormal || style == ListStyle::newNormal_12;
  Rows rows;
  const auto add = [&](const Value& streamer) { rows.push_back({followedKind(streamer, isNew), streamer.copy()}); };
  // The mark goes into a copy, so the answer itself stays as it came.
  for (const Value& streamer : data["top_list"].items()) add(streamer.copy().set("is_top_list", true));
  for (const Value& streamer : data["lists"].items()) add(streamer);
  // The kind is chosen before the row is added: a notice if there are no streamers, otherwise the
  // footer, never both.
  rows.push_back({rows.empty() ? RowKind::Notice : RowKind::Footer, {}});
  return {.rows = rows};
}

FeedRows parseTableListData(const Value& data, const Value& recommended, bool) {
  const bool isNew = data["list_style"].whole() == ListStyle::newNormal;
  Rows rows, others;
  // Splits the streamers by whether they are live; within each part they keep the service's order.
  for (const Value& streamer : data["lists"].items())
    (isLive(streamer) ? rows : others).push_back({followedKind(streamer, isNew), streamer.copy()});
  if (rows.empty() && others.empty()) rows.push_back({RowKind::Notice, {}});
  if (!recommended.empty()) {
    // The rooms are a single row that holds the whole list. The line is asked for only when live
    // streamers stand above: not after the notice, nor when all streamers are offline and `rows`
    // is still empty.
    rows.push_back({RowKind::Recommend, Value::map({{"show_line", !rows.empty() && !isNotice(rows.front())},
                                                    {"title", "为你推荐"},
                                                    {"lists", recommended}})});
  }
  // The fold row has to come directly before the streamers who aren't live, as it acts on the rows
  // after it.
  if (!others.empty()) rows.push_back({RowKind::Fold, Value::map({{"title", NobodyLive}})});
  rows.insert(rows.end(), others.begin(), others.end());
  rows.push_back({RowKind::Footer, {}});
  return {.rows = rows};
}

FeedRows parseGridListData(const Value& data, const Value&, bool) {
  Rows rows;
  for (const Value& group : data["containers"].items()) {
    Record title = Value::map({{"title", group["title"]}, {"icon", group["icon"]}, {"style", group["style"]}});
    // A group without rooms keeps its title, which then says so. The notice below is for an answer
    // without groups.
    if (group["list"].empty()) title.set("empty", NobodyLive);
    rows.push_back({RowKind::GroupTitle, title});
    for (const Value& room : group["list"].items()) rows.push_back({RowKind::GroupTile, room.copy()});
  }
  if (rows.empty()) rows.push_back({RowKind::Notice, {}});
  return {.rows = rows};
}

// The title above the followed streamers stays as an empty strip when none of them is live.
FeedRows parseStyle2ListData(const Value& data, const Value& recommended, bool) {
  Rows rows;
  for (const Value& streamer : data["lists"].items())
    if (isLive(streamer)) rows.push_back({RowKind::RoomCard, streamer.copy()});
  // Counted while `rows` holds nothing but live streamers; both titles carry this number.
  const int live = int(rows.size());
  if (live == 0 && recommended.empty()) {
    // The notice gets a title only if the user follows somebody, none of whom is live here.
    const Value title = data["lists"].empty() ? Value() : Value("我关注的主播暂无开播");
    return {.rows = {{RowKind::FullNotice, Value::map({{"action", AllFollowed}, {"title", title}})}}};
  }
  const auto titleOf = [&](int type) {
    return Row{RowKind::ColumnTitle, Value::map({{"titleType", type}, {"livingCount", live}, {"action", AllFollowed}})};
  };
  // Two live streamers and three rooms make eight rows: title, two cards, gap, title, three cards.
  // With nobody live there is no gap, and five rows remain.
  rows.insert(rows.begin(), titleOf(TitleStyle::follow));
  if (recommended.empty()) return {.rows = rows};
  if (live > 0) rows.push_back({RowKind::Gap, {}});
  rows.push_back(titleOf(TitleStyle::recommend));
  for (const Value& room : recommended.items()) rows.push_back({RowKind::RoomCard, room.copy()});
  return {.rows = rows};
}

// The row comes by value but shares its data with the list, so the writes below reach the list's
// own row.
bool updateStreamer(Record row, const Value& change) {
  const auto differs = [&](std::string_view key) { return row[key].text() != change[key].text(); };
  // Compared before the loop overwrites the old values. Tips and targets are written too, but
  // don't affect the result.
  const bool looksNew = differs("type") || differs("living_text");
  // These four are written even if the change lacks them, which clears the old value; the three
  // below keep theirs unless the change brings a new one.
  for (const std::string_view key : {"type", "living_text", "is_tip", "tip_text"}) row.set(key, change[key]);
  for (const std::string_view key : {"tap_goto", "action", "src"}) {
    if (change.has(key)) row.set(key, change[key]);
  }
  return looksNew;
}

// Without rooms there are no rows at all, not even the notice. "count" is what SubTitleCell shows
// outside the feed.
Rows parsePreviewUnfollowListData(const Value& rooms, RowKind notice) {
  if (rooms.empty()) return {};
  Rows rows{{notice, {}}, {RowKind::SubTitle, Value::map({{"count", rooms.size()}})}};
  for (const Value& room : rooms.items()) rows.push_back({RowKind::Preview, room.copy()});
  return rows;
}

std::string parseFollowStars(const Value& followed) {
  std::string ids;
  // The comma goes before each id but the first: 7 and 8 give "7,8".
  for (const Value& streamer : followed.items()) ids += (ids.empty() ? "" : ",") + streamer["kanuid"].text();
  return ids;
}

}  // namespace kx::live
