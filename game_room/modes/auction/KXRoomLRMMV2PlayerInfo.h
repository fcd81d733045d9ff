#pragma once
#include <cstdint>
#include <memory>

#include "game_room/core/state/KXWolfRoomUserModel.h"

namespace kx::room {

// Somebody in the auction: who is sold, who bids, and the guests of honour.
struct KXRoomLRMMV2PlayerInfo final : KXWolfRoomUserModel {
  std::int64_t num = 0;  // gifts given in this auction; `like_value` is the heat that they are worth

  explicit KXRoomLRMMV2PlayerInfo(const Value& record) { KXRoomLRMMV2PlayerInfo::update(record); }
  void update(const Value& record) override;

  // News of some user that carry only what has changed: of this one, or of whoever keeps him company.
  enum Presence : std::uint8_t { Unchanged, Left, Seated };
  void follow(const Value& news, Presence presence = Unchanged);

  bool isAbsent() const { return user_status == Away; }
  std::int64_t value() const { return like_value > 0 ? like_value : num; }  // as the ranking shows it
};

// Views keep whom they show, also while a newer record has taken his place.
using AuctionPlayer = std::shared_ptr<KXRoomLRMMV2PlayerInfo>;

}  // namespace kx::room
