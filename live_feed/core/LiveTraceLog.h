#pragma once
#include "platform/values/Value.h"

namespace kx {
class PageHost;
}

namespace kx::live {

struct Row;

// Records which pages and rows users see.
class LiveTraceLog {
 public:
  explicit LiveTraceLog(const PageHost& page) : m_page(page) {}

  // Each is recorded once for a page.
  void logAppear();
  void logShow();
  void recordCell(const Row& row) const;  // each time that it comes into view

 private:
  Value params() const;
  const PageHost& m_page;
  bool m_hasAppeared = false, m_hasShown = false;
};

}  // namespace kx::live
