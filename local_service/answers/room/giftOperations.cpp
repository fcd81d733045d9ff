/*
 * Lists gifts, sends them, and takes coins or pieces from the bag for them and for words to the
 * world. Sending first checks receivers, queue and privileges, then takes the payment, and after
 * that changes the room: the place in the queue, the flying line or the shown gift, and what each
 * receiver gets. Prices come from the gift's own kind, not from the request. Refusals come before
 * the first change to the room.
 */
#include <algorithm>
#include <string>

#include "local_service/answers/hall/bag.h"
#include "local_service/answers/hall/mall.h"
#include "local_service/answers/hall/privileges.h"
#include "local_service/answers/operations.h"
#include "local_service/room/Game.h"
#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"
#include "local_service/room/nobility.h"
#include "local_service/room/presents.h"
#include "local_service/town/Rooms.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"

// What costs coins.
namespace kx::service {
namespace {

constexpr int BagIsEmpty = 409, ReceiverLeft = 410, NotEarned = 403, NotForSelf = 411, HasSeat = 412;
constexpr std::string_view Lamp = "301", GiftOfTheDay = "315";

// At least one piece, so a num of zero or below can't make a price of nothing or less.
std::int64_t piecesOf(const Request& request) { return std::max(request.num("num"), 1); }

Answer giftList(const Request& request) {
  constexpr int ListOfDeciding = 2008;
  enum List : int { Sold = 1, Bag = -1, Earned = -2 };  // who sells gifts passes over those below 0
  const Value skins = request.kept["gift_skins"];
  Record list = Value::list(), own = Value::list();
  const bool decides = request.num("app_id") == ListOfDeciding;
  // The app_id decides just this first list; the bag and the earned gifts are the same for both
  // panels.
  for (const GiftKind& gift : decides ? decidingGifts() : giftsOnSale()) list.add(inItsSkin(giftRecord(gift), skins));
  for (const Value& gift : bagOf(request.kept).items()) own.add(inItsSkin(gift, skins));
  const Value lists = Value::list({Value::map({{"tab_id", int(Sold)}, {"list", list}}),
                                   Value::map({{"tab_id", int(Bag)}, {"list", own}}),
                                   Value::map({{"tab_id", int(Earned)}, {"list", privilegedGifts(request)}})});
  return {Value::map({{"gift_list", lists}, {"balance", coinsOf(request)}})};
}

Answer balance(const Request& request) {
  return {Value::map({{"balance", coinsOf(request)}, {"status", Value::map({{"is_spam", 0}, {"message", ""}})}})};
}

// Under the mask that he may wear.
Value giverOf(const Request& request) { return request.room().find(request.me()); }

// The first lamp that somebody gives brings one.
void bringSkin(const Request& request, const GiftKind& gift) {
  constexpr int SkinPutOn = 532, SystemLine = 503;
  Record kept = request.kept, skins = kept.part("gift_skins");
  // A skin that is already kept ends this, so later lamps bring no second one and no second
  // message.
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
  // A gift without a skin gets an empty answer, not a refusal.
  const Value skin = request.kept["gift_skins"][request.text("giftid")];
  return skin ? Answer{skin} : Answer{};
}

Answer coinsLeft(const Request& request) { return {Value::map({{"balance", coinsOf(request)}})}; }

// Nobody pays for them: the evening goes on.
Answer sellCoins(const Request& request) {
  constexpr double Purse = 8888;
  // The new balance has to be written before coinsLeft reads it: 12 coins become 8900, and 8900 is
  // what the answer shows.
  Record(request.person).set("balance", coinsOf(request) + Purse);
  return coinsLeft(request);
}

// A panel may still show what its owner has lost meanwhile.
bool mayGive(const Request& request, const GiftKind& gift) {
  if (!isPrivileged(gift)) return true;
  const Value earned = privilegedGifts(request);
  return std::ranges::any_of(earned.items(), [&gift](const Value& each) { return sameId(each["id"], gift.id); });
}

// Whoever pays to keep somebody company is seen beside him, and isn't offered it again.
void keepCompany(const Request& request, const std::string& receiver) {
  constexpr int GiftsPinned = 524, BelowTheHead = 2;
  // The receiver, the gift and the app_id, which stands for the category, must all match what the
  // room offers. One difference and the gift stays an ordinary one.
  Record offer = request.room().answer("v2/wolf/room/extraInfo").part("guild_accompany_gift");
  for (const auto& [key, is] : {std::pair{"kanuid", Value(receiver)},
                                {"gift_id", request.fields["gift_id"]},
                                {"category", request.fields["app_id"]}})
    if (!sameId(offer[key], is)) return;
  offer.set("switch", 0);
  const Value me = giverOf(request), face = Value::map({{"kanuid", me["kanuid"]}, {"avatar", me["avatar"]}});
  const Value company = Value::map({{"stick", BelowTheHead}, {"companyInfo", face}});
  const Value news = Value::map({{"kanuid", receiver}, {"stick_gift", Value::list({company})}});
  keepPinned(request.room(), news);
  // The copy keeps the eventid out of the news that keepPinned was given.
  request.room().push(news.copy().set("eventid", GiftsPinned));
}

// The gift that a room names for it leads to the front of the queue, if it is sent from there. Anywhere else it is a
// present like all others.
Answer sendGift(const Request& request) {
  constexpr int FromQueue = 1;
  const std::vector<std::string> receivers = split(request.text("remote_id"), ",");
  const Value more = parseJson(request.text("biz_params"));
  const auto isHere = [&request](const std::string& user) { return bool(request.room().find(user)); };
  const bool isForEverybody = more.has("barrage");  // whomever it names
  // One absent receiver refuses the whole gift before anything is paid, so it is never delivered
  // to some and not to others.
  if (!isForEverybody && !std::ranges::all_of(receivers, isHere)) return refused(ReceiverLeft, "对方已离开房间");
  // This compares the whole list: a gift to oneself alone is refused unless the game lets it pass,
  // but oneself among several receivers goes through.
  if (receivers == std::vector{request.me()} && !request.room().game->letsGiveSelf(request.me()))
    return refused(NotForSelf, "不能送给自己哦");
  const Value queueGift = request.room().rules()["queue_gift"], owner = request.room().info()["owner"];
  // Four things have to come together: the gift is sent from the queue, it is the one that the
  // room names, the giver isn't the owner, and the owner is among the receivers.
  const bool jumpsQueue = more["gift_source"].num() == FromQueue &&
                          sameId(queueGift["candidateGiftId"], request.fields["gift_id"]) &&
                          !sameId(owner, request.me()) && std::ranges::find(receivers, owner.text()) != receivers.end();
  // Whoever sits has no use for a place in the queue, so he is turned away before he pays.
  if (jumpsQueue && request.room().seats().placeOf(request.me())) return refused(HasSeat, "您已在麦上");
  const GiftKind& gift = findGift(request.text("gift_id"));
  const bool isOwned = request.num("is_package") == 1;
  // Here count covers all receivers: 3 pieces for 2 people take 6 from the bag or cost 6 times the
  // price. Further down each receiver is given pieces, not count, or the number of people would be
  // multiplied in twice.
  const std::int64_t pieces = piecesOf(request), count = pieces * std::int64_t(receivers.size());
  if (!isOwned && !mayGive(request, gift)) return refused(NotEarned, "你还没有解锁这个礼物");
  // One of these two lines takes the payment, depending on isOwned. They stand last among the
  // checks because nothing after them refuses, so nothing has to be paid back.
  if (isOwned && !takeFromBag(request.kept, gift.id, count)) return refused(BagIsEmpty, "背包里没有这么多了");
  if (!isOwned && !pay(request, double(gift.price * count))) return refused(TooFewCoins, "余额不足");
  if (jumpsQueue) {
    // He gives up any place that he has in the queue before he applies again with priority.
    request.room().cancel(request.me());
    request.room().apply(request.me(), int(more["flagRole"].whole()), MicQueue::Priority);
  }
  // The line has been paid for like a gift, but none of the steps below happen for it: no gift is
  // shown or counted, and nobody receives one.
  if (const Value line = more["barrage"]) {
    letFly(request, line);
    return coinsLeft(request);
  }
  showGift(request.room(), request.me(), gift, receivers,
           {request.fields["repeat_times"].whole(1), request.text("repeat_id"), int(pieces), !isOwned},
           request.kept["gift_skins"]);
  // This comes after showGift, so the lamp that brings the skin is itself still shown with the
  // skins kept before it.
  bringSkin(request, gift);
  Record kept = request.kept;
  countGifts(kept.part("mall"), count);
  if (gift.id == GiftOfTheDay) kept.part("welfare").set("sold", 1);
  for (const std::string& receiver : receivers) {
    take(request.room(), {.giver = giverOf(request),
                          .receiver = receiver,
                          .gift = giftRecord(gift),
                          .count = int(pieces),
                          .purpose = request.num("app_id")});
    keepCompany(request, receiver);
  }
  // Coins raise the giver, gifts from the bag don't. The sum is the same as the one paid: price
  // times pieces times receivers.
  if (!isOwned) riseByGiving(request.room(), request.person, request.kept, gift.price * count);
  Record paid = coinsLeft(request).data.copy();
  // Read after takeFromBag, so it is what remains.
  if (isOwned) paid.set("left", request.kept["bag"][gift.id].whole());
  countOnDock(request);
  return {paid};
}

// Who names no room buys for himself, and nobody sees it.
Answer buy(const Request& request) {
  // This request may come from anywhere, and sendGift doesn't check that the giver himself is in
  // the room, so it is done here.
  if (request.named) return request.room().find(request.me()) ? sendGift(request) : refused(404, "您不在该房间");
  // A scene_id without a room that was found means a gift for somewhere else. It is refused, not
  // charged as a purchase for himself.
  if (!request.text("scene_id").empty()) return refused(404, "房间不存在");
  // Receivers don't count here: 3 pieces of a gift that costs 10 make 30.
  const std::int64_t price = findGift(request.text("gift_id")).price * piecesOf(request);
  return pay(request, double(price)) ? coinsLeft(request) : refused(TooFewCoins, "余额不足");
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
  // Free words go first and leave the coins alone. With one free word left, the first call sets it
  // to 0 and the second costs 10.
  if (const std::int64_t free = words["free"].whole(); free > 0) {
    words.set("free", free - 1);
  } else if (!pay(request, WorldWordPrice)) {
    return refused(LacksCoins, "缇缇币不足");
  }
  if (Room* room = request.rooms.visitedBy(request.me())) {
    // The copy keeps the eventid and the text out of the person's entry in the room.
    room->push(room->find(request.me()).copy().set("eventid", WorldWord).set("text", request.text("text")));
  }
  return coinsLeft(request);
}

// The app's own gift panel asks by names of its own.
constexpr Operation GiftOperations[] = {
    {"v1/vgift/service/sendGift", buy, Operation::Anywhere},
    {"v1/vgift/shelf/send", sendGift},
    {"v1/vgift/shelf/list", giftList, Operation::Anywhere},
    {"v1/vgift/shelf/recharge", sellCoins, Operation::Anywhere},
    {"v2/vgift/service/getGiftList", giftList, Operation::Anywhere},
    {"v2/wolf/skin/getSelectedSkinByGiftid", skinOf, Operation::Anywhere},
    {"v2/wolf/user/getBalance", balance, Operation::Anywhere},
    {"v3/wolf/nobility/worldBarrageCheck", checkWorldWord, Operation::Anywhere},
    {"v3/wolf/nobility/worldBarrageSend", sendWorldWord, Operation::Anywhere},
};

}  // namespace

std::span<const Operation> giftOperations() { return GiftOperations; }

}  // namespace kx::service
