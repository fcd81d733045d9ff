/*
 * Fills the page's window with one view per LAYER value, in enum order, and keeps a reference to
 * each for lookups by layer. Views shown above the layers go straight into the window instead.
 */
#include "game_room/core/LayerManager.h"

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

// As wide as the layout, on screens that are wider than it.
constexpr bool isCentred(LAYER layer) {
  return layer == LAYER::GAME_CONTROL || layer == LAYER::BEFORE || layer == LAYER::FRONT_LEVEL ||
         layer == LAYER::HIGH_LEVEL;
}

}  // namespace

void LayerManager::initContainer() {
  for (std::size_t i = 0; i < m_layers.size(); ++i) {
    HostView& layer = m_room.page().window().add<HostView>().fill();
    // Enum values begin at 1 and slots at 0: slot 2 is LAYER(3), GAME_CONTROL, which gets the
    // column's width.
    if (isCentred(LAYER(i + 1))) layer.width(m_room.screen().column).centerX();
    m_layers[i] = Ref<HostView>(layer);
  }
}

void LayerManager::showWindowView(Ref<HostView> view) const { m_room.page().window().insert(std::move(view)); }

}  // namespace kx::room
