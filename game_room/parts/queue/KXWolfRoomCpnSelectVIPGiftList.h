#pragma once
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostTableView.h"

namespace kx::room {

class RoomContext;

// The page on which the host chooses what a place in the priority channel costs. It goes when he has chosen.
class KXWolfRoomCpnSelectVIPGiftList : public Chained<KXWolfRoomCpnSelectVIPGiftList, HostView> {
 public:
  KXWolfRoomCpnSelectVIPGiftList(RoomContext& room, const Value& gifts, const Value& chosen);
  void giftsCame() { m_table->reload(); }

 protected:
  void silenced() override;

 private:
  void addTopBar();
  void addList(const Value& gifts, const Value& chosen);
  void choose(const Value& gift);
  void close();

  RoomContext& m_room;
  Ref<HostTableView> m_table;
  Lifetime m_life;
};

}  // namespace kx::room
