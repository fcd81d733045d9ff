#pragma once
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {

// A header that scrolls away, a strip that stays below it, and content with lists of its own:
//   layout.header().add<...>(); layout.pinned().add<HostTabSegmentView>(); layout.content().add<HostViewPager>();
// The header scrolls away first, then the list moves. Pulling down brings the list to its start, then the header back.
// Every list inside the content takes part by itself, also one that is added later.
class HostCoordinatorLayout : public Chained<HostCoordinatorLayout, HostView> {
 public:
  HostCoordinatorLayout();
  ~HostCoordinatorLayout() override;

  HostView& header() const;   // as high as its content
  HostView& pinned() const;   // as high as its content
  HostView& content() const;  // as high as the layout less the pinned strip

  double headerHidden() const;  // points of the header that are scrolled away
  void showHeader();
  HostCoordinatorLayout& onHeaderMoved(const LifeSign& owner, std::function<void(double hidden)> handler);

 private:
  struct State;
  Ref<State> m_parts;
};

}  // namespace kx
