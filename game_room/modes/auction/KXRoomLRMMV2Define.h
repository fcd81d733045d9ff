#pragma once
#include <cstdint>

namespace kx::room {

// How far an auction has come. The server moves it on.
enum KXWolfRoomLRMMV2GameStep : int {
  AuctionSetting = 0,  // the seller's seat can be taken, and whoever sits there says what is sold
  AuctionStarted = 1,  // bidders send the auction's gift
  AuctionStepTwo = 2,  // the seller and the best bidder earn a relation of their own
};

// What somebody can be in the mode. The last three are seats that it draws.
enum class KXWolfRoomLRMMV2UserPosition : std::uint8_t { Host = 1, Guest, Seller, Buyer, HonorGuest };

// How requests about its seats name them.
struct KXRoomLRMMV2Define {
  static constexpr int SeatFlag = 17, HonorGuestFlag = 3, SellerRole = 1;
  static constexpr int HonorGuests = 3, SeatedBidders = 3;
};

}  // namespace kx::room
