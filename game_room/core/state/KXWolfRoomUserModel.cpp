/*
 * Turns the server's seat records into the state of one seat. An update reads the new user,
 * compares his id with the one seated, and overwrites him only after that; the remaining fields
 * follow from the same record. Pinned gifts outlast an update for the same user, and a later list
 * can replace them all or just those at the places it names.
 */
#include "game_room/core/state/KXWolfRoomUserModel.h"

#include <utility>

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

SeatedUser SeatedUser::from(const Value& record) {
  return {Person::from(record), record["uid"].whole(), asInt(record["user_status"], Online)};
}

void KXWolfRoomUserModel::update(const Value& record) {
  SeatedUser user = SeatedUser::from(record);
  // This has to run before the assignment below, which overwrites kanuid. An empty id counts as a
  // change, so leaving the seat drops the gifts too.
  if (user.kanuid.empty() || user.kanuid != kanuid) {
    stick_gift.clear();
    mic_gift_message = {};
  }
  static_cast<SeatedUser&>(*this) = std::move(user);
  tags = asWords(record["tags"]);
  position = asInt(record["position"], position);  // the seat stays where it is when its user leaves
  mic_status = asInt(record["mic_status"], OpenSound);
  video_status = asInt(record["video_status"], CloseVideo);
  crown = asInt(record["crown"]);
  like_value = record["like_value"].whole();
  like_kanuid = record["like_kanuid"].text();
  choseKanuid = record["choose_kanuid"].text();
  headFrame = orMap(record["headFrame"]);
  if (const Value gifts = record["stick_gift"]) setStickGift(gifts);
}

void KXWolfRoomUserModel::setStickGift(const Value& list) {
  stick_gift.clear();
  pinGifts(list);
}

void KXWolfRoomUserModel::pinGifts(const Value& list) {
  // The named places are emptied before anything is added. In a single pass, a second entry for
  // place 2 would erase the first one of the same list.
  for (const Value& entry : list.items()) {
    if (!entry["stick"].isNone())
      std::erase_if(stick_gift, [place = asInt(entry["stick"])](const StickGift& old) { return old.stick == place; });
  }
  for (const Value& entry : list.items()) {  // a gift and company may share a place
    const Value stick = entry["stick"], gift = entry["gift_info"], company = entry["companyInfo"];
    if (stick.isNone()) continue;
    // Place 1 takes the gift even when company is given. Elsewhere company wins: stick 2 with both
    // keeps the company and drops the gift.
    if (stick.num() != 1 && !company.empty()) {
      stick_gift.push_back({asInt(stick), {}, company.copy()});
    } else if (gift) {
      stick_gift.push_back({asInt(stick), gift, {}});
    }
  }
}

bool KXWolfRoomUserModel::updateMaskInfo(const Value& id, int state, const std::string& nickname,
                                         const std::string& picture) {
  if (!sameId(kanuid, id)) return false;
  maskState = state;
  name = nickname;
  avatar = picture;
  return true;
}

}  // namespace kx::room
