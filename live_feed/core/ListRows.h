#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "platform/values/Value.h"

namespace kx::live {

// What draws a row.
enum class RowKind : std::uint8_t {
  // Somebody who is followed, without or with pictures of friends who watch.
  Streamer,
  NewStreamer,
  Friends,
  NewFriends,
  // A recommended room, as a row or as one of two tiles.
  Single,
  FriendsSingle,
  Tile,
  VideoTile,
  // What the list says of itself.
  Notice,
  SmallNotice,
  Title,
  Footer,
  // Rooms for users who follow nobody.
  SubTitle,
  Preview,
  // In a table: hides and shows what follows it; rooms side by side.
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
  Record data;  // as the service sent it; shared by all who hold the row
};
using Rows = std::vector<Row>;

// How the service wants a list to look.
namespace ListStyle {
enum : int { previewNofollow = 3, newNormal = 11, newNormal_12 = 12, style3_second_line = 17, style3_single_line = 18 };
}

// What a title above three columns speaks of.
namespace TitleStyle {
enum : int { follow = 1, recommend = 2 };
}

RowKind recommendedKind(const Value& room, int style);

// The feed: followed streamers or a notice, then recommended rooms. `more`: others can be loaded.
struct FeedRows {
  Rows rows;
  int followed = 0;  // from the first row on
  int recommended = 0, firstRecommended = 0;
};
// How a page makes rows of the first answer. `recommended` are its rooms without those that are there already.
using MakeRows = FeedRows (*)(const Value& data, const Value& recommended, bool more);

FeedRows parseStyle3ListData(const Value& data, const Value& recommended, bool more);
Rows parseStyle3MoreListData(const Value& recommended, int style, bool more);

// All followed streamers, those of the top list first.
FeedRows parseMyFollowListData(const Value& data, const Value& recommended, bool more);
// One under another: who is live, then rooms, then those who are not live behind a row that folds them away.
FeedRows parseTableListData(const Value& data, const Value& recommended, bool more);
// The groups of the answer, two tiles side by side.
FeedRows parseGridListData(const Value& data, const Value& recommended, bool more);
// Who is live and the rooms, three side by side.
FeedRows parseStyle2ListData(const Value& data, const Value& recommended, bool more);

// Writes into the row what the service says has changed, and nothing else. False: people see nothing of it.
bool updateStreamer(Record row, const Value& change);

Rows parsePreviewUnfollowListData(const Value& rooms, RowKind notice);

// The ids of those who are followed, as further pages are asked for.
std::string parseFollowStars(const Value& followed);

}  // namespace kx::live
