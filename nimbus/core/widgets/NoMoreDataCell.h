#pragma once
#include <string_view>

#include "platform/views/HostLabel.h"

namespace kx::nimbus {

// The end of a list: a few quiet words between two short lines.
class NoMoreDataCell : public Chained<NoMoreDataCell, HostView> {
 public:
  NoMoreDataCell();
  NoMoreDataCell& updateTip(std::string_view tip);
  NoMoreDataCell& lines(bool shown);

 private:
  Ref<HostLabel> m_tip;
  Ref<HostView> m_left, m_right;
};

}  // namespace kx::nimbus
