#pragma once
#include <array>
#include <memory>
#include <vector>

#include "game_room/modes/auction/KXRoomLRMMV2RankItemView.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

// Who bids most: three rows, whose people slide to their new places, and those who come after them.
class KXRoomLRMMV2RankView {
 public:
  static constexpr Size Whole{175, 225};
  KXRoomLRMMV2RankView(KXRoomLRMMV2GamePresenter& game, HostView& place);

  void updateRankData();
  std::array<std::unique_ptr<KXRoomLRMMV2RankItemView>, KXRoomLRMMV2Define::SeatedBidders>& rows() { return m_rows; }

 private:
  using Bidders = std::vector<AuctionPlayer>;
  struct Follower {  // a place behind the first three
    Ref<HostImageView> avatar;
    Ref<HostLabel> count;
  };
  void buildFollowers(HostView& place);
  Follower addFollower(HostView& row, int place);
  void buildHint(HostView& place);
  void showHint();
  bool slide(const Bidders& bidders);
  void draw(const Bidders& bidders);
  void drawFollowers(const Bidders& bidders);
  void tapFollower(std::size_t place) const;

  KXRoomLRMMV2GamePresenter& m_game;
  std::array<std::unique_ptr<KXRoomLRMMV2RankItemView>, KXRoomLRMMV2Define::SeatedBidders> m_rows;
  std::array<Follower, 3> m_followers;
  Ref<HostView> m_hint, m_unlocked;
  Ref<HostLabel> m_missing;
  Ref<HostImageView> m_gift;
  bool m_isSliding = false;
  Lifetime m_slides;
};

}  // namespace kx::room
