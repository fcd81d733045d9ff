#pragma once
#include <string_view>

#include "platform/views/HostView.h"

namespace kx::room {

class GameSounds;
class RoomContext;

// The pages that the room itself has for billiards.
class GameMenuController {
 public:
  GameMenuController(RoomContext& room, HostView& layer, GameSounds& sounds)
      : m_room(room), m_layer(layer), m_sounds(sounds) {}

  void openRankPage() const;
  void openScorePage() const;
  void openRulePage() const;
  void openSettingPage() const;

  // A button inside the game asks for one of them, or only says that it was pressed.
  void buttonClicked(int type) const;

  void showMenuView(const HostView& moreButton) const;

 private:
  struct Item;
  static const Item items[];
  void choose(const Item& item) const;

  RoomContext& m_room;
  HostView& m_layer;
  GameSounds& m_sounds;
};

}  // namespace kx::room
