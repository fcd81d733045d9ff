#pragma once
#include <cstdint>
#include <string>

#include "game_room/core/state/RoomInfo.h"
#include "platform/values/Ids.h"

namespace kx {
struct Person;
}

namespace kx::room {

class RoomContext;

// The signed-in user as this room knows him. While he wears a mask, others see the mask's name and picture.
class OwnUser {
 public:
  OwnUser(RoomContext& room, RoomInfo& info) : m_room(room), m_info(info) {}

  // The user's record of the join reply; before the join nothing can be written.
  Value getUserInfo() const;
  void set(std::string_view key, const Value& value) {
    m_info.change("user_info", [&](Record user) { user.set(key, value); });
  }
  UserId getKanuId() const;

  // As others see him
  Person asOthersSeeHim() const;
  bool masked() const;
  std::string getUserName() const;
  std::string getUserAvatar() const;
  std::string getCurrentUserGender() const;
  std::string getMaskName() const { return own("maskName").text(); }
  std::string getMaskSmallIcon() const { return own("maskSmallIcon").text(); }
  std::string getMaskBigIcon() const { return own("maskBigIcon").text(); }

  // As the app knows him
  std::string getUserGender() const;
  Value getLocation() const;

  // ---- Rank and decorations
  int getHunterLevel() const { return asInt(own("hunter_level")); }
  void setHunterLevel(const Value& level) { set("hunter_level", asInt(level)); }
  void setNobility_level(const Value& level) { set("nobility_level", level ? level : Value(0)); }
  void setSectInfo(const Value& sect);
  void setFamilyBadge(const Value& badge) { set("badge", badge); }
  void updateGiftMedalData(const Value& medal);
  Value getUserPKInfo() const { return own("userPkIcon"); }
  Value getMsgTextColor() const { return own("message_color"); }
  Value getLuckGiftICon() const { return own("luckGiftIcon"); }

  // What the user may wear. The mask comes in the same way: a `state` of 1 puts it on, with the name and the pictures
  // of `data`. Without data nothing changes.
  enum Privilege : int { Bubble = 1, ColorName = 6, Mask = 11 };
  void updatePrivilegeData(int privilege, int state, const Value& data);
  Value getHeadFrame() const { return own("privileges")["head_frame"]; }
  void setHeadFrame(const Value& frame);

  // ---- What the room grants the user
  bool getIsVip() const;
  std::int64_t getNobilitybefore_level() const;  // before the last fall of his level
  std::int64_t getNobilityTimestamp() const;     // and when that was
  bool showDowngradingTip = false;
  bool getFishingSwitch() const;  // the user has the fortune that the fishing activity asks for

 private:
  Value own(std::string_view key) const;

  RoomContext& m_room;
  RoomInfo& m_info;
};

}  // namespace kx::room
