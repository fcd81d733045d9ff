#pragma once
#include <functional>
#include <utility>

#include "foundation/page/leadOn.h"
#include "platform/PageHost.h"
#include "platform/views/PageWindow.h"

namespace kx {

// Remembers a tap that came before the page knew enough to answer it. The answer then opens what was asked for, unless
// the user has gone on meanwhile: to another page, to writing, or to another menu.
class Postponed {
 public:
  explicit Postponed(const PageHost& page) : m_page(page) {}

  // Ask it at the tap; true: wait for the answer. `ask` sends the same request again, in case it was lost.
  bool isTooEarly(const std::function<void()>& ask = {}) {
    m_written = m_page.window().typing();
    if (!m_isKnown && ask) ask();
    return m_isWanted = !m_isKnown;
  }
  // Ask it when the answer has come; true: open it now.
  bool isDue() {
    m_isKnown = true;
    const TextTarget* written = m_page.window().typing();
    const bool goesOn = isOnTop(m_page) && (written ? written == m_written : !m_page.window().isCovered());
    return std::exchange(m_isWanted, false) && goesOn;
  }

 private:
  const PageHost& m_page;
  bool m_isKnown = false, m_isWanted = false;
  const TextTarget* m_written = nullptr;  // the field that had the keyboard then
};

}  // namespace kx
