#pragma once
#include <cstddef>
#include <vector>

#include "platform/time/Loop.h"
#include "platform/views/HostView.h"

namespace kx {
class PageHost;
}

namespace kx::room {

// A small box that shows one of its rows at a time. Every five seconds the next one slides up into its place, after the
// last one the first again.
class KXWolfUnlimitedVerticalScrollView : public Chained<KXWolfUnlimitedVerticalScrollView, HostView> {
 public:
  KXWolfUnlimitedVerticalScrollView(PageHost& page, double height);

  using Rows = std::vector<Ref<HostView>>;
  void setRows(const Rows& rows);    // the first shows and stays
  void start(std::size_t next = 1);  // from the first row; the first change leads to that one
  void reset();                      // back to the first row, which stays
  bool running() const { return m_timer.running(); }

 protected:
  static constexpr double SlideTime = 0.3;
  struct Turn {
    bool fades = false, downwards = false;
    double busy = 0;  // the row needs so long before the next may come
  };
  // How a row comes into view.
  virtual Turn turnTo(std::size_t row) { return {}; }
  void silenced() override { m_timer.stop(); }

 private:
  void turn();
  void slide(std::size_t row, double from, double to, bool fades);

  PageHost& m_page;
  const double m_height;
  Rows m_rows;
  std::size_t m_shown = 0, m_next = 1;
  double m_busyUntil = 0;
  HostTimer m_timer;
};

// Two rows that take turns: the second comes up from below, the first returns from above.
class KXNoticeBannerView : public KXWolfUnlimitedVerticalScrollView {
 public:
  using KXWolfUnlimitedVerticalScrollView::KXWolfUnlimitedVerticalScrollView;

 protected:
  Turn turnTo(std::size_t row) override { return {.fades = true, .downwards = row == 0}; }
};

}  // namespace kx::room
