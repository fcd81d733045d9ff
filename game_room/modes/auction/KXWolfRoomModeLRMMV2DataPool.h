#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "game_room/modes/KXWolfRoomModeBaseDataPool.h"
#include "game_room/modes/auction/AuctionData.h"
#include "game_room/modes/auction/KXRoomLRMMV2Define.h"
#include "game_room/modes/auction/KXRoomLRMMV2PlayerInfo.h"
#include "platform/time/Lifetime.h"
#include "platform/time/Listeners.h"
#include "platform/values/Ids.h"

namespace kx::room {

class RoomContext;
struct RoomSync;

// The auction as the server has told it.
class KXWolfRoomModeLRMMV2DataPool : public KXWolfRoomModeBaseDataPool {
 public:
  explicit KXWolfRoomModeLRMMV2DataPool(RoomContext& room);

  // ---- Who is where. Nothing: the seat is free.
  AuctionPlayer sellerInfo;
  std::vector<AuctionPlayer> rankInfo;  // all bidders, the best first
  std::array<AuctionPlayer, KXRoomLRMMV2Define::HonorGuests> honorGuestInfo;
  AuctionPlayer auctioneer, bidder;  // of the second stage: who was sold, and to whom
  std::optional<AuctionData> auctionData;
  bool isSetting = false;  // somebody else is choosing what to sell
  bool isSynced = false;   // the room has been told anew since the own user came in

  void initGameInfo(const RoomSync& sync);
  void updateAuctionInfo(const Value& record);
  void updateRankInfo(const Value& list);
  void initStepTwoInfo(const Value& push);
  void updateHonorGuests(const Value& list);  // all of them
  void updateHonorGuest(const Value& record);
  void removeHonorGuest(const UserId& kanuid);
  void clearData();  // the auction is over; host, guests of honour and levels stay

  std::vector<AuctionPlayer> auctionPlayers() const;  // all but the guests of honour; some hold two places
  std::vector<AuctionPlayer> everybody() const;
  std::vector<KXWolfRoomUserModel*> users() const override;  // those who speak
  bool isGameGuest(const UserId& kanuid) const;              // is sold, or belongs to the second stage
  int honorSeatOf(const UserId& kanuid) const;               // from 1; 0: none
  bool checkSeatIsFull(int) const override { return bool(sellerInfo); }

  // ---- What has been reached
  bool hasGift() const;  // somebody has bid
  struct Missing {
    double amount = 0;
    bool isHeat = false;  // else gifts
  };
  std::optional<Missing> getUnLockStep2GiftNumDiff() const;  // nothing: there is no bidder, or no second stage
  bool hasUnLockStep2() const;
  double getRelationNum7() const { return relationInfo["base_level"].num(); }
  double getRelationNum30() const { return relationInfo["senior_level"].num(); }
  bool hasUnLockRelation7() const;
  std::optional<std::int64_t> totalRelationNum() const;  // the heat of the second stage's pair
  std::optional<int> getGiftEffectType(const KXRoomLRMMV2PlayerInfo& player) const;  // how a bidder's row shines

  Listeners<> giftSkinChanged;

 private:
  void askGiftSkin();
  void updateGiftSkin();

  RoomContext& m_room;
  Value relationInfo;
  Lifetime m_life;
};

}  // namespace kx::room
