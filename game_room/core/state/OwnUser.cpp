#include "game_room/core/state/OwnUser.h"

#include "game_room/core/RoomContext.h"
#include "platform/Host.h"
#include "platform/services/HostLocation.h"
#include "platform/services/HostUserProfile.h"

namespace kx::room {

Value OwnUser::own(std::string_view key) const { return m_info["user_info"][key]; }
Value OwnUser::getUserInfo() const { return orMap(m_info["user_info"]); }
UserId OwnUser::getKanuId() const { return own("kanuid").text(m_room.host().user.id); }

bool OwnUser::masked() const { return own("maskState").num() == 1; }
std::string OwnUser::getUserName() const { return masked() ? getMaskName() : m_room.host().user.nickname; }
std::string OwnUser::getUserAvatar() const { return masked() ? getMaskSmallIcon() : m_room.host().user.avatar; }
std::string OwnUser::getCurrentUserGender() const { return masked() ? "M" : getUserGender(); }

std::string OwnUser::getUserGender() const { return m_room.host().user.gender; }
Value OwnUser::getLocation() const {
  const auto& current = m_room.host().location.current;
  return current ? current() : Value();
}
std::int64_t OwnUser::getbalance() const { return m_room.host().user.balance; }
void OwnUser::setbalance(const Value& balance) { m_room.host().user.balance = balance.whole(getbalance()); }

void OwnUser::setSectInfo(const Value& sect) { set("teacher", orMap(sect)); }
void OwnUser::updateGiftMedalData(const Value& medal) { set("gift_wall", medal ? medal : orMap(own("gift_wall"))); }

void OwnUser::updatePrivilegeData(int privilege, int state, const Value& data) {
  if (!data) return;
  if (privilege == Mask) return set("maskState", state == 1 ? 1 : 0);
  if (privilege != Bubble && privilege != ColorName) return;
  Record privileges = m_info.part("user_info").part("privileges", Value::map());
  privileges.set(privilege == Bubble ? "bubble" : "color_name", data);
}

bool OwnUser::getIsVip() const { return m_info["special_man"]["is_vip"].flag(); }
std::int64_t OwnUser::getNobilitybefore_level() const { return m_info["nobility"]["before_level"].whole(); }
std::int64_t OwnUser::getNobilityTimestamp() const { return m_info["nobility"]["timestamp"].whole(); }
bool OwnUser::getFishingSwitch() const { return m_info["fishing_fortune"].num() <= own("fortune").num(); }

}  // namespace kx::room
