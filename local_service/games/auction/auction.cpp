/*
 * Runs an auction on three entries of the room's info: "stage", "seller_info" and "bidder_info".
 * start() opens it, bid() turns gifts into heat and keeps the bidders sorted, next() moves on to
 * the second step with the leading bidder, and end() strikes the deal and goes back to Setting.
 * Each of them checks the stage first, so a call out of turn changes nothing. The Auction class
 * passes the room's events on to these functions, and its acts let the crowd play through the same
 * ones.
 */
#include "local_service/games/auction/auction.h"

#include <algorithm>
#include <cstdlib>
#include <string>

#include "local_service/room/Bonds.h"
#include "local_service/room/Crowd.h"
#include "local_service/room/Game.h"
#include "local_service/room/NextUp.h"
#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"
#include "local_service/room/heat.h"
#include "local_service/room/presents.h"

namespace kx::service::auction {
namespace {

enum Stage : int { Setting, Started, StepTwo };
enum SeatEvent : int { SeatLeft = 518, SeatStatus = 522 };
// The later numbers count on from the first: Begins is 1401 and StepTwoValues 1405. A new entry in
// between would shift those behind it.
enum Event : int { SettingStatus = 1400, Begins, StepTwoBegins, Ends, Ranking, StepTwoValues };
// The leading bidder's heat is held against HeatForStepTwo, and phones get the same number as
// "hot_threshold", so both must come from here.
constexpr int Day = 86'400, HeatForStepTwo = 520;

// A sale is asked for by id, but the name is what "auction_info" and past deals keep. rowOf()
// finds the icon by that name, so a changed name loses the icons of older deals.
constexpr struct {
  std::string_view id, name, icon;
} Relations[] = {{"1", "挚友", "relation_friend"},
                 {"2", "知己", "relation_mate"},
                 {"3", "恋人", "relation_lover"},
                 {"4", "师徒", "relation_master"}};
constexpr struct {
  std::string_view id, name;
  int days;
} Times[] = {{"1", "1天", 1}, {"2", "7天", 7}, {"3", "30天", 30}};

int stageOf(const Room& room) { return int(room.info()["stage"].whole()); }
// The record returned is the one in the room's info: start() and bid() write through it.
Record sellerOf(Room& room) { return room.info().part("seller_info"); }
Record biddersOf(Room& room) { return room.info().part("bidder_info"); }
// Looks at the first bidder alone, and so relies on bid() having sorted the list. In StepTwo it is
// false, which keeps next() from running twice.
bool isUnlocked(const Room& room) {
  return stageOf(room) == Started && room.info()["bidder_info"][0]["like_value"].whole() >= HeatForStepTwo;
}

void tell(Room& room, int event, Record packet) { room.push(packet.set("eventid", event)); }

// What the room's info says, under the names that pushes use.
Value auctionOf(Room& room) {
  const Value auction = sellerOf(room)["auction_info"], gift = auction["gift_info"];
  return Value::map({{"auctionType", auction["type"]},
                     {"auctionTime", auction["time"]},
                     {"auctionIcon", auction["icon"]},
                     {"likeValueThreshold", auction["hot_threshold"]},
                     {"giftId", gift["id"]},
                     {"giftPrice", gift["price"]},
                     {"giftName", gift["name"]},
                     {"giftIcon", gift["img"]}});
}

// Whoever has a seat, or is among the best three, stays as he is. Others begin with an open microphone, unless `person`
// says otherwise, or the host has silenced them before.
Record bidderIn(Room& room, const Value& person) {
  const Value speaker = room.speaker(person["kanuid"].text());
  // Whoever speaks in the room already keeps the microphone state he has there. For others
  // `person` decides, and without a word from either it is open.
  const std::int64_t microphone = (speaker ? speaker : person)["mic_status"].whole(MediaOpen);
  Record bidders = biddersOf(room);
  // A second bid finds the first record, so nobody is listed twice and his heat adds up. A locked
  // microphone stays locked.
  for (Record& bidder : bidders.parts()) {
    if (sameId(bidder["kanuid"], person["kanuid"]))
      return bidder["mic_status"].whole() == MediaLocked ? bidder : bidder.set("mic_status", microphone);
  }
  // A copy, so that the caller's person gets no auction fields. What is returned must be the very
  // record in the list, because bid() warms it afterwards.
  const Record bidder = person.copy().set("mic_status", microphone);
  bidders.add(bidder);
  return bidder;
}

void warm(Record player, int gifts, int heat) {
  player.set("gift_num", player["gift_num"].whole() + gifts).set("like_value", player["like_value"].whole() + heat);
}

// Exclusive days replace what was sold. Without them the sold seconds are turned back into days:
// 604'800 / 86'400 gives "7天", with status 0.
Value dealOf(const Room& room, const Value& seller, const Value& buyer, std::int64_t heat, std::int64_t exclusiveDays) {
  const Value sold = seller["auction_info"];
  const std::int64_t days = exclusiveDays ? exclusiveDays : sold["time"].whole() / Day;
  Record deal = Value::map({{"room", room.id()},
                            {"relation", sold["type"]},
                            {"duration", std::to_string(days) + "天"},
                            {"status", int(exclusiveDays > 0)},
                            {"price", heat}});
  // "_to" is the one who was sold, "_from" the one who bought. pairOf() and the boards count on
  // these endings.
  for (const std::string key : {"kanuid", "name", "avatar", "maskState"})
    deal.set(key + "_to", seller[key]).set(key + "_from", buyer[key]);
  return deal;
}

}  // namespace

// Cuts off instead of rounding: 52'345 gives 5 and 2'345 * 10 / 10'000 = 2, thus "5.2万", and
// 59'999 gives "5.9万". Below 10'000 the number stands as it is.
std::string shortPrice(std::int64_t price) {
  constexpr std::int64_t Wan = 10'000;
  if (price < Wan) return std::to_string(price);
  return std::to_string(price / Wan) + "." + std::to_string(price % Wan * 10 / Wan) + "万";
}

// Searches by name, since a deal keeps no id. The icon goes into a copy, so the stored deal stays
// as it was.
Record rowOf(const Value& deal) {
  const auto sold = std::ranges::find(Relations, deal["relation"].text(), [](const auto& each) { return each.name; });
  return deal.copy().set("icon", sold == std::end(Relations) ? "" : sold->icon);
}

// The buyer stands on the left and the seller on the right. "time" is the number that "duration"
// begins with: "30天" gives 30.
Record pairOf(const Value& deal, const Value& room) {
  const auto user = [&deal](const std::string& side) {
    return Value::map(
        {{"kanuid", deal["kanuid" + side]}, {"name", deal["name" + side]}, {"avatar", deal["avatar" + side]}});
  };
  return Value::map({{"left", user("_from")},
                     {"right", user("_to")},
                     {"displayValue", shortPrice(deal["price"].whole())},
                     {"text", "在" + room.text() + "成交"},
                     {"auctionTag", Value::map({{"type", deal["relation"]},
                                                {"time", std::atoi(deal["duration"].text().c_str())},
                                                {"isExclusive", deal["status"]}})}});
}

// The ids given here are those that start() expects back as `relation` and `time`.
Value offers() {
  Record relations = Value::list(), times = Value::list();
  for (const auto& relation : Relations)
    relations.add(Value::map({{"content_id", relation.id}, {"txt", relation.name}}));
  for (const auto& time : Times) times.add(Value::map({{"time_id", time.id}, {"txt", time.name}}));
  return Value::map({{"content", relations}, {"time", times}});
}

// Stores nothing: phones are told that the seller is choosing (1) or has stopped (0), while the
// stage stays the same.
void setStatus(Room& room, std::string_view seller, bool isSetting) {
  tell(room, SettingStatus, Value::map({{"kanuid", seller}, {"status", int(isSetting)}}));
}

// Everything is checked before the first change, so false leaves the room untouched: wrong stage,
// somebody other than the seller, or an unknown id.
bool start(Room& room, std::string_view seller, std::string_view relation, std::string_view time, const Value& gift) {
  const auto sold = std::ranges::find(Relations, relation, [](const auto& each) { return each.id; });
  const auto span = std::ranges::find(Times, time, [](const auto& each) { return each.id; });
  if (stageOf(room) != Setting || !sameId(sellerOf(room)["kanuid"], seller)) return false;
  if (sold == std::end(Relations) || span == std::end(Times)) return false;
  // Has to be written before Begins is told, because auctionOf() reads the packet's contents from
  // here.
  sellerOf(room).set("auction_info", Value::map({{"type", sold->name},
                                                 {"icon", sold->icon},
                                                 {"time", span->days * Day},
                                                 {"hot_threshold", HeatForStepTwo},
                                                 {"gift_info", gift}}));
  room.enterStage(Started);
  // Bidders of the last auction and the note of its sale go before the new one is announced.
  room.info().set("bidder_info", Value::list()).remove("sold");
  tell(room, Begins, Value::map({{"auctionInfo", auctionOf(room)}}));
  return true;
}

// A gift is worth its price times the count: three at 10 make 30 heat. In Started that heat goes
// to the giver, who must give to the seller. In StepTwo it goes to the receiver, who must be the
// seller or the leading bidder, whoever gives. In Setting no gift counts.
bool bid(Room& room, const Value& bidder, std::string_view receiver, const Value& gift, int count) {
  const Record sold = sellerOf(room);
  const int heat = int(gift["price"].whole()) * count;
  if (sameId(bidder["kanuid"], receiver)) return false;  // nobody buys himself
  if (stageOf(room) == Started && sameId(sold["kanuid"], receiver)) {
    // Gifts other than the one asked for still bring heat, but leave "gift_num" as it is.
    const bool isAsked = sameId(sold["auction_info"]["gift_info"]["id"], gift["id"]);
    warm(bidderIn(room, bidder), isAsked ? count : 0, heat);
    // Must follow each change of heat in this stage: isUnlocked(), next() and end() take entry 0
    // for the best bidder.
    rank(biddersOf(room), "like_value");
    tell(room, Ranking, Value::map({{"rankingList", biddersOf(room).clone()}}));
    return true;
  }
  if (stageOf(room) != StepTwo) return false;
  // The list is not sorted in this stage, so entry 0 remains the bidder with whom it began.
  const Record buyer = biddersOf(room).part(0);
  const bool isForSeller = sameId(sold["kanuid"], receiver);
  if (!isForSeller && !sameId(buyer["kanuid"], receiver)) return false;
  warm(isForSeller ? sold : buyer, 0, heat);
  tell(room, StepTwoValues,
       Value::map({{"auctionKanuid", sold["kanuid"]},
                   {"auctionValue", sold["like_value"].whole()},
                   {"bidderKanuid", buyer["kanuid"]},
                   {"bidderValue", buyer["like_value"].whole()}}));
  return true;
}

// The record stays in the list with its heat and just changes its status, so a bidder who returns
// finds his rank again. For somebody who has not bid nothing happens.
void follow(Room& room, std::string_view user, bool isHere) {
  for (Record& bidder : biddersOf(room).parts()) {
    if (!sameId(bidder["kanuid"], user)) continue;
    bidder.set("user_status", isHere ? 1 : SeatKept);
    tell(room, isHere ? SeatStatus : SeatLeft,
         isHere ? Value::map({{"kanuid", user}, {"op", "reback"}})
                : Value::map({{"kanuid", user}, {"flag", room.seats().gameFlag()}}));
  }
}

void next(Room& room) {
  // Without a first bidder of at least 520 heat the stage stays as it is and nobody is told.
  if (!isUnlocked(room)) return;
  room.enterStage(StepTwo);
  tell(room, StepTwoBegins,
       Value::map({{"auctionInfo", auctionOf(room)},
                   {"auctioneer", sellerOf(room).clone()},
                   {"bidder", biddersOf(room)[0].clone()}}));
}

// Whoever was sold gets up.
void end(Room& room) {
  if (stageOf(room) == Setting) return;
  // Seller, buyer and stage are read before the stage changes and the list is emptied further
  // down, as the deal and the packet need them.
  const Value sold = sellerOf(room), buyer = biddersOf(room)[0], levels = room.info()["auctions_level"];
  const std::int64_t heat = sold["like_value"].whole() + buyer["like_value"].whole();
  const bool isLast = stageOf(room) == StepTwo;
  // Only the second step earns exclusive days, by the heat of both together. Were the levels 1'000
  // and 5'000, then 999 would give 0 days, 1'000 would give 7 and 5'000 would give 30.
  const int days = !isLast || heat < levels["base_level"].whole() ? 0 : heat < levels["senior_level"].whole() ? 7 : 30;
  tell(room, Ends,
       Value::map({{"auctionInfo", auctionOf(room)},
                   {"auctioneer", sold.clone()},
                   {"bidder", buyer.clone()},
                   {"totalDays", days}}));
  // Without a bidder the auction still ends and is announced, but no deal is kept and nobody is
  // noted as sold.
  if (buyer && room.onDeal) room.onDeal(dealOf(room, sold, buyer, heat, days));
  // Stays in the info until the next start() removes it.
  if (buyer) room.info().set("sold", Value::map({{"seller", sold["kanuid"]}, {"buyer", buyer["kanuid"]}}));
  room.enterStage(Setting);
  room.info().set("bidder_info", Value::list());
  room.stand(sold["kanuid"].text());
}

// ---- What it adds to the room

namespace {

// For the one who is sold, with what he has asked for, unless the step says otherwise. In each auction the crowd is as
// generous as its list says next. Whoever looks for somebody else, or belongs to somebody, bids for
// no heart, unless nobody else does.
void playBid(Crowd& crowd, const Value& user, const Value& step) {
  const Value seller = crowd.room().info()["seller_info"];
  // Falls back on the gift that the seller has asked for, as the receiver below falls back on the
  // seller.
  const Value gift = giftRecord(crowd.oneOf(step["gift"]).text(seller["auction_info"]["gift_info"]["id"].text()));
  const int count = int(crowd.oneOf(step["count"]).whole(1)), coins = int(gift["price"].whole()) * count;
  const std::string receiver = step["whom"].text(seller["kanuid"].text());
  const auto isSuitor = [&crowd](const Value& who) { return crowd.room().game->suits(who["kanuid"].text()); };
  const auto bidders = crowd.room().info()["bidder_info"].items();
  // Holds back those who do not suit as soon as one suitor has bid. In StepTwo everybody may give.
  if (stageOf(crowd.room()) == Started && !isSuitor(user) && std::ranges::any_of(bidders, isSuitor)) return;
  if (!bid(crowd.room(), user, receiver, gift, count)) return;
  // Counted and told only once bid() has taken the gift, so a refused one leaves no trace.
  countGift(crowd.room(), user["kanuid"].text(), coins);
  const std::string bidder = user["kanuid"].text(), given = gift["id"].text();
  if (const auto& tell = crowd.room().onPresent) tell({bidder, receiver, given, count, coins});
}

void playSale(Crowd& crowd, const Value& user, const Value& step) {
  start(crowd.room(), user["kanuid"].text(), crowd.oneOf(step["relation"]).text(), crowd.oneOf(step["time"]).text(),
        giftRecord(crowd.oneOf(step["gift"]).text()));
}

// Nobody reaches the same level twice, and his card shows it from then on.
void riseAsHunter(Crowd& crowd, const Value& user, const Value& step) {
  constexpr int HunterRises = 596;
  // Both parts are given an empty map to start from, since a person may have no hunter card yet.
  Record hunter = crowd.personById(user["kanuid"].text()).part("profile", Value::map()).part("hunter", Value::map());
  if (hunter["level"].whole() >= step["to"].whole()) return;
  hunter.set("switch", 1).set("level", step["to"]);
  // The former level is taken as one below the new one: "to" 5 is sent with "lastLevel" 4.
  crowd.room().push(Value::map({{"eventid", HunterRises},
                                {"kanuid", user["kanuid"]},
                                {"name", user["name"]},
                                {"avatar", user["avatar"]},
                                {"lastLevel", step["to"].whole() - 1},
                                {"level", step["to"]},
                                {"levelStr", step["text"]}}));
}

// With less heat than the second step asks for, the host's button strikes the deal.
void goOn(Room& room) {
  // Without bidders the auction waits. In Started, 520 heat or more leads to the second step and
  // less ends it. In StepTwo isUnlocked() is false, so the next call ends it too.
  if (room.info()["bidder_info"].empty()) return;
  if (isUnlocked(room)) return next(room);
  end(room);
}

// Declared ahead because the table names it, while its body needs the class, which in turn hands
// out the table.
void callUp(Crowd& crowd, const Value& user, const Value& step);

constexpr Act Acts[] = {
    {"risesAsHunter", riseAsHunter},
    {"callsUp", callUp},
    {"sells", playSale},
    {"bids", playBid},
    {"warmsUp", [](Crowd& crowd, const Value&, const Value&) { goOn(crowd.room()); }},
    {"deals", [](Crowd& crowd, const Value&, const Value&) { end(crowd.room()); }},
};

// Holds no auction state of its own: that stands in the room's info, where the free functions and
// the phones' requests find the same auction.
class Auction final : public Game {
 public:
  explicit Auction(const GamePlace& place) : Game(place), m_next(place) {}
  std::span<const Act> acts() const override { return Acts; }
  bool isOnStage(std::string_view user) const override {
    // The first bidder joins the seller on stage in StepTwo. Before that his place can still
    // change.
    const bool isBuyer = stageOf(m_room) == StepTwo && sameId(m_room.info()["bidder_info"][0]["kanuid"], user);
    return isBuyer || sameId(m_room.info()["seller_info"]["kanuid"], user);
  }
  // It would count for nothing.
  bool letsGiveSelf(std::string_view user) const override { return stageOf(m_room) == Setting || !isOnStage(user); }
  // Women look for men, and men for women.
  bool suits(std::string_view user) const override {
    const Value seller = m_room.info()["seller_info"];
    // "type" holds the name of the relation sold. For others than Bonds::Heart anybody suits.
    if (seller["auction_info"]["type"].text() != Bonds::Heart) return true;
    return m_room.find(user)["sex"] != seller["sex"] && !m_room.bonds().isTaken(user);
  }
  void gather() override { sync(); }  // phones let nobody bid before that
  void greeted(std::string_view user) override { follow(m_room, user, true); }
  // Nobody buys somebody who has gone, but the person may come back.
  void leaves(std::string_view user) override {
    follow(m_room, user, false);
    if (user == m_person || !sameId(sellerOf(m_room)["kanuid"], user)) return;
    // Emptied before end(), which then finds no buyer and so strikes no deal for a seller who has
    // gone.
    m_room.info().set("bidder_info", Value::list());
    end(m_room);
  }
  // Whoever gives with a phone opens his microphone himself.
  bool takes(const Present& present) override {
    // The closed microphone counts for a new bidder who does not speak in the room yet, since
    // bidderIn() asks the room first.
    bid(m_room, present.giver.copy().set("mic_status", int(MediaClosed)), present.receiver, present.gift,
        present.count);
    return false;
  }
  void replaced() override { m_room.info().set("bidder_info", Value::list()); }
  // A newcomer, whom nobody has sold yet.
  void callUp(Crowd& crowd, const Value& sex) { m_next.call(crowd, sex, {m_room.seats().gameFlag(), 1}); }

 private:
  NextUp m_next;
};

void callUp(Crowd& crowd, const Value& /*user*/, const Value& step) {
  // The cast holds because this act stands in the table that Auction::acts() hands out, so the
  // room's game is an Auction.
  static_cast<Auction&>(*crowd.room().game).callUp(crowd, crowd.oneOf(step["sex"]));
}

}  // namespace

// Null when the rules do not keep the seat's record under "seller_info": such a room holds no
// auction.
std::shared_ptr<Game> begin(const GamePlace& place) {
  return place.rules["seats"]["record"].text() == "seller_info" ? std::make_shared<Auction>(place) : nullptr;
}

}  // namespace kx::service::auction
