/*
 * Changes a text by moving two labels that share one place. roll() swaps their roles, so that the
 * old text leaves in one label while the new one arrives in the other; show() stops both and sets
 * the text at once.
 */
#include "nimbus/core/widgets/RollingText.h"

#include <utility>

#include "platform/PageHost.h"

namespace kx::nimbus {
namespace {

constexpr double Time = 0.25;

}  // namespace

RollingText::RollingText(PageHost& page, HostView& parent, double size, Weight weight) : m_page(page) {
  m_view = parent.add<HostView>().centerY();
  m_now = addText(*m_view, "", size, Quiet, weight);
  m_next = addText(*m_view, "", size, Quiet, weight);
}

void RollingText::show(std::string_view text, Color color) {
  for (const Ref<HostLabel>& label : {m_now, m_next}) clearAnimations(*label);
  m_next->text("");
  m_now->text(text).color(color).alpha(1).shift({});
}

void RollingText::roll(std::string_view text, Color color, Roll roll) {
  // The same text only takes the new colour and doesn't roll.
  if (m_now->shownText() == text) return void(m_now->color(color));
  std::swap(m_now, m_next);
  // It takes no room any more when it has gone.
  const auto gone = [old = &*m_next](bool isOver) {
    if (isOver) old->text("");
  };
  // After the swap `m_next` holds the old text. With `Up` it goes from 0 to -25 while the new one
  // comes from 25 to 0.
  m_page.animate(*m_next).y(0, roll.to).alpha(1, 0).seconds(Time).onEnd(*m_next, gone).start();
  m_now->text(text).color(color);
  m_page.animate(*m_now).y(roll.from, 0).alpha(0, 1).seconds(Time).start();
}

}  // namespace kx::nimbus
