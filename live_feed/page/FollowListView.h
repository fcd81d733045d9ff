#pragma once
#include "live_feed/core/LiveContext.h"
#include "live_feed/core/LiveTraceLog.h"
#include "live_feed/page/DynamicBaseView.h"

namespace kx::live {

// The page of all followed streamers, live or not.
class FollowListView final : public DynamicBaseView {
 public:
  static constexpr LiveList List = LiveList::Followed;
  explicit FollowListView(LiveContext& live)
      : DynamicBaseView(live, {.title = "全部关注主播", .rows = parseMyFollowListData, .hasTopButton = false}) {}

 private:
  void loadDataFinish(const ListAnswer&) override { m_live.reports().logShow(); }
};

}  // namespace kx::live
