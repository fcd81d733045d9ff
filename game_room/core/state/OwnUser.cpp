/*
 * Answers who the signed-in user is from two sources, the host's profile and the user_info record
 * of the room. The maskState in that record chooses between them for name, picture and gender, so
 * putting on a mask is nothing but a write to the record. Changes go through RoomInfo::change and
 * are lost while there is no record.
 */
#include "game_room/core/state/OwnUser.h"

#include <utility>

#include "foundation/people/Person.h"
#include "game_room/core/RoomContext.h"
#include "platform/Host.h"
#include "platform/services/HostLocation.h"
#include "platform/services/HostUserProfile.h"

namespace kx::room {
namespace {

// Taking the mask off changes the state alone; its name and pictures stay in the record and show
// again the next time it is put on.
void wearMask(Record user, bool on, const Value& mask) {
  user.set("maskState", on ? 1 : 0);
  for (const auto& [key, given] : {std::pair{"maskName", "mask_name"},
                                   {"maskSmallIcon", "mask_small_avatar"},
                                   {"maskBigIcon", "mask_big_avatar"}}) {
    // A missing or empty text keeps the earlier value, so data without a name doesn't wipe the one
    // from the join reply.
    if (on && !mask[given].text().empty()) user.set(key, mask[given]);
  }
}

}  // namespace

Value OwnUser::own(std::string_view key) const { return m_info["user_info"][key]; }
Value OwnUser::getUserInfo() const { return orMap(m_info["user_info"]); }
// Until the record has an id, the host's own id stands in.
UserId OwnUser::getKanuId() const { return own("kanuid").text(m_room.host().user.id); }

bool OwnUser::masked() const { return own("maskState").num() == 1; }
std::string OwnUser::getUserName() const { return masked() ? getMaskName() : m_room.host().user.nickname; }
std::string OwnUser::getUserAvatar() const { return masked() ? getMaskSmallIcon() : m_room.host().user.avatar; }
// The mask covers the gender too: others get "M" whatever the profile says.
std::string OwnUser::getCurrentUserGender() const { return masked() ? "M" : getUserGender(); }

Person OwnUser::asOthersSeeHim() const {
  return {.kanuid = getKanuId(),
          .name = getUserName(),
          .avatar = getUserAvatar(),
          .sex = getCurrentUserGender(),
          .age = asInt(own("age")),
          .maskState = asInt(own("maskState"))};
}

std::string OwnUser::getUserGender() const { return m_room.host().user.gender; }
Value OwnUser::getLocation() const {
  const auto& current = m_room.host().location.current;
  return current ? current() : Value();
}

void OwnUser::setSectInfo(const Value& sect) { set("teacher", orMap(sect)); }
// Without a medal the present one is written back, or an empty map if there was none.
void OwnUser::updateGiftMedalData(const Value& medal) { set("gift_wall", medal ? medal : orMap(own("gift_wall"))); }

void OwnUser::updatePrivilegeData(int privilege, int state, const Value& data) {
  if (!data) return;
  m_info.change("user_info", [&](Record user) {
    if (privilege == Bubble) user.part("privileges", Value::map()).set("bubble", data);
    if (privilege == ColorName) user.part("privileges", Value::map()).set("color_name", data);
    // Any state but 1 takes the mask off, as long as there is data.
    if (privilege == Mask) wearMask(user, state == 1, data);
  });
}

void OwnUser::setHeadFrame(const Value& frame) {
  // Bubble and colour create a missing privileges map, but this call doesn't: without that map the
  // frame is lost.
  m_info.change("user_info", [&](Record user) { user.part("privileges").set("head_frame", frame); });
}

bool OwnUser::getIsVip() const { return m_info["special_man"]["is_vip"].flag(); }
std::int64_t OwnUser::getNobilitybefore_level() const { return m_info["nobility"]["before_level"].whole(); }
std::int64_t OwnUser::getNobilityTimestamp() const { return m_info["nobility"]["timestamp"].whole(); }
// Equal fortune is enough. When neither number is present the answer is true as well.
bool OwnUser::getFishingSwitch() const { return m_info["fishing_fortune"].num() <= own("fortune").num(); }

}  // namespace kx::room
