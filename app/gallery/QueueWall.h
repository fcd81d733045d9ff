#pragma once
#include <memory>
#include <vector>

#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/parts/queue/KXWolfRoomCpnApplyMicPresenter.h"

namespace kx::gallery {

// The queue for the microphone: its button in every state, and its sheet as each kind of viewer has it.
class QueueWall {
 public:
  QueueWall(HostView& in, PageHost& page);

 private:
  void addButtons(HostView& column);
  void addSheets(HostView& column);
  void open(int mode, bool isHost, bool manages);

  const room::RoomSettings m_settings;
  room::RoomContext m_room;
  std::vector<std::unique_ptr<room::KXWolfRoomCpnApplyMic>> m_buttons;
  std::unique_ptr<room::KXWolfRoomCpnMicSequencePresenter> m_queue;
  room::KXWolfRoomCpnApplyMicBarrageView m_banners;
};

}  // namespace kx::gallery
