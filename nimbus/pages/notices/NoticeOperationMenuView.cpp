/*
 * Lays a notice's buttons out as a row of pills in a strip that scrolls sideways and hands the
 * tapped one to m_tapped. bindActionList builds the row anew for each notice, so it can be called
 * again on the same view.
 */
#include "nimbus/pages/notices/NoticeOperationMenuView.h"

#include <utility>

#include "nimbus/core/look.h"
#include "platform/views/HostScrollView.h"

namespace kx::nimbus {

NoticeOperationMenuView::NoticeOperationMenuView(HostView& parent, Tapped tapped) : m_tapped(std::move(tapped)) {
  HostScrollView& strip = parent.add<HostScrollView>().across().indicator(false).width(Dim::match()).height(30);
  m_buttons = strip.marginLeft(63).marginTop(10).add<HostLinearLayout>().across().height(30);
  m_view = Ref<HostView>(strip);
}

void NoticeOperationMenuView::bindActionList(const Value& buttons) {
  m_buttons->removeAll();
  m_view->gone(buttons.empty());
  for (const Value& button : buttons.items()) {
    // Holds for the first button alone, because the row was emptied above; it gets the filled
    // look.
    const bool isFirst = m_buttons->children().empty();
    HostLabel& pill = addText(*m_buttons, button["text"].text(), 14, isFirst ? white() : Soft, Weight::Medium);
    pill.height(30).padding({10, 5, 10, 5}).corner(15).marginRight(10).align(Align::Center);
    pill.background(isFirst ? Color::pair(Brand, {69, 111, 220}) : Panel);
    // A dimmed one still reacts: the service has something to say about it.
    pill.alpha(button["enable"].num(1) == 0 ? 0.6 : 1).onTap([this, button] { m_tapped(button); });
  }
}

}  // namespace kx::nimbus
