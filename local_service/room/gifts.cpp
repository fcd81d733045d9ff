/*
 * Holds the tables of gifts and turns giving into what a room sees. showGift builds the packet
 * from the gift's row, its skin and the people, adds the shows of a few special gifts around it,
 * and then counts the coins. give does the same for somebody without a phone and afterwards calls
 * take for each receiver. Both need at least one receiver, because the first of them is read
 * without asking.
 */
#include "local_service/room/gifts.h"

#include <algorithm>
#include <cstdint>

#include "local_service/room/Game.h"
#include "local_service/room/Room.h"
#include "local_service/room/heat.h"
#include "local_service/room/presents.h"

namespace kx::service {
namespace {

// Sent as headLevel, where Both is the other two added, 1 + 2 = 3. With NoHeads the field is left
// out.
enum Heads : int { NoHeads, Giver, Receiver, Both };
constexpr int LetteredGift = 4;  // its film is another than usual
// Fields follow the order of GiftKind, and those left off keep its defaults, so 玫瑰 costs 10 at
// level 1. A row with a film has to spell out `flies` as well, since that comes before it. Ids
// must differ across all four tables, because findGift stops at the first match.
constexpr GiftKind Gifts[] = {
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
constexpr GiftKind Unlisted[] = {
    {"310", "好人卡", "marry_good_card", 5},
    {"311", "爆灯", "gift_lamp", 19},
    {"312", "弹幕", "gift", 9},
    {"315", "生日蛋糕", "gift_cake", 9, 2},
};

// Only for those who have earned them.
constexpr GiftKind Privileged[] = {
    {"316", "金元宝", "gift_ingot", 520, 3},
    {"317", "同心锁", "gift_charm", 99, 3},
    {"318", "群星宝瓶", "gift_star_jar", 66, 2},
};

constexpr GiftKind Deciding[] = {{"319", "一见钟情", "love_heart", 52, 2}, {"320", "抱歉卡", "heart_broken", 5}};

// Code below picks out special gifts by these ids, so an id changed in a table has to be changed
// here too.
constexpr std::string_view Rocket = "307", Dearest = "308", Ball = "309", GoodCard = "310", Crown = "314",
                           Sorry = "320";

constexpr int GiftEffect = 2001, GiftEffectInHut = 1517;

Value personOf(const Room& room, const std::string& kanuid) {
  const Value person = room.find(kanuid);
  return Value::map({{"kanuid", kanuid}, {"name", person["name"].text()}, {"avatar", person["avatar"].text()}});
}

// `place` names the part of the animation that the person's picture replaces.
Value faceFor(std::string_view place, const Value& person) {
  enum Replaced : int { Text = 1, Picture };
  return Value::map({{"type", Picture}, {"key", place}, {"imageUrl", person["avatar"]}, {"isCircle", 1}});
}

// Above the whole room: a rocket brings the faces of the two together, and the dearest gift has a film.
void fillSky(Room& room, const GiftKind& gift, const Value& sender, const Value& receiver) {
  constexpr int Activity = 601;
  Record effect = Value::map({{"eventid", Activity}, {"messageID", "room_price_gift"}});
  if (gift.id == Dearest) {
    effect.set("video", "asset:media/priceGiftVideo.mp4");
  } else if (gift.id == Rocket) {
    const Value faces = Value::list({faceFor("user_avatar1", sender), faceFor("user_avatar2", receiver)});
    effect.set("svgaInfo", Value::map({{"url", "hearts_meet&750&1334"}, {"params", faces}}));
  } else {
    // Other gifts leave before the push, so no empty effect goes out.
    return;
  }
  room.push(effect);
}

// What a ball has caught is told before it flies: in turn a pet, a rare one and none.
void throwBall(Room& room) {
  constexpr int News = 636;
  constexpr struct { std::string_view name, icon; } Pets[] = {{"", ""}, {"小橘猫", "pet_cat"}, {"抱抱熊", "gift_bear"}};
  // The room's rules keep the count, so turns go on whoever throws. Starting from 0 the types run
  // 1, 2, 0: first 小橘猫, then 抱抱熊, then nothing.
  const std::int64_t thrown = room.rules()["balls"].whole() + 1, type = thrown % std::int64_t(std::size(Pets));
  room.rules().set("balls", thrown);
  // With a catch, num is how many balls the room has seen so far; without one it is an empty
  // value.
  room.push(Value::map({{"eventid", News},
                        {"messageID", "room_superPet_cards"},
                        {"type", type},
                        {"name", Pets[type].name},
                        {"icon", Pets[type].icon},
                        {"num", type ? Value(thrown) : Value()}}));
}

// Who gets it, as the chat says it.
Value receiverOf(const Room& room, const std::vector<std::string>& receivers) {
  const Value first = personOf(room, receivers.front());
  if (receivers.size() == 1) return first;
  // If 小满 is the first of three, the name becomes 小满等3人, while kanuid and avatar stay hers.
  return first.copy().set("name", first["name"].text() + "等" + std::to_string(receivers.size()) + "人");
}

// The chat's own lines are each about one gift.
void tellOfMany(Room& room, const std::string& sender, const std::vector<std::string>& receivers, const GiftKind& gift,
                int pieces) {
  constexpr int SystemLine = 503;
  // `pieces` is what each receiver gets, so ten roses for each of three people are told as 10, not
  // 30.
  room.push(Value::map(
      {{"eventid", SystemLine},
       {"text", personOf(room, sender)["name"].text() + " 送了" + receiverOf(room, receivers)["name"].text() +
                    std::to_string(pieces) + "个" + std::string(gift.name)}}));
}

}  // namespace

std::span<const GiftKind> giftsOnSale() { return Gifts; }
std::span<const GiftKind> decidingGifts() { return Deciding; }
bool isPrivileged(const GiftKind& gift) {
  // Compares ids and not addresses, so a copy of a row is recognised too.
  return std::ranges::find(Privileged, gift.id, &GiftKind::id) != std::end(Privileged);
}

// An unknown id gives Unknown, with the id 0 and the default price, instead of failing. The
// reference stays valid, as the tables and Unknown last as long as the program.
const GiftKind& findGift(std::string_view id) {
  static constexpr GiftKind Unknown{"0", "礼物", "gift"};
  for (const std::span<const GiftKind> gifts :
       {std::span<const GiftKind>(Gifts), std::span<const GiftKind>(Unlisted), std::span<const GiftKind>(Privileged),
        std::span<const GiftKind>(Deciding)}) {
    if (const auto found = std::ranges::find(gifts, id, &GiftKind::id); found != gifts.end()) return *found;
  }
  return Unknown;
}

Value giftRecord(const GiftKind& gift) {
  return Value::map({{"id", gift.id},
                     {"name", gift.name},
                     {"icon", gift.icon},
                     {"img", gift.icon},
                     {"price", gift.price},
                     {"pricelabel", std::to_string(gift.price) + "缇缇币"}});
}

Value inItsSkin(const Value& gift, const Value& skins) {
  const Value skin = skins[gift["id"].text()], icon = skin["skinIcon"];
  // Both icon and img are replaced, as giftRecord fills them with the same picture. Id and price
  // remain the gift's own, and the change is made in a copy. A gift without a skin comes back as
  // it is.
  return skin ? gift.copy().set("name", skin["skinName"]).set("icon", icon).set("img", icon) : gift;
}

// The dearest one brings the faces of the two together.
void showGift(Room& room, const std::string& sender, const GiftKind& gift, const std::vector<std::string>& receivers,
              const Giving& giving, const Value& skins) {
  constexpr int CoinsForAPoint = 10;
  const Value seen = inItsSkin(giftRecord(gift), skins);
  if (gift.id == Ball) throwBall(room);
  Record each = Value::list();
  // Here and in repeatTimes stands `count`, which says how far the run has come. The coins below
  // go by `pieces` instead.
  for (const std::string& receiver : receivers) each.add(Value::map({{"kanuid", receiver}, {"num", giving.count}}));
  Record people = Value::map();
  // Keyed by kanuid, so somebody listed twice has one entry here, but two in repeatIds.
  for (const std::string& receiver : receivers) people.set(receiver, personOf(room, receiver));
  Record extra = Value::map({{"type", int(gift.flies)}});
  if (gift.flies) extra.set("moveSvgaUrl", "gift_kiss_fly").set("endSvgaUrl", "gift_kiss_land");
  // Goes out as extra_info, while `extra` travels inside gift_info. A special gift needs its part
  // in both, so they are filled side by side.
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
                            {"repeatTimes", giving.count},
                            {"repeatId", giving.run},
                            {"repeatIds", each}});
  Record given = Value::map({{"productid", gift.id},
                             {"level", gift.level},
                             {"name", seen["name"]},
                             {"image", seen["icon"]},
                             {"extra", extra}});
  if (gift.heads != NoHeads) given.set("headLevel", gift.heads);
  if (!gift.film.empty()) {
    // The level chooses the field: 流星雨 at level 5 goes into gift_effect, 加冕礼 at level 4 into
    // ai_gift_effect. 星际火箭 has level 4 too, but no film, and doesn't come here.
    sent.set(gift.level == LetteredGift ? "ai_gift_effect" : "gift_effect", Value::map({{"video", gift.film}}));
  }
  // For several pieces this line takes the place of the packet's own text, which is_show_text
  // turns off below. The two conditions have to change together, or the chat tells of a gift
  // twice.
  if (giving.pieces > 1) tellOfMany(room, sender, receivers, gift, giving.pieces);
  room.push(Value::map({{"eventid", room.isHut() ? GiftEffectInHut : GiftEffect},
                        {"multi_type", int(receivers.size() > 1)},
                        {"is_show_text", int(giving.pieces == 1)},
                        {"sender", personOf(room, sender)},
                        {"receiver", receiverOf(room, receivers)},
                        {"receiversInfo", people},
                        {"extra_info", together},
                        {"vgift_info", sent},
                        {"gift_info", given}}));
  // Of several receivers only the first can have his face shown beside the sender's.
  fillSky(room, gift, personOf(room, sender), personOf(room, receivers.front()));
  // All receivers together: two pieces of 生日蛋糕 at 52 for each of three people make 52 * 3 * 2 =
  // 312 coins.
  const int coins = gift.price * int(receivers.size()) * giving.pieces;
  countGift(room, sender, coins);
  // Rounded up, so that a small gift still earns something: 312 coins give 32 points, and 5 coins
  // give 1 where plain division would give 0.
  room.earn((coins + CoinsForAPoint - 1) / CoinsForAPoint);
  // A listener is optional. If there is one, it hears of each receiver apart, with the price of
  // his pieces alone, which is 104 of the 312 coins above.
  if (!room.onPresent) return;
  for (const std::string& receiver : receivers)
    room.onPresent({sender, receiver, gift.id, giving.pieces, gift.price * giving.pieces, giving.isPaid});
}

Value giftRecord(std::string_view id) { return giftRecord(findGift(id)); }
Value roseOnDock() { return Value::map({{"type", 2}, {"id", 1}, {"icon", "rose"}}); }
// One of these cards is in Unlisted and the other in Deciding, so no single table could answer
// this.
bool turnsDown(std::string_view gift) { return gift == GoodCard || gift == Sorry; }

void give(Room& room, const std::string& sender, const std::vector<std::string>& receivers, std::string_view gift,
          const std::string& run, int count) {
  // `count` serves both as the state of the run and as the pieces. With 3, the packet says
  // repeatTimes 3, the coins are tripled and the chat gets the line of tellOfMany.
  showGift(room, sender, findGift(gift), receivers, {.count = count, .run = run, .pieces = count});
  for (const std::string& receiver : receivers) {
    // Called after the room has been shown the gift, once for each receiver, with the plain record
    // that has no skin.
    take(room, {.giver = room.find(sender), .receiver = receiver, .gift = giftRecord(gift), .count = count});
  }
}

void keepPinned(Room& room, const Value& packet) {
  const Value gifts = packet["stick_gift"];
  Record seat = room.seats().find(packet["kanuid"].text());
  // A packet that pins nothing, or is about somebody without a seat, changes nothing.
  if (!seat || !gifts) return;
  Record pinned = gifts.copy();
  // New gifts come first, and an old one is kept only if none of them has its stick number. With
  // old gifts at 1 and 2 and a new one at 2, the seat ends up with the new 2 and the old 1.
  for (const Value& old : seat["stick_gift"].items()) {
    const auto isSame = [&old](const Value& gift) { return gift["stick"].whole() == old["stick"].whole(); };
    if (std::ranges::none_of(gifts.items(), isSame)) pinned.add(old);
  }
  seat.set("stick_gift", pinned);
}

}  // namespace kx::service
