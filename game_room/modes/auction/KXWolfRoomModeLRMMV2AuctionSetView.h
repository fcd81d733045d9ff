#pragma once
#include <functional>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;

// What the seller offers: a relation, for how long, and the gift that people bid with. The first of each is chosen.
class KXWolfRoomModeLRMMV2AuctionSetView : public Chained<KXWolfRoomModeLRMMV2AuctionSetView, HostView> {
 public:
  // `offers`: lists of relations ("content") and durations ("time"). The gifts are asked for here.
  KXWolfRoomModeLRMMV2AuctionSetView(RoomContext& room, const Value& offers, std::function<void()> close);

 private:
  struct Choice {
    Value entry;
    Ref<HostLabel> pill;
  };
  void addTitle(std::string_view text, double top);
  HostLabel& addPill(HostView& row, Choice& choice, const Value& entry) const;
  void fillAuctionRelationshipData(const Value& offers);
  void fillAuctionGiftData(const Value& reply);
  void showGifts();
  void showGift(HostView& cell, int at);
  void startToAuction();

  RoomContext& m_room;
  const std::function<void()> m_close;
  Choice m_relation, m_time;
  std::vector<Value> m_gifts;
  int m_gift = 0;  // the chosen one
  Ref<HostView> m_giftCell;
  Ref<HostView> m_relations, m_times, m_giftArea;
  bool m_isStarting = false;
  Lifetime m_life;
};

}  // namespace kx::room
