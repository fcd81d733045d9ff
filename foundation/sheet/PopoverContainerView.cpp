/*
 * Slides a panel over a dimmed ground and takes it away again. openSheet() adds the view and calls
 * show(); slideIn() waits for the layout and then moves the panel in. Leaving the page or tapping
 * outside goes through left() to dismiss(), which moves the panel out and ends in gone(). Two
 * flags steer this: m_moving makes left() ignore attempts during a slide, and m_closing lets the
 * sheet close only once.
 */
#include "foundation/sheet/PopoverContainerView.h"

#include <utility>

#include "foundation/widgets/coverPage.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

Gravity placeOf(AnimationDirection direction) {
  switch (direction) {
    case AnimationDirection::Center: return {Align::Center, Align::Center};
    case AnimationDirection::TopToBottom: return {Align::Center, Align::Start};
    // Sheets that slide in from the right also rest at the bottom.
    default: return {Align::Center, Align::End};
  }
}

}  // namespace

PopoverContainerView::PopoverContainerView(PageHost& page, AnimationDirection direction)
    : m_page(page), m_direction(direction) {
  fill().background(m_ground).swallow().onLeave([this] { left(); });
  m_panel = add<HostLinearLayout>();
  m_panel->width(Dim::match()).gravity(placeOf(direction)).background(white()).swallow();
}

PopoverContainerView& PopoverContainerView::ground(Color color) {
  m_ground = color;
  return background(color);
}

PopoverContainerView& PopoverContainerView::slideTime(double seconds) {
  m_slideTime = seconds;
  return *this;
}

PopoverContainerView& PopoverContainerView::disableDismissOnTouchOutside(bool disable) {
  // This concerns the tap only; the leave handler set in the constructor stays.
  return disable ? onTap(nullptr) : onTap([this] { left(); });
}

PopoverContainerView& PopoverContainerView::hookDismissOnTouchOutside(std::function<void()> instead) {
  m_onOutside = std::move(instead);
  return *this;
}

PopoverContainerView& PopoverContainerView::didDisappear(const LifeSign& owner, std::function<void()> handler) {
  // The owner is asked when the sheet has gone, not when the handler is set.
  m_onGone = [owner, handler = std::move(handler)] {
    if (owner.on()) handler();
  };
  return *this;
}

void PopoverContainerView::silenced() {
  m_onOutside = m_onGone = nullptr;
  // Takes the spinner away too, if the sheet was still waiting.
  endWait();
}

void PopoverContainerView::left() {
  if (m_moving) return;
  // The hook replaces dismissal, so the sheet stays unless the hook closes it. It runs from a
  // copy, since it may itself cause m_onOutside to be replaced or cleared.
  if (const auto instead = m_onOutside) return instead();
  dismiss();
}

void PopoverContainerView::show() {
  alpha(0);
  slideIn();
}

void PopoverContainerView::slideIn() {
  if (m_closing) return;
  m_moving = true;
  // The panel's height is known when it has been laid out.
  m_panel->alpha(0);
  m_page.post(m_life, [this] {
    background(m_ground);
    // The ground fades in only after show() has set its alpha to 0; a later slideIn() on a visible
    // ground moves just the panel.
    if (motion().alpha == 0) m_page.animate(*this).alpha(0, 1).seconds(m_slideTime).start();
    m_panel->alpha(1);
    move(true, [this] { m_moving = false; });
  });
}

// Both directions share one path with its ends swapped: a panel 300 high sliding from the bottom
// goes from 300 to 0 on its way in and from 0 to 300 on its way out.
void PopoverContainerView::move(bool in, std::function<void()> then) {
  const auto from = [in](double away) { return in ? away : 0; };
  const auto to = [in](double away) { return in ? 0 : away; };
  const Size panel = m_panel->size(), window = size();
  HostAnimation slide = m_page.animate(*m_panel);
  slide.seconds(m_slideTime);
  switch (m_direction) {
    case AnimationDirection::BottomToTop: slide.y(from(panel.height), to(panel.height)); break;
    case AnimationDirection::TopToBottom: slide.y(from(-panel.height), to(-panel.height)); break;
    case AnimationDirection::RightToLeft: slide.x(from(window.width), to(window.width)); break;
    case AnimationDirection::Center: slide.scale(in ? 0 : 1, in ? 1 : 0).alpha(in ? 0 : 1, in ? 1 : 0); break;
  }
  slide.onEnd(m_life, [then = std::move(then)](bool) { then(); }).start();
  // Only the way out fades the ground here; slideIn() does it for the way in.
  if (!in) m_page.animate(*this).alpha({}, 0).seconds(m_slideTime).start();
}

void PopoverContainerView::dismiss(bool animated) {
  // Later calls return here, so gone() is reached once even if a button and an outside tap both
  // dismiss.
  if (std::exchange(m_closing, true)) return;
  endWait();
  if (!animated) return gone();
  m_moving = true;
  enabled(false);  // a second tap on its buttons has no effect
  move(false, [this] { gone(); });
}

// This ground blocks the page already, and the spinner must let taps through to it.
void PopoverContainerView::wait() {
  m_waits = true;
  m_panel->enabled(false);
  m_page.showLoading(false);
}

// Harmless without a wait. The result tells whether the sheet is still attached and not closing,
// so that a late answer can be dropped.
bool PopoverContainerView::endWait() {
  if (std::exchange(m_waits, false)) {
    m_panel->enabled(true);
    m_page.hideLoading();
    m_page.host().lastTap.renewed(*this);  // it shows only now what can be tapped
  }
  return parent() && !m_closing;
}

void PopoverContainerView::gone() {
  // Keeps the view alive until the handler has returned, though it is being removed.
  const Ref<HostView> kept(*this);
  // Copied first, because silenced() clears m_onGone.
  const auto onGone = m_onGone;
  m_life.restart();
  silence(*this);
  // Runs last, so the handler finds this sheet already ended.
  if (onGone) onGone();
}

PopoverContainerView& openSheet(PageHost& page, HostView* layer, AnimationDirection direction) {
  // Without a layer the sheet goes above the dialogs of the page's window.
  HostView& parent = layer ? *layer : page.window().above(PageWindow::Above::Dialog);
  PopoverContainerView& sheet = parent.add<PopoverContainerView>(page, direction);
  coverPage(sheet);
  sheet.show();
  return sheet;
}

}  // namespace kx
