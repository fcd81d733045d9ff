/*
 * Finds the dearest deal of a day and the leading couple, and dresses the person who asks in the
 * prizes for them. awardBest compares him with both results, so he can win a frame, a car for two,
 * both or nothing. Each prize is worn for PrizeTime, and the words returned tell of those he got.
 */
#include "local_service/hall/prizes.h"

#include <algorithm>

#include "local_service/Operation.h"
#include "local_service/feed/Waves.h"
#include "local_service/hall/RoomGuide.h"
#include "local_service/hall/looks.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Rooms.h"

namespace kx::service {
namespace {

constexpr double PrizeTime = 7 * 86'400;

// The partner is the other side of the best pair. Whoever is on neither side gets an empty Value,
// and awardBest then skips the car.
Value partnerInBestCouple(const Request& request) {
  const Value best = bestCouple(request.rooms);
  if (sameId(best["left"]["kanuid"], request.me())) return best["right"];
  return sameId(best["right"]["kanuid"], request.me()) ? best["left"] : Value();
}

Value carWith(const Value& partner) {
  constexpr int ForTwo = 2;
  return Value::map({{"type", int(Worn::Car)},
                     {"small_source_pic", "sports_car"},
                     {"big_source", "car_ride.svga"},
                     {"audio_source", "asset:media/car_ride.mp3"},
                     {"show_avatar", 1},
                     {"car_type", ForTwo},
                     {"double_location", R"([{"x": 410, "y": 275}, {"x": 285, "y": 275}])"},
                     {"_partner_avatar_", partner["avatar"]},
                     {"avatar_into", 900},
                     {"avatar_duration", 2200}});
}

}  // namespace

// Games 2 and 17 give Hunter, 14 gives Partners, and any other number falls to Lovers.
Best bestIn(const Value& game) {
  constexpr int CoupleShow = 14, Auctions[] = {2, 17};
  if (std::ranges::count(Auctions, game.whole())) return Best::Hunter;
  return game.whole() == CoupleShow ? Best::Partners : Best::Lovers;
}

Value bestDeal(Rooms& rooms, const std::string& day) {
  Value best;
  for (const Value& deal : rooms.bonds().deals().items()) {
    // Days are compared as text, so `day` needs the same form: a year of four digits, then month
    // and day of two each, joined by hyphens.
    if (rooms.waves().localDate(deal["time"], "%Y-%m-%d") != day) continue;
    // Of equally dear deals the first one found stays. A day without deals leaves `best` empty.
    if (deal["price"].whole() > best["price"].whole()) best = deal;
  }
  return best;
}

Value bestCouple(const Rooms& rooms) {
  Value best;
  for (const Value& pair : rooms.bonds().couples().items()) {
    // Couples are ranked by their "today" count, and here too the first of equals stays.
    if (pair["today"].whole() > best["today"].whole()) best = pair;
  }
  return best;
}

std::string awardBest(const Request& request, const std::string& day) {
  constexpr int Picture = 1;
  std::string words;
  if (sameId(bestDeal(request.rooms, day)["kanuid_from"], request.me())) {
    wearFor(request, Value::map({{"type", int(Worn::Frame)}, {"show_type", Picture}, {"show_pic", "hunter_frame"}}),
            PrizeTime);
    words = "恭喜你成为昨日最佳猎人，限定头像框已戴上";
  }
  if (const Value partner = partnerInBestCouple(request)) {
    wearFor(request, carWith(partner), PrizeTime);
    // The second half starts with other words when the hunter's prize came first, so that both
    // read as one sentence.
    words += (words.empty() ? "恭喜你和" : "；你和") + partner["name"].text() + "成为昨日最佳情侣，双人座驾已送到";
  }
  return words;
}

}  // namespace kx::service
