#pragma once
#include <optional>
#include <string>

#include "platform/values/Value.h"

namespace kx::room {

// What is sold, for how long, and with which gift people bid.
struct AuctionData {
  std::string auctionType, auctionIcon;  // the relation
  double auctionTime = 0;                // in seconds
  Value giftId;
  double giftPrice = 0;
  std::string giftName, giftIcon;
  std::string skinName, skinIcon;  // of the gift; empty: it has none
  // What the best bidder must reach before the second stage: a heat, else a number of gifts.
  std::optional<double> likeValueThreshold, auctionThreshold;

  // From the room's record or from a push, whose names differ.
  static AuctionData from(const Value& record);
  void wear(const Value& skin);  // "skinName" and "skinIcon"

  const std::string& shownName() const { return skinName.empty() ? giftName : skinName; }
  const std::string& shownIcon() const { return skinIcon.empty() ? giftIcon : skinIcon; }
  std::string relation() const;  // "挚友·7天", in whole days
  std::string offer() const;     // all that a bidder reads before he pays
};

}  // namespace kx::room
