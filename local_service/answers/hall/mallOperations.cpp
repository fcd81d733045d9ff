/*
 * Runs the mall on the "mall" record of what is kept. Gifts go into the bag and have a stock and a
 * daily balance; other goods are worn until they run out. Of the tasks, Give is counted as gifts
 * are given, while Stay and Follow are worked out by tasksOf as totals less "beforeToday". Code
 * that needs those two up to date must therefore go through tasksOf. At the start of a day
 * renewTasks pays what is open and then moves that base.
 */
#include <algorithm>

#include "local_service/answers/hall/bag.h"
#include "local_service/answers/hall/looks.h"
#include "local_service/answers/hall/mall.h"
#include "local_service/answers/operations.h"
#include "local_service/core/wayTo.h"
#include "local_service/room/Room.h"
#include "local_service/town/Friends.h"
#include "local_service/town/Rooms.h"

// What points buy. The points, the goods and the stock of gifts are kept.
namespace kx::service {
namespace {

constexpr int Gift = 13;  // the kind of goods of which there are few
constexpr int Stock = 3;  // of each gift; nobody takes more on one day

Record mallOf(const Request& request) {
  Record kept = request.kept;
  return kept.part("mall");
}

// An empty record comes back if no id fits; exchange and restock test for it before they write.
Record find(Record goods, const Value& id) {
  for (const Record& each : goods.parts()) {
    if (sameId(each["id"], id)) return each;
  }
  return {};
}

constexpr std::string_view Give = "2", Stay = "3", Follow = "4";  // tasks

void reach(Record task, std::int64_t count) {
  // With a limit of 3, a count of 5 is stored as 3 and finishes the task, 2 leaves it open, and a
  // negative count becomes 0.
  const std::int64_t limit = task["limit"].whole(), done = std::clamp<std::int64_t>(count, 0, limit);
  task.set("nums", done).set("finish_status", int(done == limit));
}

// As far as the person has got with them.
Record tasksOf(Record mall, const Rooms& rooms) {
  Record tasks = mall.part("tasks");
  const Value before = mall["beforeToday"];
  // If the total is 130 minutes and stood at 100 when the day began, 30 count for today. The cast
  // drops a begun minute.
  reach(find(tasks, Stay), std::int64_t(rooms.minutesInRooms() - before["minutes"].num()));
  reach(find(tasks, Follow), rooms.friends().newlyFollowed() - before["followed"].whole());
  return tasks;
}

bool isPayable(const Value& task) { return task["finish_status"].num() == 1 && task["draw_status"].num() == 0; }

// A gift that has run out comes again after half an hour or so.
void refill(Record gift, std::int64_t now) {
  constexpr int Pause = 1505;
  if (gift["type"].num() != Gift || gift["num"].num() > 0) return;
  // The pause begins when the mall is first shown without the gift, not when the last one is
  // taken. Seen empty at second 1000, it is back at 2505; later looks keep that moment.
  if (!gift["refilled"]) gift.set("refilled", now + Pause);
  const std::int64_t left = gift["refilled"].whole() - now;
  gift.set("count_down", std::max<std::int64_t>(left, 0));
  // Clearing "refilled" lets the next shortage start a pause of its own.
  if (left <= 0) gift.set("num", Stock).set("refilled", Value());
}

// What one has had for as long as it lasts can be bought again.
void offerAgain(Record goods, double now) {
  // "status" has to go along with "until", or exchange would still refuse the goods as bought.
  if (goods.has("until") && goods["until"].num() <= now) goods.remove("until").remove("status").remove("goto_url");
}

Answer showMall(const Request& request) {
  Record mall = mallOf(request);
  for (const Record& goods : mall.part("goods").parts()) {
    refill(goods, std::int64_t(request.rooms.unixTime()));
    offerAgain(goods, request.rooms.unixTime());
  }
  return {Value::map({{"points", mall["points"]},
                      {"red_dot", int(hasReward(mall, request.rooms))},
                      {"banners", mall["banners"]},
                      {"goods", mall["goods"].clone()}})};
}

// Where gifts are given. Whoever is in a room or hut stays there.
std::string roomGoto(const Request& request) {
  // Someone who is in no room is led to room 1001. A hut needs its parent room in the way, too.
  const Room* here = request.rooms.visitedBy(request.me());
  if (!here || !here->isHut()) return wayTo(here ? here->id() : "1001");
  return wayTo(here->id(), Value::map({{"entry", "loveSmallRoom"}, {"parentRoomId", here->info()["parent"]}}));
}

Answer checkGift(const Request& request) {
  enum Check : int { SoldOut = 1, GiveFirst, MayTake };
  Record mall = mallOf(request);
  const Value gift = find(mall.part("goods"), request.fields["id"]);
  // The order matters: an empty stock is reported even to someone who has given nothing today.
  const Check check = gift["num"].num() <= 0                              ? SoldOut
                      : find(mall.part("tasks"), Give)["nums"].num() == 0 ? GiveFirst
                                                                          : MayTake;
  return {Value::map({{"type", int(check)}, {"goto_url", roomGoto(request)}})};
}

Answer takeGift(const Request& request, Record gift, std::int64_t count) {
  Record mall = mallOf(request);
  // Nothing is written until all three checks are passed. With 50 points, a price of 20 and a
  // count of 3, this is -10 and the gift is refused. The check for a count below 1 also keeps a
  // negative one from adding points.
  const double left = mall["points"].num() - gift["price"].num() * double(count);
  const auto sorry = [](std::string_view why) { return Answer{Value::map({{"msg", why}})}; };
  if (count < 1 || count > gift["num"].whole()) return sorry("库存不足");
  if (count > gift["balance"].whole()) return sorry("今日兑换次数已用完");
  if (left < 0) return sorry("积分不足");
  mall.set("points", std::int64_t(left));
  gift.set("num", gift["num"].whole() - count).set("balance", gift["balance"].whole() - count);
  putIntoBag(request.kept, Value::map({{gift["gift"].text(), count}}));
  return {Value::map({{"msg", ""},
                      {"my_points", mall["points"]},
                      {"balance", gift["balance"]},
                      {"num", gift["num"]},
                      {"goto_url", roomGoto(request)}})};
}

Answer exchange(const Request& request) {
  constexpr int Refused = 201;
  Record mall = mallOf(request), goods = find(mall.part("goods"), request.fields["goods_id"]);
  if (!goods) return refused(Refused, "商品已下架");
  if (goods["type"].num() == Gift) return takeGift(request, goods, request.fields["num"].whole(1));
  // Goods may have run out since the mall was last shown, so they are freed before "status" is
  // tested.
  offerAgain(goods, request.rooms.unixTime());
  if (goods["status"].num() == 1) return refused(Refused, "你已经购买过了");
  const std::int64_t left = mall["points"].whole() - goods["price"].whole();
  if (left < 0) return refused(Refused, "积分不足");
  mall.set("points", left);
  goods.set("status", 1).set("goto_url", "[装扮|url|https://pages.starnight.example/dress]");
  // The goods keep the end as well as the look, because wearWhatIsOwned reads it from here to
  // dress the person again.
  goods.set("until", request.rooms.unixTime() + goods["expire"].num());
  wearFor(request, goods["look"], goods["expire"].num());
  return {Value::map({{"msg", "兑换成功"}})};
}

// What is finished is paid once.
void reward(Record mall, Record task) {
  // "draw_status" is what stops a second claim for the same task from paying again.
  if (!isPayable(task)) return;
  task.set("draw_status", 1);
  mall.set("points", mall["points"].whole() + task["reward"]["amount"].whole());
}

Answer claim(const Request& request) {
  const Record mall = mallOf(request);
  // Going through tasksOf first means that a task finished a moment ago can be claimed without
  // listing the tasks before.
  reward(mall, find(tasksOf(mall, request.rooms), request.fields["task_id"]));
  return {};
}

Answer listTasks(const Request& request) {
  Record tasks = tasksOf(mallOf(request), request.rooms);
  find(tasks, Give).set("goto_url", roomGoto(request));
  return {Value::map({{"tasks", tasks.clone()}})};
}

constexpr Operation MallOperations[] = {
    {"v2/wolf/mall/doExchangeV2", exchange, Operation::Anywhere},
    {"v2/wolf/mall/giftExchange", checkGift, Operation::Anywhere},
    {"v2/wolf/mall/indexV3", showMall, Operation::Anywhere},
    {"v2/wolf/mall/taskDraw", claim, Operation::Anywhere},
    {"v2/wolf/mall/taskListV2", listTasks, Operation::Anywhere},
};

}  // namespace

void wearWhatIsOwned(Record kept, const Record& person, double now) {
  for (const Value& goods : kept["mall"]["goods"].items()) {
    // The privileges are read anew for each of the goods, so of two owned frames the first is worn
    // and the second finds its type taken.
    const Value look = goods["look"], until = goods["until"], worn = person["privileges"];
    const bool isOver = until && until.num() <= now;
    const bool wearsOther = std::ranges::any_of(
        worn.items(), [&look](const Value& other) { return look.has("type") && sameId(other["type"], look["type"]); });
    if (goods["status"].num() != 1 || isOver || wearsOther) continue;
    // The look gets the end that the goods have, so dressing again doesn't lengthen the time.
    putOn(kept, person, until ? Value(look.copy().set("until", until)) : look);
  }
}

Value newStock(const Record& mall, double now) {
  Record stock = Value::list();
  for (const Value& gift : mall["goods"].items()) {
    // Only gifts whose pause refill has started can show up. Nothing is changed here; restock does
    // that with the same list.
    if (gift["refilled"] && gift["refilled"].num() <= now)
      stock.add(Value::map({{"id", gift["id"]}, {"num", Stock}, {"count_down", 0}}));
  }
  return Value::map({{"hasCome", int(!stock.empty())}, {"goods", stock}});
}

void restock(Record mall, const Value& news) {
  for (const Value& stock : news.items()) {
    Record goods = find(mall.part("goods"), stock["id"]);
    // Without clearing "refilled", newStock would report the same gift again.
    if (goods) goods.set("num", stock["num"]).set("count_down", stock["count_down"]).set("refilled", Value());
  }
}

void countGifts(Record mall, std::int64_t count) {
  Record task = find(mall.part("tasks"), Give);
  // A count of 0 or less still counts as one gift, and reach stops at the limit.
  reach(task, task["nums"].whole() + std::max<std::int64_t>(count, 1));
}

// Rewards that nobody has fetched aren't lost at midnight.
void renewTasks(Record mall, const Rooms& rooms) {
  // Paying must come first: it needs yesterday's base and the old "draw_status", which the next
  // steps overwrite.
  for (const Record& task : tasksOf(mall, rooms).parts()) reward(mall, task);
  mall.set("beforeToday",
           Value::map({{"minutes", rooms.minutesInRooms()}, {"followed", rooms.friends().newlyFollowed()}}));
  for (Record& task : mall.part("tasks").parts()) task.set("draw_status", 0);
  // Give has no base to subtract, so it is set to 0 by hand; the other two follow from
  // "beforeToday" at the next tasksOf.
  reach(find(mall.part("tasks"), Give), 0);
  for (Record& goods : mall.part("goods").parts()) {
    // Only the daily allowance is renewed. The stock in "num" comes back through refill or
    // restock.
    if (goods["type"].num() == Gift) goods.set("balance", Stock);
  }
}

int rewards(Record mall, const Rooms& rooms) {
  // Counting also brings the kept tasks up to date, since tasksOf writes into them.
  const Record tasks = tasksOf(std::move(mall), rooms);
  return int(std::ranges::count_if(tasks.items(), isPayable));
}

std::span<const Operation> mallOperations() { return MallOperations; }

}  // namespace kx::service
