#pragma once
#include <functional>
#include <memory>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostTableView.h"

namespace kx::room {

class KXRoomLRMMV2GamePresenter;

// Everybody who bids, with the own place below and the way into the bidding. It asks once and doesn't follow the
// auction.
class KXWolfRoomModeLRMMV2AuctionList : public Chained<KXWolfRoomModeLRMMV2AuctionList, HostView> {
 public:
  KXWolfRoomModeLRMMV2AuctionList(KXRoomLRMMV2GamePresenter& game, const std::function<void()>& close,
                                  const std::function<void()>& join);
  ~KXWolfRoomModeLRMMV2AuctionList() override;

 private:
  class Rows;
  class OwnBar;
  void fillData(const Value& reply);

  KXRoomLRMMV2GamePresenter& m_game;
  std::unique_ptr<Rows> m_rows;
  std::unique_ptr<OwnBar> m_own;
  Ref<HostTableView> m_table;
  Ref<HostView> m_empty;
  Value m_reply;  // absent: it is on its way
  Lifetime m_life;
};

}  // namespace kx::room
