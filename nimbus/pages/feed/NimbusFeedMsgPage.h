#pragma once
#include <memory>

#include "nimbus/core/widgets/TitleGroupView.h"
#include "nimbus/pages/feed/FeedPage.h"
#include "platform/views/HostViewPager.h"

namespace kx::nimbus {

// The feed within the app's own screen: what many like, and what is new.
class NimbusFeedMsgPage final : public FeedPage {
 public:
  NimbusFeedMsgPage(PageHost& page, const NimbusSettings& settings);

 private:
  enum Tab : int { Hot, Newest };

  FeedList* current() override { return m_lists[m_tab].get(); }
  const Operation& operation() const override;
  Record fields() const override;
  void asking() override;
  void loaded(const Value& data, bool isRefresh) override;
  void endReached(int row, bool isTap) override;

  void createTabs(HostView& place);
  void scrollToIndexAndRefresh(Tab tab);
  void appeared();
  void listen();

  std::unique_ptr<FeedList> m_lists[2];  // the second only when there are tabs
  Tab m_tab = Hot;
  bool m_hasAppeared = false;
  Ref<TitleGroupView> m_titles;
  Ref<HostViewPager> m_pager;
  Lifetime m_life;
};

}  // namespace kx::nimbus
