/*
 * Keeps a number and shows it in a row of rolling texts, a character in each. The methods that
 * change the number store it first and then call `write`, which spreads the text over the slots in
 * the colour and the rolling direction it is given.
 */
#include "nimbus/core/widgets/CounterLabel.h"

#include <algorithm>

namespace kx::nimbus {
namespace {

constexpr int FirstShortened = 1000;

}  // namespace

CounterLabel::CounterLabel(PageHost& page, HostView& parent, std::string none, double size)
    : m_page(page), m_none(std::move(none)), m_size(size), m_row(parent.add<HostLinearLayout>().across()) {
  setCount(0);
}

void CounterLabel::setCount(int count) {
  m_count = std::max(count, 0);
  write(m_normal, nullptr);
}

void CounterLabel::increase(int by) {
  m_count += by;
  write(m_selected, &RollingText::Up);
}

// At 0 it returns before `write`, so the colour stays as well.
void CounterLabel::decrease() {
  if (m_count == 0) return;
  --m_count;
  write(m_normal, &RollingText::Down);
}

void CounterLabel::setSelected(bool selected) {
  for (const auto& slot : m_slots) slot->color(selected ? m_selected : m_normal);
}

void CounterLabel::write(Color color, const RollingText::Roll* roll) {
  const std::string text = formatNumber(m_count);
  // A count of 0 takes one slot, which holds the whole of `m_none`, however long it is.
  const std::size_t slots = m_count == 0 ? 1 : text.size();
  while (m_slots.size() < slots)
    m_slots.push_back(std::make_unique<RollingText>(m_page, *m_row, m_size, Weight::Regular));
  // Slots stay once made. When the text shrinks from three characters to two, the third slot is
  // shown empty, without a roll.
  for (std::size_t i = 0; i < m_slots.size(); ++i) {
    const std::string part = i >= slots ? "" : m_count == 0 ? m_none : text.substr(i, 1);
    if (roll && m_count < FirstShortened && i < slots) {
      m_slots[i]->roll(part, color, *roll);
    } else {
      m_slots[i]->show(part, color);
    }
  }
}

}  // namespace kx::nimbus
