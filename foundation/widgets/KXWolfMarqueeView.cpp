/*
 * Rolls messages through a strip with two labels that swap roles. A cycle goes from `rest` through
 * `passBy`, which `OnlyVertical` skips, to `roll` and back to `rest`; `then` sets the waits
 * between them. Waits and the ends of animations hang on `m_cycle`, so restarting it cuts off an
 * earlier run, while clearing `m_isAnimating` only keeps further steps from being set.
 */
#include "foundation/widgets/KXWolfMarqueeView.h"

#include <algorithm>
#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "platform/PageHost.h"

namespace kx {
namespace {

constexpr double TextLeft = 28.5, TextRight = 10, TextLeftAlone = 4;
constexpr double RollTime = 1.5, PointsPerSecond = 35;

}  // namespace

KXWolfMarqueeView::KXWolfMarqueeView(PageHost& page, Size size, std::string_view defaultText, Scroll scroll)
    : m_page(page), m_size(size), m_scroll(scroll), m_scale(ScreenMetrics::of(page).scale) {
  this->size(size.width, size.height).background(black(0.3)).corner(size.height / 2).clip();
  m_icon = add<HostImageView>().image("notice").size(19 * m_scale, 19 * m_scale).left(5.5 * m_scale).centerY();
  // Twice the strip's height has room for both labels, one below the other; the strip itself clips
  // the lower half.
  m_textArea = add<HostView>().height(2 * size.height).top(0).clip();
  for (Ref<HostLabel>* label : {&m_top, &m_bottom}) {
    *label = m_textArea->add<HostLabel>().font(12).color(white()).height(size.height).left(0).top(0);
    if (scroll == OnlyVertical) (*label)->width(Dim::match()).align(Align::Center);
  }
  m_bottom->shift({0, size.height});
  showNoticeIcon(true);
  setDefaultText(defaultText);
}

double KXWolfMarqueeView::roomForText() const {
  // Without the icon a strip of 300 leaves 292 for the text, whatever the scale.
  return m_size.width - (m_icon->isHidden() ? 2 * TextLeftAlone : (TextLeft + TextRight) * m_scale);
}

double KXWolfMarqueeView::fitToText(HostLabel& label) const {
  const double width = label.naturalWidth();
  // With `OnlyVertical` the label keeps the width of the text area, so that its words stay
  // centred.
  if (m_scroll == BothWays) label.width(width);
  return width;
}

void KXWolfMarqueeView::setShowMessages(std::vector<std::string> messages) {
  m_messages = std::move(messages);
  // The label on show isn't touched: a running strip keeps its old text and rolls on to the second
  // of the new messages.
  m_position = 1;
}

void KXWolfMarqueeView::insertMessage(const std::vector<std::string>& messages, std::optional<int> position) {
  const int at = position.value_or(m_position + 1);
  // After the last message the usual place is one past the end, which counts as outside and so
  // means the start. `m_position` doesn't move along with the insertion.
  const bool isInside = at >= 1 && at <= int(m_messages.size());
  m_messages.insert(m_messages.begin() + (isInside ? at - 1 : 0), messages.begin(), messages.end());
}

void KXWolfMarqueeView::setNoticeIcon(std::string_view address) { m_icon->image(address); }

void KXWolfMarqueeView::showNoticeIcon(bool shown) {
  m_icon->hidden(!shown);
  // `roomForText` asks whether the icon is hidden, so the icon has to be set first.
  m_textArea->left(shown ? TextLeft * m_scale : TextLeftAlone).width(roomForText());
}

void KXWolfMarqueeView::setDefaultText(std::string_view text) { show(*m_top, text); }

void KXWolfMarqueeView::setTextColor(Color color) {
  m_top->color(color);
  m_bottom->color(color);
}

void KXWolfMarqueeView::show(HostLabel& label, std::string_view text) const {
  // Clearing the shift undoes the way a long message has moved sideways.
  label.text(text).shift({});
  fitToText(label);
}

// What an earlier run has left under way gives way to the message of now.
void KXWolfMarqueeView::startAnimation() {
  if (m_isAnimating || m_messages.empty()) return;
  m_isAnimating = true;
  // Without the restart, steps still waiting from a stopped run would go on beside the new ones.
  // The labels may also have been caught in the middle of a roll, so both are put back in place.
  m_cycle.restart();
  clearAnimations(*m_top);
  clearAnimations(*m_bottom);
  m_bottom->shift({0, m_size.height});
  show(*m_top, message());
  rest();
}

void KXWolfMarqueeView::then(double seconds, void (KXWolfMarqueeView::*step)()) {
  // The flag is read when a step is set, not when it comes due, so a step that is already waiting
  // still runs after `stopAnimation`.
  if (m_isAnimating) m_page.after(seconds, m_cycle, [this, step] { (this->*step)(); });
}

void KXWolfMarqueeView::rest() {
  if (m_scroll == OnlyVertical) return then(5, &KXWolfMarqueeView::roll);
  then(1.5, &KXWolfMarqueeView::passBy);
}

void KXWolfMarqueeView::passBy() {
  const double hidden = fitToText(*m_top) - roomForText();
  // A message that fits moves on after 1.5 + 0.5 = 2 seconds. One that is 70 points too long takes
  // 70 / 35 = 2 seconds to pass, then stands for one more.
  if (hidden <= 0) return then(0.5, &KXWolfMarqueeView::roll);
  const auto passed = [this](bool) { then(1, &KXWolfMarqueeView::roll); };
  m_page.animate(*m_top).x(0, -hidden).seconds(hidden / PointsPerSecond).onEnd(m_cycle, passed).start();
}

void KXWolfMarqueeView::roll() {
  // The list may have been emptied since the last step; the remainder below would then divide by
  // zero.
  if (m_messages.empty()) return stopAnimation();
  // Positions count from 1 and wrap: 3 of 3 gives 3 % 3 + 1 = 1.
  m_position = m_position % int(m_messages.size()) + 1;
  show(*m_bottom, message());
  m_page.animate(*m_top).y(0, -m_size.height).seconds(RollTime).start();
  const auto rolled = [this](bool) {
    // After the swap `m_top` again names the label in view, and the one that rolled out is used
    // for the next message.
    std::swap(m_top, m_bottom);
    rest();
  };
  m_page.animate(*m_bottom).y(m_size.height, 0).seconds(RollTime).onEnd(m_cycle, rolled).start();
}

}  // namespace kx
