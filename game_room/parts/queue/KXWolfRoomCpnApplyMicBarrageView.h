#pragma once
#include "foundation/lists/ShowQueue.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Announces who has come into the priority channel, one after another at the right edge.
class KXWolfRoomCpnApplyMicBarrageView {
 public:
  explicit KXWolfRoomCpnApplyMicBarrageView(RoomContext& room);
  // Who stands first there is announced before all who wait for it.
  void enqueue(const Value& user, bool isFirst);

 private:
  struct Banner {
    Value user;
    bool isFirst = false;
  };
  void show(const Banner& banner);

  RoomContext& m_room;
  ShowQueue<Banner> m_banners;
  Owned<HostView> m_shown;
  Lifetime m_life;
};

}  // namespace kx::room
