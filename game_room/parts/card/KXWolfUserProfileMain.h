#pragma once
#include "game_room/core/RoomContext.h"
#include "game_room/parts/card/KXWolfComponentMiniCardPresenter.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {

// The card of one user as a page of its own: whoever opens it stays in sight around it, and it closes with the card.
class KXWolfUserProfileMain : public Page {
 public:
  KXWolfUserProfileMain(PageHost& page, const RoomSettings& settings);

 private:
  struct NoRoom;
  RoomContext m_room;
  std::unique_ptr<MiniCardPage> m_in;
  KXWolfComponentMiniCardPresenter m_cards;
};

}  // namespace kx::room
