#pragma once
#include <memory>
#include <string>
#include <vector>

#include "nimbus/core/widgets/RollingText.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

// A count whose changed digits roll. Shortened counts change without a movement.
class CounterLabel {
 public:
  // `none` stands in place of 0.
  CounterLabel(PageHost& page, HostView& parent, std::string none, double size);

  void textColor(Color normal, Color selected) { m_normal = normal, m_selected = selected; }
  void setCount(int count);
  int count() const { return m_count; }
  void increase(int by = 1);
  void decrease();
  void setSelected(bool selected);
  HostLinearLayout& contentView() const { return *m_row; }

 private:
  void write(Color color, const RollingText::Roll* roll);

  PageHost& m_page;
  const std::string m_none;
  const double m_size;
  Ref<HostLinearLayout> m_row;
  std::vector<std::unique_ptr<RollingText>> m_slots;  // a digit each
  int m_count = 0;
  Color m_normal = Quiet, m_selected = Quiet;
};

}  // namespace kx::nimbus
