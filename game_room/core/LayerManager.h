#pragma once
#include <array>
#include <cstdint>

#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// From the bottom to the top.
enum class LAYER : std::uint8_t {
  ROOM_BACKGROUND = 1,
  NORMAL,        // the page's frame: top bar, game, seats, chat, dock
  GAME_CONTROL,  // of the running mode; emptied at every change
  LOW_LEVEL,     // barrage and menus
  BEFORE,
  FACE_GIFT,
  MIDDLE_LEVEL,   // cards, lists and sheets
  GIFT_KEYBOARD,  // the gift panel
  FRONT_LEVEL,
  GIFT_EFFECT,
  HIGH_LEVEL,  // users who come in
  WINDOW,      // notices, keyboards and alerts
};

// The room's twelve full-screen layers. Each component places its views on one of them, so that a gift always plays
// above the chat, whichever was there first. Touches on a layer's empty places reach the layers below.
class LayerManager {
 public:
  explicit LayerManager(RoomContext& room) : m_room(room) {}

  void initContainer();  // once, before a layer is asked for
  HostView& getLayerView(LAYER layer = LAYER::NORMAL) const { return *m_layers[std::size_t(layer) - 1]; }
  void clearLayerView(LAYER layer) const { getLayerView(layer).removeAll(); }
  // Above all layers.
  void showWindowView(Ref<HostView> view) const;

 private:
  RoomContext& m_room;
  std::array<Ref<HostView>, 12> m_layers;
};

}  // namespace kx::room
