#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <tuple>

#include "foundation/reactive/Cell.h"
#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

class RoomContext;

// Which news of the "more" panel the user has not seen. Some marks outlive the room; the server's times, and the dots
// that other components decide, are cells, which the dock and the panel follow.
class RedDots {
  static constexpr std::int64_t NoNews = -1;

 public:
  RedDots(RoomContext& room, const RoomInfo& info);

  // ---- Decided elsewhere, shown here
  Cell<bool> carRedDot, friendRedPoint, integralMallRedDot;
  bool giftSkinRedDot = false;

  // ---- The clan: its tasks, its news, and the unread lines of its chat
  Cell<bool> familyTaskRedDot;
  void setFamilyTaskRedDot(const Value& dot);  // absent: from now on as the room's record says
  bool getFamilyTaskRedDot() const;
  Cell<std::int64_t> familyTime{NoNews};  // when the server had the last news
  void setFamilyRedPointsTime(const Value& time) { familyTime = time ? time.whole() : NoNews; }
  bool getFamilyRedPoint() const;
  Cell<int> familyIMNumber;
  void setFamilyIMChatNumber(const Value& count) { familyIMNumber = asInt(count); }
  int getFamilyIMChatNumber() const;  // -1: some, on hosts that can't show how many
  bool showFamilyIM = false;          // the chat has an entrance

  // ---- Until the user has opened the item
  bool getHunterLevelRedDot() const;
  void setHunterLevelRedDot();  // opened
  bool getWelfareCenterRed() const;
  void setWelfareCenterRed();  // opened
  bool getAristocraticPrivilegeRed() const;
  void setAristocraticPrivilegeRed();  // something new
  bool getMyDecorateRedState() const;
  bool getWolfGiftMedalRedState() const;

  // The host's claw: also when his level has changed since he last looked.
  bool getHostUpRedPoint() const;
  void setHostUpRedPoint();  // opened
  void setHostUpLevelSeen();
  Cell<std::int64_t> hostUpLevelTime;

  // The wolf baby: when one of its counters differs from what was last seen.
  Cell<bool> wolfBabyRedDot;
  bool getWolBabySwitch() const;
  void setBabyRedInfo(const Value& counters);
  void setWolfBabyRedState();  // opened

  // A mark on the phone has changed. Watchers hear of each call, also when it is the same mark again.
  struct Mark {
    std::string key;
    int call = 0;
    friend bool operator==(const Mark&, const Mark&) = default;
  };
  Cell<Mark> commonLocalSaveKeyRedDotInvoke;
  void setBottomRedDotCommonLocalSaveKey(std::string_view key);

  // ---- The dock's "more" button
  bool getBottomSetBtnRedState() const;
  // All that the state above may depend on: watch this, and ask again when it changes.
  auto moreBtnRedDotInfo() const {
    return std::tuple(carRedDot(), familyTaskRedDot(), familyTime(), familyIMNumber(), friendRedPoint(),
                      integralMallRedDot(), hostUpLevelTime(), wolfBabyRedDot(), commonLocalSaveKeyRedDotInvoke());
  }
  auto familyRedDotInfo() const { return std::pair(familyTaskRedDot(), familyTime()); }

 private:
  Value kept(std::string_view key, std::string_view unwritten) const;
  void keep(std::string_view key, std::string_view text);
  bool unseen(std::string_view key) const;

  RoomContext& m_room;
  const RoomInfo& m_info;
  bool m_familyTaskKnown = true;
  Value m_babyCounters;
};

}  // namespace kx::room
