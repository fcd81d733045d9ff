/*
 * Holds the page of small room widgets, the room context they share, and the helpers that stay in
 * use after construction. Tap handlers capture the wall itself, so it has to live as long as its
 * views can be tapped.
 */
#pragma once
#include <memory>
#include <vector>

#include "foundation/widgets/BubbleTipView.h"
#include "foundation/widgets/HelpDialog.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/widgets/KXDiceView.h"
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "platform/time/Lifetime.h"

namespace kx::gallery {

// The small views that the game room is made of.
class RoomWidgetWall {
 public:
  RoomWidgetWall(HostView& in, PageHost& page);

 private:
  void buildSeats(HostView& card);
  void buildTags(HostView& card);
  void buildNews(HostView& card);
  void buildDice(HostView& card);
  void buildTips(HostView& card);
  void buildEmpty(HostView& card);
  void speak();

  PageHost& m_page;
  // Must stay before m_room, whose constructor takes it: members are built in the order of this
  // list, not in that of the initializers.
  const room::RoomSettings m_settings;
  room::RoomContext m_room;
  HelpDialog m_help;
  BubbleTipView m_bubble;
  std::vector<std::unique_ptr<room::KXWolfRoomCpnSeatVoiceEffect>> m_ripples;
  std::vector<std::unique_ptr<room::KXDiceView>> m_dice;
  // Destroyed first, before the ripples that speak() uses.
  Lifetime m_life;
};

}  // namespace kx::gallery
