#pragma once
#include <utility>

#include "foundation/page/leadOn.h"
#include "platform/PageHost.h"
#include "platform/views/PageWindow.h"

namespace kx {

// What people ask of a page before it knows enough for it. The answer brings it, unless they have gone on meanwhile: to
// another page, or to writing.
class Postponed {
 public:
  explicit Postponed(const PageHost& page) : m_page(page) {}

  bool isTooEarly() {  // asked by a tap
    m_written = m_page.window().typing();
    return m_isWanted = !m_isKnown;
  }
  bool isDue() {  // asked when the answer has come
    m_isKnown = true;
    const TextTarget* written = m_page.window().typing();
    return std::exchange(m_isWanted, false) && isOnTop(m_page) && (!written || written == m_written);
  }

 private:
  const PageHost& m_page;
  bool m_isKnown = false, m_isWanted = false;
  const TextTarget* m_written = nullptr;  // the field that had the keyboard then
};

}  // namespace kx
