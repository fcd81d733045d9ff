#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "platform/time/Lifetime.h"
#include "platform/views/HostListAdapter.h"

namespace kx {

// Pages side by side, one at rest. A page is made when it is first shown and filled each time that it comes into view;
// neighbours are made only if `ahead` asks for them. Pages count from 0.
//
// A turn reports onScrolling up to progress 1 towards the page where it rests, then onPageChanged if that is another
// page, then onSettled. A jump without animation reports onPageChanged alone, at once.
class HostViewPager : public Chained<HostViewPager, HostView> {
 public:
  HostViewPager();
  ~HostViewPager() override;

  // The rows of the adapter's first section are the pages. The pager doesn't ask for their sizes, and reports no taps
  // on them.
  HostViewPager& adapter(std::shared_ptr<HostListAdapter> adapter);
  HostViewPager& adapter(const LifeSign& owner, std::shared_ptr<HostListAdapter> adapter);
  HostViewPager& adapter(const LifeSign& owner, HostListAdapter& adapter);
  // As `rows` of a list: `pager.pages<Page>([this] { return 3; }, [this](Page& page, int at) { page.show(at); })`.
  template <class Page, class Count, class Show, class... Extras>
  requires std::is_invocable_r_v<int, Count&> HostViewPager& pages(Count count, Show show, Extras... extras) {
    return adapter(rowsOf<Page>(std::move(count), std::move(show), std::move(extras)...));
  }
  template <class Page, class Count, class Show, class... Extras>
  HostViewPager& pages(const LifeSign& owner, Count count, Show show, Extras... extras) {
    return adapter(owner, rowsOf<Page>(std::move(count), std::move(show), std::move(extras)...));
  }

  // Pages that keep their content, such as those of tabs: `make` builds each page once, when it is first seen, and
  // `seen` is called every time.
  using TabPage = std::function<void(HostCell& page, int tab)>;
  HostViewPager& tabs(const LifeSign& owner, int count, TabPage make, TabPage seen = {});

  HostViewPager& across(bool horizontal = true);  // by default; false: pages turn upwards
  HostViewPager& swipeEnabled(bool enabled = true);
  HostViewPager& loop(bool endless = true);
  HostViewPager& autoTurn(double seconds = 3);  // 0: never; waits while a finger holds the page
  // How many pages on either side of the current one are made before they are seen, and kept afterwards.
  HostViewPager& ahead(int pages);

  // Any number may listen, each as long as its owner lives: a tab strip and the page that shows both.
  HostViewPager& onScrolling(const LifeSign& owner, std::function<void(double progress, int from, int to)> handler);
  HostViewPager& onPageChanged(const LifeSign& owner, std::function<void(int page)> handler);
  HostViewPager& onSettled(const LifeSign& owner, std::function<void(int page)> handler);

  void reload();
  void scrollTo(int page, bool animated = false);
  int current() const;
  int pageCount();
  HostCell* pageAt(int page);  // nothing while it is not shown

 protected:
  void placeChildren(Rect box) override;
  Point contentShift() const override;
  void arrange() override;
  void attached() override;
  void detached() override;
  void silenced() override;
  void pageEnded() override;
  bool catchesTouches() const override;
  bool hearsTaps() const override { return false; }
  bool wantsDrag(Point moved) const override;
  void dragged(const Touch& touch) override;
  bool wheeled(Point delta) override;

 private:
  HostViewPager& setAdapter(std::optional<LifeSign> owner, std::shared_ptr<HostListAdapter> adapter);

  struct State;
  std::unique_ptr<State> m_pager;
};

}  // namespace kx
