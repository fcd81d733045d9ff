#pragma once
#include "live_feed/core/CheckOnlineManager.h"
#include "live_feed/page/DynamicBaseView.h"
#include "live_feed/page/OpenLiveView.h"

namespace kx::live {

// The feed as a table. Streamers who are not live can be folded away, and who has just gone live is announced.
class DynamicDefaultView final : public DynamicBaseView {
 public:
  static constexpr LiveList List = LiveList::Feed;
  explicit DynamicDefaultView(LiveContext& live);

 private:
  void loadDataFinish(const ListAnswer& answer) override;
  void viewAppear() override;
  void viewDisappear() override;

  void fold(bool isFold);
  void handleCheckOnLineCallBack(const Value& changes);

  Rows m_lived;  // folded away
  CheckOnlineManager m_followedPoll;
  OpenLiveView m_openLiveBar;
  Lifetime m_life;
};

}  // namespace kx::live
