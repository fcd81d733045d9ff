#include "live_feed/core/ListRows.h"

namespace kx::live {
namespace {

RowKind followedKind(const Value& streamer, bool isNew) {
  const bool hasFriends = !streamer["friendImgs"].empty();
  if (isNew) return hasFriends ? RowKind::NewFriends : RowKind::NewStreamer;
  return hasFriends ? RowKind::Friends : RowKind::Streamer;
}

void addRecommended(Rows& rows, const Value& rooms, int style) {
  for (const Value& room : rooms.items()) rows.push_back({recommendedKind(room, style), room});
}

}  // namespace

RowKind recommendedKind(const Value& room, int style) {
  switch (style) {
    case ListStyle::style3_second_line: return room["cover_video"].text().empty() ? RowKind::Tile : RowKind::VideoTile;
    case ListStyle::style3_single_line: return room["friendImgs"].empty() ? RowKind::Single : RowKind::FriendsSingle;
    default: return RowKind::Streamer;
  }
}

FeedRows parseStyle3ListData(const Value& followed, const Value& recommended, int style, int recommendedStyle,
                             bool more) {
  FeedRows feed;
  Rows& rows = feed.rows;
  for (const Value& streamer : followed.items())
    rows.push_back({followedKind(streamer, style == ListStyle::newNormal), streamer});
  feed.followed = int(rows.size());
  if (rows.empty()) rows.push_back({RowKind::SmallNotice, {}});
  if (!recommended.empty()) rows.push_back({RowKind::Title, {}});
  feed.firstRecommended = int(rows.size());
  feed.recommended = recommended.size();
  addRecommended(rows, recommended, recommendedStyle);
  if (!more) rows.push_back({RowKind::Footer, {}});
  return feed;
}

Rows parseStyle3MoreListData(const Value& recommended, int style, bool more) {
  Rows rows;
  addRecommended(rows, recommended, style);
  if (!more) rows.push_back({RowKind::Footer, {}});
  return rows;
}

Rows parseMyFollowListData(const Value& followed, const Value& topList, int style) {
  const bool isNew = style == ListStyle::newNormal || style == ListStyle::newNormal_12;
  Rows rows;
  const auto add = [&](const Value& streamer) { rows.push_back({followedKind(streamer, isNew), streamer}); };
  for (Value streamer : topList.items()) add(streamer.set("is_top_list", true));
  for (const Value& streamer : followed.items()) add(streamer);
  rows.push_back({rows.empty() ? RowKind::Notice : RowKind::Footer, {}});
  return rows;
}

Rows parsePreviewUnfollowListData(const Value& rooms, RowKind notice) {
  if (rooms.empty()) return {};
  Rows rows{{notice, {}}, {RowKind::SubTitle, {}}};
  for (const Value& room : rooms.items()) rows.push_back({RowKind::Preview, room});
  return rows;
}

std::string parseFollowStars(const Value& followed) {
  std::string ids;
  for (const Value& streamer : followed.items()) ids += (ids.empty() ? "" : ",") + streamer["kanuid"].text();
  return ids;
}

}  // namespace kx::live
