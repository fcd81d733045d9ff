#pragma once
#include "foundation/question/Sale.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class KXWolfRoomFlowCardListView;
class RoomContext;

// Cards that bring visitors to the room. The store knows whether one works for it now.
class KXWolfRoomFlowCardPresenter {
 public:
  explicit KXWolfRoomFlowCardPresenter(RoomContext& room);

 private:
  void show();

  RoomContext& m_room;
  KXWolfRoomFlowCardListView* m_list = nullptr;  // while its sheet is open
  Sale m_sale;
  Lifetime m_life;
};

}  // namespace kx::room
