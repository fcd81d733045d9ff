#pragma once
#include "live_feed/cells/RoomCard.h"
#include "live_feed/page/DynamicBaseView.h"

namespace kx::live {

// Live rooms in groups, two side by side.
class DynamicGridStyleView final : public DynamicBaseView {
 public:
  static constexpr LiveList List = LiveList::Feed;
  explicit DynamicGridStyleView(LiveContext& live)
      : DynamicBaseView(live, {.title = "我关注的主播", .rows = parseGridListData, .resumesCovers = false}) {}
};

// Live rooms, three side by side: those of followed streamers first.
class DynamicStyle2View final : public DynamicBaseView {
 public:
  static constexpr LiveList List = LiveList::Feed;
  explicit DynamicStyle2View(LiveContext& live)
      : DynamicBaseView(live, {.title = "直播动态",
                               .rows = parseStyle2ListData,
                               .grid = {.span = 3,
                                        .itemGap = RoomCard::Gap,
                                        .lineGap = RoomCard::Gap,
                                        .inset = {RoomCard::Gap, 0, RoomCard::Gap, 0}},
                               .outside = RoomCard::Outside}) {}
};

}  // namespace kx::live
