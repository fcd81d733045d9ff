#pragma once
#include <functional>
#include <string>

#include "foundation/lists/PagedList.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/views/HostTableView.h"

namespace kx::room {

class RoomContext;

// A page with the relations that the room has sold so far, the latest first.
class KXWolfRoomModeLRMMV2AuctionRecord : public Chained<KXWolfRoomModeLRMMV2AuctionRecord, HostView> {
 public:
  using OpenCard = std::function<void(const UserId& kanuid)>;
  KXWolfRoomModeLRMMV2AuctionRecord(RoomContext& room, const OpenCard& openCard);

 protected:
  void silenced() override;

 private:
  void ask(std::int64_t index, const PagedList::Done& done);
  void request(std::int64_t index, const PagedList::Done& done);

  RoomContext& m_room;
  PagedList m_records;
  Ref<HostTableView> m_table;
  Ref<HostView> m_empty;
  Lifetime m_life;
};

}  // namespace kx::room
