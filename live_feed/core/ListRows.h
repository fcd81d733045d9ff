#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "platform/values/Value.h"

namespace kx::live {

// The view that draws a row.
enum class RowKind : std::uint8_t {
  // A followed streamer, without or with pictures of friends who watch.
  Streamer,
  NewStreamer,
  Friends,
  NewFriends,
  // A recommended room, as a row or as one of two tiles.
  Single,
  FriendsSingle,
  Tile,
  VideoTile,
  // Notices and titles of the list.
  Notice,
  SmallNotice,
  Title,
  Footer,
  // Rooms for users who follow no streamer.
  SubTitle,
  Preview,
  // In a table: a row that hides and shows the rows after it; rooms side by side.
  Fold,
  Recommend,
  // Rooms in groups.
  GroupTitle,
  GroupTile,
  // Rooms in three columns.
  ColumnTitle,
  RoomCard,
  Gap,
  FullNotice
};

struct Row {
  RowKind kind;
  Record data;  // as the service sent it; shared by all copies of the row
};
using Rows = std::vector<Row>;

// How the service wants a list to look.
namespace ListStyle {
enum : int { previewNofollow = 3, newNormal = 11, newNormal_12 = 12, style3_second_line = 17, style3_single_line = 18 };
}

// The kinds of titles above three columns.
namespace TitleStyle {
enum : int { follow = 1, recommend = 2 };
}

RowKind recommendedKind(const Value& room, int style);

// The feed: followed streamers or a notice, then recommended rooms. `more`: others can be loaded.
struct FeedRows {
  Rows rows;
  int followed = 0;  // counted from the first row
  int recommended = 0, firstRecommended = 0;
};
// Makes the rows of a page from the first answer. `recommended` are its rooms, without those that are listed already.
using MakeRows = FeedRows (*)(const Value& data, const Value& recommended, bool more);

FeedRows parseStyle3ListData(const Value& data, const Value& recommended, bool more);
Rows parseStyle3MoreListData(const Value& recommended, int style, bool more);

// All followed streamers, those of the top list first.
FeedRows parseMyFollowListData(const Value& data, const Value& recommended, bool more);
// One under another: streamers who are live, then rooms, then streamers who are not live, behind a row that folds them
// away.
FeedRows parseTableListData(const Value& data, const Value& recommended, bool more);
// The groups of the answer, two tiles side by side.
FeedRows parseGridListData(const Value& data, const Value& recommended, bool more);
// Streamers who are live and the rooms, three side by side.
FeedRows parseStyle2ListData(const Value& data, const Value& recommended, bool more);

// Writes a change that the service reports into the row. False: nothing visible has changed.
bool updateStreamer(Record row, const Value& change);

Rows parsePreviewUnfollowListData(const Value& rooms, RowKind notice);

// The ids of the followed streamers, as requests for further pages need them.
std::string parseFollowStars(const Value& followed);

}  // namespace kx::live
