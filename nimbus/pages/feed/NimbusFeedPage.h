/*
 * Declares the full-page feed, which fills in the steps FeedPage leaves open and always answers
 * current() with its one list. Its two bars show the same photo and badge and share the scroll
 * offset between them. Callbacks of the list reach into the other members, so the order of the
 * fields matters.
 */
#pragma once
#include <memory>
#include <optional>

#include "nimbus/core/widgets/PageViews.h"
#include "nimbus/pages/feed/FeedBars.h"
#include "nimbus/pages/feed/FeedPage.h"
#include "nimbus/pages/feed/FeedReleaseView.h"
#include "nimbus/pages/feed/PairMatching.h"

namespace kx::nimbus {

// The feed as a page of its own: all posts in one list under the night sky.
class NimbusFeedPage final : public FeedPage {
 public:
  NimbusFeedPage(PageHost& page, const NimbusSettings& settings);

 private:
  FeedList* current() override { return &m_list; }
  const Operation& operation() const override;
  void userKnown(const Value& user) override;
  bool leavesStatusBar() const override;
  void endReached(int row, bool isTap) override;
  void act(std::string_view action, const Value& post) override;

  FeedList::Actions actions();
  void barTapped(std::string_view action);
  void addButtons(HostView& window);
  void listen();
  int unread() const;
  void setBadge(const Value& count);
  void scrolled(double offset);
  void closeBuiness();

  // Stands before m_list, whose head callback assigns it: it is constructed earlier and destroyed
  // later than the list. Null until the head is built.
  std::unique_ptr<FeedTopBar> m_top;
  FeedList m_list;
  std::optional<FeedNavBar> m_bar;
  std::optional<FeedReleaseView> m_menu;
  std::optional<PageViews> m_views;
  PairMatching m_pairs;
  Lifetime m_life;
};

}  // namespace kx::nimbus
