#include "platform/views/MoreRows.h"

namespace kx {

void MoreRows::restart() {
  m_question.restart();
  m_isBeginning = true;
  m_isLoading = false;
  m_changed.tell();
}

void MoreRows::begin(bool more) {
  m_hasMore = more;
  m_isLost = false;
  m_asked = Never;
  end();
}

void MoreRows::load() {
  if (!m_hasMore || isBusy()) return;
  m_isLoading = true;
  m_isLost = false;
  m_changed.tell();
  m_ask();
}

void MoreRows::came(bool more) {
  m_hasMore = more;
  m_isLost = false;  // it may come after all
  end();
}

void MoreRows::failed() { end(); }

void MoreRows::lost() {
  m_isLost = true;
  end();
}

void MoreRows::end() {
  m_isBeginning = m_isLoading = false;
  m_changed.tell();
}

void MoreRows::reached(int rows) {
  if (!m_hasMore || isBusy() || m_isLost || m_asked == rows) return;
  m_asked = rows;
  load();
}

// A finger that came while a page was on its way has seen nothing of what that brought.
void MoreRows::touched() {
  if (!waitsForTouch()) return;
  m_asked = Never;
  m_changed.tell();
}

}  // namespace kx
