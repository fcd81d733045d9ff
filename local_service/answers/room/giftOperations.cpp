#include <algorithm>
#include <string>

#include "local_service/answers/hall/bag.h"
#include "local_service/answers/hall/mall.h"
#include "local_service/answers/hall/privileges.h"
#include "local_service/room/Game.h"
#include "local_service/room/Room.h"
#include "local_service/room/heat.h"
#include "local_service/room/nobility.h"
#include "local_service/room/presents.h"
#include "local_service/town/Operation.h"
#include "local_service/town/Rooms.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"

// What costs coins.
namespace kx::service {
namespace {

constexpr int BagIsEmpty = 409, ReceiverLeft = 410, NotEarned = 403, NotForSelf = 411, GiftEffect = 2001,
              GiftEffectInHut = 1517;

struct Gift {
  std::string_view id, name, icon;
  int price = 10;
  int level = 1;
  bool flies = false;  // from one seat to the other
  std::string_view film = {};
  int heads = 0;  // whom it shows
};
enum Heads : int { NoHeads, Giver, Receiver, Both };
constexpr int LetteredGift = 4;  // its film is another than usual
constexpr Gift Gifts[] = {
    {"302", "棒棒糖", "gift_lollipop", 5},
    {"1", "玫瑰", "rose"},
    {"301", "星星灯", "gift_lamp"},
    {"303", "抱抱熊", "gift_bear", 20},
    {"304", "生日蛋糕", "gift_cake", 52, 2},
    {"305", "飞吻", "gift_kiss", 66, 2, true},
    {"306", "告白气球", "gift_balloon", 99, 3},
    {"307", "星际火箭", "gift_rocket", 520, 4},
    {"308", "梦幻城堡", "gift_castle", 1314, 4},
    {"313", "流星雨", "gift_meteors", 888, 5, false, "asset:media/gift_meteors.mp4", Both},
    {"314", "加冕礼", "crown_1", 666, LetteredGift, false, "asset:media/gift_crown.mp4", Receiver},
    {"309", "精灵球", "gift_ball", 30},
};

// Pages offer them by themselves, some below the usual price.
constexpr Gift Unlisted[] = {
    {"310", "好人卡", "marry_good_card", 5},
    {"311", "爆灯", "gift_lamp", 19},
    {"312", "弹幕", "gift", 9},
    {"315", "生日蛋糕", "gift_cake", 9, 2},
};

// Only for those who have earned them.
constexpr Gift Privileged[] = {
    {"316", "金元宝", "gift_ingot", 520, 3},
    {"317", "同心锁", "gift_charm", 99, 3},
    {"318", "群星宝瓶", "gift_star_jar", 66, 2},
};

// With these the target of a blind date says what she thinks of a guest.
constexpr Gift Deciding[] = {{"319", "一见钟情", "love_heart", 52, 2}, {"320", "抱歉卡", "heart_broken", 5}};

constexpr std::string_view Lamp = "301", Rocket = "307", Dearest = "308", Ball = "309", GoodCard = "310", Crown = "314",
                           Sorry = "320";

const Gift& findGift(std::string_view id) {
  static constexpr Gift Unknown{"0", "礼物", "gift"};
  for (const std::span<const Gift> gifts : {std::span<const Gift>(Gifts), std::span<const Gift>(Unlisted),
                                            std::span<const Gift>(Privileged), std::span<const Gift>(Deciding)}) {
    if (const auto found = std::ranges::find(gifts, id, &Gift::id); found != gifts.end()) return *found;
  }
  return Unknown;
}

Value recordOf(const Gift& gift) {
  return Value::map({{"id", gift.id},
                     {"name", gift.name},
                     {"icon", gift.icon},
                     {"img", gift.icon},
                     {"price", gift.price},
                     {"pricelabel", std::to_string(gift.price) + "缇缇币"}});
}

// A skin lies over the gift's own name and picture.
Value inItsSkin(const Value& gift, const Value& skins) {
  const Value skin = skins[gift["id"].text()], icon = skin["skinIcon"];
  return skin ? gift.copy().set("name", skin["skinName"]).set("icon", icon).set("img", icon) : gift;
}

Answer giftList(const Request& request) {
  constexpr int ListOfDeciding = 2008;
  enum List : int { Sold = 1, Bag = -1, Earned = -2 };  // who sells gifts passes over those below 0
  const Value skins = request.kept["gift_skins"];
  Record list = Value::list(), own = Value::list();
  const bool decides = request.num("app_id") == ListOfDeciding;
  const std::span<const Gift> sold = decides ? std::span<const Gift>(Deciding) : Gifts;
  for (const Gift& gift : sold) list.add(inItsSkin(recordOf(gift), skins));
  for (const Value& gift : bagOf(request.kept).items()) own.add(inItsSkin(gift, skins));
  const Value lists = Value::list({Value::map({{"tab_id", int(Sold)}, {"list", list}}),
                                   Value::map({{"tab_id", int(Bag)}, {"list", own}}),
                                   Value::map({{"tab_id", int(Earned)}, {"list", privilegedGifts(request)}})});
  return {Value::map({{"gift_list", lists}, {"balance", coinsOf(request)}})};
}

Answer balance(const Request& request) {
  return {Value::map({{"balance", coinsOf(request)}, {"status", Value::map({{"is_spam", 0}, {"message", ""}})}})};
}

Value personOf(const Room& room, const std::string& kanuid) {
  const Value person = room.find(kanuid);
  return Value::map({{"kanuid", kanuid}, {"name", person["name"].text()}, {"avatar", person["avatar"].text()}});
}

Value faceFor(std::string_view place, const Value& person) {
  enum Replaced : int { Text = 1, Picture };
  return Value::map({{"type", Picture}, {"key", place}, {"imageUrl", person["avatar"]}, {"isCircle", 1}});
}

// Above the whole room: a rocket brings the faces of the two together, and the dearest gift has a film.
void fillSky(Room& room, const Gift& gift, const Value& sender, const Value& receiver) {
  constexpr int Activity = 601;
  Record effect = Value::map({{"eventid", Activity}, {"messageID", "room_price_gift"}});
  if (gift.id == Dearest) {
    effect.set("video", "asset:media/priceGiftVideo.mp4");
  } else if (gift.id == Rocket) {
    const Value faces = Value::list({faceFor("user_avatar1", sender), faceFor("user_avatar2", receiver)});
    effect.set("svgaInfo", Value::map({{"url", "hearts_meet&750&1334"}, {"params", faces}}));
  } else {
    return;
  }
  room.push(effect);
}

// What a ball has caught is told before it flies: in turn a pet, a rare one and none.
void throwBall(Room& room) {
  constexpr int News = 636;
  constexpr struct { std::string_view name, icon; } Pets[] = {{"", ""}, {"小橘猫", "pet_cat"}, {"抱抱熊", "gift_bear"}};
  const std::int64_t thrown = room.rules()["balls"].whole() + 1, type = thrown % std::int64_t(std::size(Pets));
  room.rules().set("balls", thrown);
  room.push(Value::map({{"eventid", News},
                        {"messageID", "room_superPet_cards"},
                        {"type", type},
                        {"name", Pets[type].name},
                        {"icon", Pets[type].icon},
                        {"num", type ? Value(thrown) : Value()}}));
}

struct Times {
  std::int64_t count = 1;
  std::string run;  // of equal gifts, one after another
  int pieces = 1;   // that each gets at once
  bool isPaid = true;
};

// Who gets it, as the chat says it.
Value receiverOf(const Room& room, const std::vector<std::string>& receivers) {
  const Value first = personOf(room, receivers.front());
  if (receivers.size() == 1) return first;
  return first.copy().set("name", first["name"].text() + "等" + std::to_string(receivers.size()) + "人");
}

// The chat's own lines are each about one gift.
void tellOfMany(Room& room, const std::string& sender, const std::vector<std::string>& receivers, const Gift& gift,
                int pieces) {
  constexpr int SystemLine = 503;
  room.push(Value::map(
      {{"eventid", SystemLine},
       {"text", personOf(room, sender)["name"].text() + " 送了" + receiverOf(room, receivers)["name"].text() +
                    std::to_string(pieces) + "个" + std::string(gift.name)}}));
}

// Everybody in the room sees it. The dearest one brings the faces of the two together.
void showGift(Room& room, const std::string& sender, const Gift& gift, const std::vector<std::string>& receivers,
              const Times& times, const Value& skins = {}) {
  constexpr int CoinsForAPoint = 10;
  const Value seen = inItsSkin(recordOf(gift), skins);
  if (gift.id == Ball) throwBall(room);
  Record each = Value::list();
  for (const std::string& receiver : receivers) each.add(Value::map({{"kanuid", receiver}, {"num", times.count}}));
  Record people = Value::map();
  for (const std::string& receiver : receivers) people.set(receiver, personOf(room, receiver));
  Record extra = Value::map({{"type", int(gift.flies)}});
  if (gift.flies) extra.set("moveSvgaUrl", "gift_kiss_fly").set("endSvgaUrl", "gift_kiss_land");
  Record together = Value::map();
  if (gift.id == Dearest) {
    together.set("sweet_level", 1);
    extra.set("level_1", Value::map({{"svgaUrl", "hearts_meet"}, {"isShowAvatar", true}}));
  }
  if (gift.id == Crown) {
    together.set("goddess_level", 1);
    extra.set("level_1", Value::map({{"svgaUrl", "love_burst"}}));
  }
  Record sent = Value::map({{"name", seen["name"]},
                            {"img", seen["icon"]},
                            {"price", gift.price},
                            {"repeatTimes", times.count},
                            {"repeatId", times.run},
                            {"repeatIds", each}});
  Record given = Value::map({{"productid", gift.id},
                             {"level", gift.level},
                             {"name", seen["name"]},
                             {"image", seen["icon"]},
                             {"extra", extra}});
  if (gift.heads != NoHeads) given.set("headLevel", gift.heads);
  if (!gift.film.empty()) {
    sent.set(gift.level == LetteredGift ? "ai_gift_effect" : "gift_effect", Value::map({{"video", gift.film}}));
  }
  if (times.pieces > 1) tellOfMany(room, sender, receivers, gift, times.pieces);
  room.push(Value::map({{"eventid", room.isHut() ? GiftEffectInHut : GiftEffect},
                        {"multi_type", int(receivers.size() > 1)},
                        {"is_show_text", int(times.pieces == 1)},
                        {"sender", personOf(room, sender)},
                        {"receiver", receiverOf(room, receivers)},
                        {"receiversInfo", people},
                        {"extra_info", together},
                        {"vgift_info", sent},
                        {"gift_info", given}}));
  fillSky(room, gift, personOf(room, sender), personOf(room, receivers.front()));
  const int coins = gift.price * int(receivers.size()) * times.pieces;
  countGift(room, sender, coins);
  room.earn((coins + CoinsForAPoint - 1) / CoinsForAPoint);
  if (!room.onPresent) return;
  for (const std::string& receiver : receivers)
    room.onPresent({sender, receiver, gift.id, times.pieces, gift.price * times.pieces, times.isPaid});
}

// Under the mask that he may wear.
Value giverOf(const Request& request) { return request.room().find(request.me()); }

// The first lamp that somebody gives brings one.
void bringSkin(const Request& request, const Gift& gift) {
  constexpr int SkinPutOn = 532, SystemLine = 503;
  Record kept = request.kept, skins = kept.part("gift_skins");
  if (gift.id != Lamp || skins.has(Lamp)) return;
  const Value skin = Value::map({{"skinName", "萤火星星灯"}, {"skinIcon", "gift_firefly"}});
  skins.set(Lamp, skin);
  request.room().push(Value::map({{"eventid", SkinPutOn},
                                  {"gift_id", Value::list({gift.id})},
                                  {"skin_id", 1},
                                  {"skin_name", skin["skinName"]},
                                  {"skin_icon", skin["skinIcon"]}}));
  request.room().push(Value::map({{"eventid", SystemLine}, {"text", "你的星星灯换上了新皮肤：萤火星星灯"}}));
}

Answer skinOf(const Request& request) {
  const Value skin = request.kept["gift_skins"][request.text("giftid")];
  return skin ? Answer{skin} : Answer{};
}

Answer coinsLeft(const Request& request) { return {Value::map({{"balance", coinsOf(request)}})}; }

// A panel may still show what its owner has lost meanwhile.
bool mayGive(const Request& request, const Gift& gift) {
  if (std::ranges::find(Privileged, gift.id, &Gift::id) == std::end(Privileged)) return true;
  const Value earned = privilegedGifts(request);
  return std::ranges::any_of(earned.items(), [&gift](const Value& each) { return sameId(each["id"], gift.id); });
}

// The gift that a room names for it leads to the front of the queue.
Answer sendGift(const Request& request) {
  const std::vector<std::string> receivers = split(request.text("remote_id"), ",");
  const Value more = parseJson(request.text("biz_params"));
  const auto isHere = [&request](const std::string& user) { return bool(request.room().find(user)); };
  const bool isForEverybody = more.has("barrage");  // whomever it names
  if (!isForEverybody && !std::ranges::all_of(receivers, isHere)) return refused(ReceiverLeft, "对方已离开房间");
  if (receivers == std::vector{request.me()} && !request.room().game->letsGiveSelf(request.me()))
    return refused(NotForSelf, "不能送给自己哦");
  const Value queueGift = request.room().rules()["queue_gift"], owner = request.room().info()["owner"];
  const bool jumpsQueue = sameId(queueGift["candidateGiftId"], request.fields["gift_id"]) &&
                          !sameId(owner, request.me()) && std::ranges::find(receivers, owner.text()) != receivers.end();
  const Gift& gift = findGift(request.text("gift_id"));
  const bool isOwned = request.num("is_package") == 1;
  const std::int64_t count = std::max<std::int64_t>(request.fields["num"].whole(1), 1) * int(receivers.size());
  if (!isOwned && !mayGive(request, gift)) return refused(NotEarned, "你还没有解锁这个礼物");
  if (isOwned && !takeFromBag(request.kept, gift.id, count)) return refused(BagIsEmpty, "背包里没有这么多了");
  if (!isOwned && !pay(request, double(gift.price * count))) return refused(TooFewCoins, "余额不足");
  if (jumpsQueue) {
    request.room().cancel(request.me());
    request.room().apply(request.me(), int(more["flagRole"].whole()), MicQueue::Priority);
  }
  if (const Value line = more["barrage"]) {
    letFly(request, line);
    return coinsLeft(request);
  }
  showGift(
      request.room(), request.me(), gift, receivers,
      {request.fields["repeat_times"].whole(1), request.text("repeat_id"), std::max(1, request.num("num")), !isOwned},
      request.kept["gift_skins"]);
  bringSkin(request, gift);
  Record kept = request.kept;
  countGifts(kept.part("mall"), request.fields["num"].whole(1) * std::int64_t(receivers.size()));
  for (const std::string& receiver : receivers) {
    take(request.room(), {.giver = giverOf(request),
                          .receiver = receiver,
                          .gift = recordOf(gift),
                          .count = int(request.fields["num"].whole(1)),
                          .purpose = request.num("app_id")});
  }
  if (!isOwned) riseByGiving(request, gift.price * count);
  Record paid = coinsLeft(request).data.copy();
  if (isOwned) paid.set("left", request.kept["bag"][gift.id].whole());
  countOnDock(request);
  return {paid};
}

// Who names no room buys for himself, and nobody sees it.
Answer buy(const Request& request) {
  if (request.named) return request.room().find(request.me()) ? sendGift(request) : refused(404, "您不在该房间");
  if (!request.text("scene_id").empty()) return refused(404, "房间不存在");
  const double price = findGift(request.text("gift_id")).price * std::max(1., request.fields["num"].num(1));
  return pay(request, price) ? coinsLeft(request) : refused(TooFewCoins, "余额不足");
}

// ---- Words to the whole world

constexpr int WorldWordPrice = 10;

Answer checkWorldWord(const Request& request) {
  return {Value::map(
      {{"canUse", true}, {"amount", WorldWordPrice}, {"free", request.kept["world_words"]["free"].whole()}})};
}

Answer sendWorldWord(const Request& request) {
  constexpr int LacksCoins = 20405, WorldWord = 602;
  Record kept = request.kept, words = kept.part("world_words");
  if (const std::int64_t free = words["free"].whole(); free > 0) {
    words.set("free", free - 1);
  } else if (!pay(request, WorldWordPrice)) {
    return refused(LacksCoins, "缇缇币不足");
  }
  if (Room* room = request.rooms.visitedBy(request.me())) {
    room->push(room->find(request.me()).copy().set("eventid", WorldWord).set("text", request.text("text")));
  }
  return coinsLeft(request);
}

// The app's own gift panel asks by names of its own.
constexpr Operation GiftOperations[] = {
    {"v1/vgift/service/sendGift", buy, Operation::Anywhere},
    {"v1/vgift/shelf/send", sendGift},
    {"v1/vgift/shelf/list", giftList, Operation::Anywhere},
    {"v2/vgift/service/getGiftList", giftList, Operation::Anywhere},
    {"v2/wolf/skin/getSelectedSkinByGiftid", skinOf, Operation::Anywhere},
    {"v2/wolf/user/getBalance", balance, Operation::Anywhere},
    {"v3/wolf/nobility/worldBarrageCheck", checkWorldWord, Operation::Anywhere},
    {"v3/wolf/nobility/worldBarrageSend", sendWorldWord, Operation::Anywhere},
};

}  // namespace

double coinsOf(const Request& request) { return request.person["balance"].num(); }

bool pay(const Request& request, double coins) {
  const double left = coinsOf(request) - coins;
  if (left < 0) return false;
  Record person = request.person;
  person.set("balance", left);
  return true;
}

Value giftRecord(std::string_view id) { return recordOf(findGift(id)); }
bool turnsDown(std::string_view gift) { return gift == GoodCard || gift == Sorry; }

void give(Room& room, const std::string& sender, const std::vector<std::string>& receivers, std::string_view gift,
          const std::string& run, int count) {
  showGift(room, sender, findGift(gift), receivers, {.count = count, .run = run, .pieces = count});
  for (const std::string& receiver : receivers) {
    take(room, {.giver = room.find(sender), .receiver = receiver, .gift = giftRecord(gift), .count = count});
  }
}

std::span<const Operation> giftOperations() { return GiftOperations; }

}  // namespace kx::service
