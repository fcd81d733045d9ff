#pragma once
#include "platform/views/HostLinearLayout.h"

namespace kx {

// One dot for each page, the current one in a colour of its own.
class KXWolfIndicator : public Chained<KXWolfIndicator, HostLinearLayout> {
 public:
  explicit KXWolfIndicator(int count, Color current = {146, 146, 146}, Color others = {216, 216, 216});
  void setCurrentPageColor(int page);  // from 1; there is always one current page

 private:
  const Color m_currentColor, m_otherColor;
  int m_page = 1;
};

}  // namespace kx
