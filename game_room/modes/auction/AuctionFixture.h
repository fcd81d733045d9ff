/*
 * Puts an auction into a test and records what it asks of its surroundings. Static builders make
 * the JSON text of people, bidders and lists; `found` syncs it as the state of the room, while
 * `push`, `sits` and `stands` bring single events and then let the phone take a turn. `pairs` and
 * `panels` collect calls for the test to compare.
 */
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "foundation/events/EventBus.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/modes/ModeFixture.h"

namespace kx::room {

// The goods in the room's own names, with the gift nested. The time is 7 days in seconds.
inline constexpr std::string_view AuctionGoods =
    R"({"type": "挚友", "time": 604800, "icon": "friend", "hot_threshold": 1000,
        "gift_info": {"id": 301, "price": 10, "name": "lamp", "img": "lamp_icon"}})";
// The same goods in the names of a push, so both should read as equal `AuctionData`. It is a field
// without outer braces, because `push` adds those.
inline constexpr std::string_view PushedGoods =
    R"("auctionInfo": {"auctionType": "挚友", "auctionTime": 604800, "auctionIcon": "friend", "likeValueThreshold": 1000,
                       "giftId": 301, "giftPrice": 10, "giftName": "lamp", "giftIcon": "lamp_icon"})";

// For tests: an auction whose host is user 2.
class AuctionFixture : public ModeFixture {
 protected:
  AuctionFixture() : ModeFixture(GameType::LRMMV2) {
    phone.host.preferences.set("kx_wolf_lrmm_v2_guide_show", "1");
    // Each finished game leaves one entry, both ids joined by a plus and followed by the relation,
    // such as "3+4 " and its text.
    services.singleGameOver = [this](const std::string& a, const std::string& b, const std::string& relation) {
      pairs.push_back(a + "+" + b + " " + relation);
    };
    // The entry is the receiver's id, with " auction" after it if the panel is to show the
    // auction's gifts: "3 auction".
    room.events().on<ShowGiftPanel>(room.life(), [this](const ShowGiftPanel& panel) {
      panels.push_back(panel.receiver.kanuid + (panel.auctionGifts ? " auction" : ""));
    });
    host("2");
  }

  // The own user is 7.
  static std::string person(int id, std::string_view more = "") {
    // The uid is the id with a 0 behind it: person 3 has kanuid "3" and uid 30, so the two can't
    // be mistaken for each other. `more` lands just before the closing brace and must begin with a
    // comma.
    const std::string name = std::to_string(id);
    return R"({"kanuid": ")" + name + R"(", "uid": )" + name + R"(0, "name": "user)" + name + R"(", "avatar": "face)" +
           name + R"(", "sex": "F")" + std::string(more) + "}";
  }
  static std::string bidder(int id, int heat, int gifts = 1) {
    return person(id, R"(, "like_value": )" + std::to_string(heat) + R"(, "gift_num": )" + std::to_string(gifts));
  }
  static std::string listOf(const std::vector<std::string>& items) {
    std::string list;
    // Only items after the first get a comma before them; no items give "[]".
    for (const std::string& each : items) list += (list.empty() ? "" : ", ") + each;
    return "[" + list + "]";
  }

  void host(std::string_view id) { merge(R"({"host_info": {"kanuid": ")" + std::string(id) + R"("}})"); }
  // The room as the server knows it.
  void found(int stage, std::string_view seller = "", const std::vector<std::string>& bidders = {}) {
    // No seller is sent as an empty object, since an empty string would leave the JSON without a
    // value.
    const std::string sold = seller.empty() ? "{}" : std::string(seller);
    sync(R"({"stage": )" + std::to_string(stage) + R"(, "seller_info": )" + sold + R"(, "bidder_info": )" +
         listOf(bidders) + R"(, "auctions_level": {"base_level": 5000, "senior_level": 9000}})");
  }
  static std::string seller(int id) { return person(id, R"(, "auction_info": )" + std::string(AuctionGoods)); }
  void push(int event, const std::string& fields) {
    // `fields` follows a comma, so it must hold at least one field.
    mode->receivePushEventIMData(event, parseJson(R"({"cid": "100", )" + fields + "}"));
    phone.turn();
  }
  void ranking(const std::vector<std::string>& bidders) { push(1404, R"("rankingList": )" + listOf(bidders)); }
  void sits(int flag, int seat, const std::string& record) {
    // Writes the seat into the record too, so that it agrees with the argument passed beside it.
    const Value user = parseJson(record).set("position", seat);
    mode->refreshUserSeatStatus(user["kanuid"].text(), true, flag, seat, user);
    phone.turn();
  }
  void stands(int flag, int id) {
    // With seat -1 and no record, the id alone says who leaves.
    mode->refreshUserSeatStatus(std::to_string(id), false, flag, -1, {});
    phone.turn();
  }
  const Value& last(std::string_view path) const { return phone.http.last(path).params; }
  std::string buttonLogged() const { return last("v2/wolf/data/appLog")["buttonid"].text(); }

  static constexpr Point SellerSeat{115, 69}, GiftTile{159, 157};
  // Seats lie 92 apart: number 1 is tapped at x = 102.5, number 3 at 286.5.
  static Point guestSeat(int number) { return {10.5 + number * 92, 270}; }

  std::vector<std::string> pairs, panels;
};

}  // namespace kx::room
