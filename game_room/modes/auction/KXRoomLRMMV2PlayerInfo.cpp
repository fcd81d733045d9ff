/*
 * Keeps one auction user up to date from two sorts of input: update() takes a whole record,
 * follow() takes partial news. The same thing may come under different keys, so first() and
 * pinnedGifts() bring the input to one form before a field is set. When update() gets a record of
 * the same kanuid that leaves out the microphone state or the pinned gifts, the old ones stay.
 */
#include "game_room/modes/auction/KXRoomLRMMV2PlayerInfo.h"

#include <string>
#include <string_view>

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {
namespace {

// The room's record and its pushes name the same things differently.
Value first(const Value& record, std::string_view one, std::string_view other) {
  // The presence of the key decides, not its value: a key that is there but empty still wins over
  // the other.
  return record.has(one) ? record[one] : record[other];
}

Record pinned(int stick, const Value& picture) {
  return Value::map({{"stick", stick}, {"gift_info", Value::map({{"img", picture}})}});
}

// Absent: the record says nothing of them.
Value pinnedGifts(const Value& record) {
  if (record.has("stick_gift")) return record["stick_gift"];
  const Value top = record["topStickyGiftIcon"], bottom = record["bottomStickyGiftIcon"],
              company = record["companyInfo"];
  if (top.isNone() && bottom.isNone() && company.isNone()) return {};
  Record list = Value::list();
  if (top) list.add(pinned(1, top));
  if (bottom || !company.empty()) list.add(pinned(2, bottom).set("companyInfo", company));
  return list;
}

}  // namespace

void KXRoomLRMMV2PlayerInfo::update(const Value& record) {
  if (!record) return;
  const bool isNested = record.has("baseInfo");
  const Value person = isNested ? record["baseInfo"] : record;
  // Must run before the person is overwritten, while kanuid is still the former user's. Gifts and
  // microphone need it because the lines below keep the old ones when the record lacks them.
  if (!sameId(person["kanuid"], kanuid)) {  // what the user before left behind
    stick_gift.clear();
    mic_status = OpenSound;
  }
  static_cast<Person&>(*this) = Person::from(person);
  if (!isNested && !person["sex"]) sex = "F";
  age = asInt(record["age"]);
  uid = person["uid"].whole();
  like_value = first(record, "like_value", "likeValue").whole();
  num = first(record, "gift_num", "num").whole();
  position = asInt(record["position"]);
  mic_status = asInt(first(record, "mic_status", "voiceState"), mic_status);
  user_status = asInt(first(record, "specialStatus", "user_status")) == Away ? Away : Online;
  headFrame = orMap(record["headFrame"]);
  if (const Value gifts = pinnedGifts(record)) setStickGift(gifts);
}

void KXRoomLRMMV2PlayerInfo::follow(const Value& news, Presence presence) {
  const std::string face = news["avatar"].text();
  // Runs before the check of kanuid, as the news may be about a companion in a pinned gift and not
  // about this user.
  for (StickGift& gift : stick_gift) {
    if (!face.empty() && sameId(gift.companyInfo["kanuid"], news["kanuid"])) gift.companyInfo.set("avatar", face);
  }
  if (!sameId(kanuid, news["kanuid"])) return;

  mic_status = asInt(first(news, "voiceState", "mic_status"), mic_status);
  if (news.has("op")) {
    user_status = news["op"].text() == "reback" ? Online : Away;
  } else if (news.has("absent")) {
    user_status = news["absent"].flag() ? Away : Online;
  }
  // Later lines win: presence overrules op and absent, and specialStatus overrules presence, so
  // Left with a specialStatus other than Away ends as Online.
  if (presence != Unchanged) user_status = presence == Left ? Away : Online;
  if (news.has("specialStatus")) user_status = asInt(news["specialStatus"]) == Away ? Away : Online;
  if (news.has("stick_gift")) setStickGift(news["stick_gift"]);
  if (news.has("maskState")) updateMaskInfo(news["kanuid"], asInt(news["maskState"]), news["name"].text(), face);
  if (news.has("headFrame")) headFrame = orMap(news["headFrame"]);
}

}  // namespace kx::room
