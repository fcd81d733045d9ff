/*
 * Declares the trending page, which has one list for each category instead of a fixed set. The
 * current list is not stored but looked up by m_trendsId, so it can be null until a category has
 * been chosen.
 */
#pragma once
#include <map>
#include <memory>
#include <string>

#include "nimbus/core/widgets/NoResultView.h"
#include "nimbus/core/widgets/PageViews.h"
#include "nimbus/pages/feed/FeedPage.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostTabSegmentView.h"
#include "platform/views/HostViewPager.h"

namespace kx::nimbus {

// What everybody talks about, in categories that the service names.
class NimbusHotListView final : public FeedPage {
 public:
  NimbusHotListView(PageHost& page, const NimbusSettings& settings);

 private:
  FeedList* current() override;
  const Operation& operation() const override;
  Record fields() const override;
  bool isWanted(const FeedList* asked, const ApiReply& reply) override;
  void endReached(int row, bool isTap) override;

  void requestTrendsCategorList();
  void configUI(const Value& categories);
  void showError();
  void chosen(int tab);
  FeedList& listOf(int tab);
  // The tab must lie within m_categories, so callers check for an empty list first.
  std::string idOf(int tab) const { return m_categories[tab]["id"].text(); }

  // Comes from the page's parameters at first and follows the chosen tab afterwards; it is both a
  // key into m_lists and a field of each feed request.
  std::string m_trendsId;
  Value m_categories = Value::list();
  std::map<std::string, std::unique_ptr<FeedList>> m_lists;  // by category, made when it is first in sight
  Ref<HostLinearLayout> m_column;
  Ref<NoResultView> m_error;
  PageViews m_views;
  // m_asking covers the category request alone and is restarted with each try, while m_life holds
  // the listeners as long as the page lasts.
  Lifetime m_asking, m_life;
};

}  // namespace kx::nimbus
