#pragma once
#include "game_room/parts/queue/KXWolfRoomCpnApplyMic.h"
#include "game_room/parts/queue/KXWolfRoomCpnApplyMicBarrageView.h"
#include "game_room/parts/queue/KXWolfRoomCpnMicSequencePresenter.h"

namespace kx::room {

// The queue in the room's corner: its button, which opens the sheet, and the news of its priority channel.
class KXWolfRoomCpnApplyMicPresenter {
 public:
  KXWolfRoomCpnApplyMicPresenter(RoomContext& room, MicQueueQuestions questions);
  Ref<HostView> micView() { return m_button.view(); }

 private:
  void changed(const QueueChanged& change);

  KXWolfRoomCpnMicSequencePresenter m_queue;
  KXWolfRoomCpnApplyMic m_button;
  KXWolfRoomCpnApplyMicBarrageView m_banners;
  Lifetime m_life;
};

}  // namespace kx::room
