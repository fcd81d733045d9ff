#pragma once
#include <functional>

#include "platform/views/HostView.h"

namespace kx {

class PageHost;

// Covers a page that could not load what it shows: the way back, and a button that tries again.
class TryAgainView : public Chained<TryAgainView, HostView> {
 public:
  explicit TryAgainView(PageHost& page);
  TryAgainView& onAgain(std::function<void()> handler);

 protected:
  void silenced() override;

 private:
  PageHost& m_page;
  Ref<HostView> m_button;
};

}  // namespace kx
