#pragma once
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class KXWolfFaceGiftViewV2;
class RoomContext;

// Gifts that fly from the sender's seat to the receiver's, a few at a time. Where people sit is asked when a gift
// starts: one whose receiver has no seat by then is dropped.
class KXWolfFaceGiftViewV2Presenter {
 public:
  KXWolfFaceGiftViewV2Presenter(RoomContext& room, HostView& layer);
  ~KXWolfFaceGiftViewV2Presenter();

  void addGiftToQueue(const Value& gift, const UserId& sender, const UserId& receiver);
  void clear() { m_waiting.clear(); }  // what flies lands

 private:
  struct Flight {
    Value gift;
    UserId sender, receiver;
  };
  bool start(const Flight& flight);
  void landed(const KXWolfFaceGiftViewV2& flown);

  RoomContext& m_room;
  const Ref<HostView> m_layer;
  std::deque<Flight> m_waiting;
  std::vector<std::unique_ptr<KXWolfFaceGiftViewV2>> m_flying;
  Lifetime m_life;
};

}  // namespace kx::room
