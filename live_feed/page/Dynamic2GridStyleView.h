#pragma once
#include "live_feed/core/CheckOnlineManager.h"
#include "live_feed/core/LiveContext.h"
#include "live_feed/page/DynamicBaseView.h"

namespace kx::live {

// The feed: followed streamers who are live, then recommended rooms without end. What has changed meanwhile shows by
// itself.
class Dynamic2GridStyleView final : public DynamicBaseView {
 public:
  static constexpr LiveList List = LiveList::Feed;
  explicit Dynamic2GridStyleView(LiveContext& live);

 private:
  void loadDataFinish(const ListAnswer& answer) override;
  void viewAppear() override;
  void viewDisappear() override;

  void loadMore() override;
  void loadMoreDataFinish(const ListAnswer& answer);

  std::vector<Value> rowsFrom(int first, int count) const;
  void handleCheckOnLineCallBack(const Value& changes);
  void handleRecCheckOnLineCallBack(const Value& changes);

  int m_followed = 0, m_firstRecommended = 0, m_recommended = 0, m_recommendedStyle = 0;
  CheckOnlineManager m_followedPoll, m_recommendedPoll;
  Lifetime m_life;
};

}  // namespace kx::live
