/*
 * Turns a record into the goods of an auction and puts them into words. Each field is looked for
 * under its push name first, then under the name in the room's record, where the gift's fields lie
 * in "gift_info".
 */
#include "game_room/modes/auction/AuctionData.h"

namespace kx::room {
namespace {

constexpr double Day = 86'400;

std::optional<double> limit(const Value& number) {
  // A missing threshold stays empty rather than becoming 0, which any bidder would have reached.
  return number.isNone() ? std::nullopt : std::optional(number.num());
}

}  // namespace

AuctionData AuctionData::from(const Value& record) {
  const Value gift = record["gift_info"];
  // Chooses by presence, not by value: a 0 under the first name still wins over the second.
  const auto read = [](const Value& one, const Value& other) { return one.isNone() ? other : one; };
  AuctionData data;
  data.auctionType = read(record["auctionType"], record["type"]).text();
  data.auctionIcon = read(record["auctionIcon"], record["icon"]).text();
  data.auctionTime = read(record["auctionTime"], record["time"]).num();
  data.giftId = read(record["giftId"], gift["id"]);
  data.giftPrice = read(record["giftPrice"], gift["price"]).num();
  data.giftName = read(record["giftName"], gift["name"]).text();
  data.giftIcon = read(record["giftIcon"], gift["img"]).text();
  data.likeValueThreshold = limit(read(record["likeValueThreshold"], record["hot_threshold"]));
  data.auctionThreshold = limit(read(record["auctionThreshold"], record["threshold"]));
  return data;
}

void AuctionData::wear(const Value& skin) {
  skinName = skin["skinName"].text();
  skinIcon = skin["skinIcon"].text();
}

// Names the gift by its id, so that a skin doesn't change the text, while another gift or price
// does.
std::string AuctionData::offer() const { return giftId.text() + " for " + Value(giftPrice).text() + ", " + relation(); }

// Part days are cut off: 604800 seconds give 7 days, 129600 give 1.
std::string AuctionData::relation() const { return auctionType + "·" + std::to_string(int(auctionTime / Day)) + "天"; }

}  // namespace kx::room
