#pragma once
#include <memory>

#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/parts/chat/KXWolfRoomComponentChatViewPresenter.h"

namespace kx::gallery {

// The room's chat with a line of every kind.
class ChatWall {
 public:
  ChatWall(HostView& in, PageHost& page);

 private:
  void people();
  void room();
  void game();

  const room::RoomSettings m_settings;
  room::RoomContext m_room;
  room::KXWolfRoomComponentChatViewPresenter m_chat;
};

}  // namespace kx::gallery
