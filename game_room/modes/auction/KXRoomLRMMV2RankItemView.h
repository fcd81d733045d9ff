#pragma once
#include <memory>
#include <optional>

#include "game_room/core/widgets/KXWolfRoomCpnSVGAView.h"
#include "game_room/modes/auction/KXRoomLRMMV2HeadView.h"

namespace kx::room {

// One of the three best bidders: a seat that speaks, with the value of his bids. Rows of high bids shine.
class KXRoomLRMMV2RankItemView {
 public:
  static constexpr double Height = 60;
  KXRoomLRMMV2RankItemView(KXRoomLRMMV2GamePresenter& game, HostView& column, int rank);

  void updateView(const AuctionPlayer& bidder);  // nothing: the place is free
  KXRoomLRMMV2HeadView& head() { return m_head; }
  HostView& view() const { return *m_view; }

 private:
  void showValue(std::int64_t value);
  void showEffect(std::optional<int> level);

  KXRoomLRMMV2GamePresenter& m_game;
  const int m_rank;
  const Ref<HostView> m_view, m_light;
  KXRoomLRMMV2HeadView m_head;
  Ref<HostLabel> m_name, m_value;
  std::optional<int> m_level;
  std::unique_ptr<KXWolfRoomCpnSVGAView> m_effect;
};

}  // namespace kx::room
