/*
 * Numbers the offers and posts each as an event whose callback opens the popup when its turn
 * comes; by comparing numbers, the callback sees whether a newer offer has overtaken it.
 */
#include "game_hall/pages/home/PopupSlot.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallEvents.h"

namespace kx::hall {

void PopupSlot::offer(Open open) {
  const int number = ++m_newest;
  if (const Ref<PopoverContainerView> earlier = m_shown) earlier->dismiss(false);
  m_hall.events().post(
      PopupOffered{[this, number, open = std::move(open)](HostView& layer, std::function<void()> over) {
        // An overtaken offer must still report that it is over, so that those behind it go on.
        if (number != m_newest) return over();
        PopoverContainerView& sheet = open(layer);
        m_shown = Ref<PopoverContainerView>(sheet);
        sheet.didDisappear(m_life, [this, over = std::move(over)] {
          m_shown = {};
          over();
        });
      }});
}

}  // namespace kx::hall
