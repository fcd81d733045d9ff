#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "foundation/question/Sale.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Who is the first of the room's board of the rich, or of the charming, may send a gift of his own. The gift panel says
// so once a day for each board, and sends the gift at a tap.
class PrivilegeGifts {
 public:
  PrivilegeGifts(RoomContext& room, HostView& layer, std::string receiver, int giftListId);

 private:
  enum class Board : std::uint8_t { Charm = 1, Rich = 2 };
  void offer(Board board);
  void show(Board board, const Value& gift, const std::string& product);
  void close(Board board);

  RoomContext& m_room;
  const Ref<HostView> m_layer;
  const std::string m_receiver;
  const int m_giftListId;
  Owned<HostView> m_popup;
  std::map<Board, Sale> m_sales;
  Lifetime m_life;
};

}  // namespace kx::room
