#pragma once
#include <string>

#include "foundation/color/palette.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {

// The place of a row at its left: a medal for the first three, else the number.
class PlaceMark {
 public:
  static constexpr double Width = 48;
  explicit PlaceMark(HostView& row, Color number = Muted, double textSize = 17, double width = Width);
  void show(const std::string& place, bool medals = true);

 private:
  const double m_textSize;
  Ref<HostImageView> m_medal;
  Ref<HostLabel> m_number;
};

}  // namespace kx
