/*
 * Shows queued messages one at a time: a label fades in, stands, fades out, and is removed before
 * the queue hears that it is over. A tap reports and opens the page but leaves this timing alone.
 */
#include "foundation/notices/TaskToasts.h"

#include <string>

#include "foundation/widgets/safeClick.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostLabel.h"
#include "platform/views/LastTap.h"

namespace kx {

void TaskToasts::show(const Toast& toast) {
  constexpr double Top = 120, Fade = 0.3, Shown = 3;
  HostLabel& label =
      m_layer->add<HostLabel>().text(toast.words["text"].text()).font(15).color(white()).lines(2).align(Align::Center);
  label.background(black(0.65))
      .corner(10)
      .padding({20, 14, 20, 14})
      .maxWidth(m_layer->size().width * 0.8)
      .centerX()
      .top(Top);
  // The handler keeps its own copy of the toast, as it runs after show() has returned.
  label.onTap([this, &label, toast] {
    safeClick(m_page, label);
    toast.tapped();
    const std::string page = toast.words["gotoUrl"].text();
    if (!page.empty()) m_page.host().navigator.open(page);
  });
  m_page.host().lastTap.guard(label, toast.words["gotoUrl"].text());
  m_toast = Ref<HostView>(label);
  m_page.animate(label).alpha(0, 1).seconds(Fade).start();
  // Counted from the start of the fade in, so the label is fully visible for about 2.7 of the 3
  // seconds.
  m_page.after(Shown, m_life, [this] {
    m_page.animate(*m_toast)
        .alpha(1, 0)
        .seconds(Fade)
        .onEnd(m_life,
               [this](bool) {
                 m_toast.reset();
                 m_queue.over();
               })
        .start();
  });
}

}  // namespace kx
