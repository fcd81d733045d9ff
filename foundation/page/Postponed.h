#pragma once
#include <utility>

#include "foundation/page/leadOn.h"

namespace kx {

// What people ask of a page before it knows enough for it. The answer brings it, unless they have gone on meanwhile.
class Postponed {
 public:
  explicit Postponed(const PageHost& page) : m_page(page) {}

  bool isTooEarly() { return m_isWanted = !m_isKnown; }  // asked by a tap
  bool isDue() {                                         // asked when the answer has come
    m_isKnown = true;
    return std::exchange(m_isWanted, false) && isUndisturbed(m_page);
  }

 private:
  const PageHost& m_page;
  bool m_isKnown = false, m_isWanted = false;
};

}  // namespace kx
