/*
 * Makes a row of dots and moves the current colour from one to another by repainting just those
 * two.
 */
#include "foundation/widgets/KXWolfIndicator.h"

namespace kx {

KXWolfIndicator::KXWolfIndicator(int count, Color current, Color others)
    : m_currentColor(current), m_otherColor(others) {
  across().gap(7);
  height(5).centerX();
  for (int i = 1; i <= count; ++i) add<HostView>().size(5, 5).corner(2.5).background(i == m_page ? current : others);
}

void KXWolfIndicator::setCurrentPageColor(int page) {
  // Pages outside the row are dropped, which keeps `m_page - 1` a valid index below. Without dots
  // nothing gets past this line.
  if (page == m_page || page < 1 || page > int(children().size())) return;
  children()[std::size_t(m_page - 1)]->background(m_otherColor);
  children()[std::size_t(page - 1)]->background(m_currentColor);
  m_page = page;
}

}  // namespace kx
