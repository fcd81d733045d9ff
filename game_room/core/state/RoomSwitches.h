#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "game_room/core/defs/GameType.h"
#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

class RoomContext;

// What the room and its present mode allow, and the numbers by which other services know the mode.
class RoomSwitches {
 public:
  RoomSwitches(RoomContext& room, RoomInfo& info) : m_room(room), m_info(info) {}

  // ---- The present mode
  int getRoomFlag() const;
  int getCurrentGameGiftAppid() const;  // gifts that are sent in it
  int getGiftAppId() const;             // the gift that buys a place in front of the seat queue
  struct BarrageGift {
    std::string category, id;  // empty: the mode has none
    double price = 0;
  };
  BarrageGift getCurrentBarrageGiftInfo() const;
  bool getGameIgnoreSelfGiftState() const;  // the own user may receive gifts too
  bool canLeaveSeat() const;                // no game is running
  int getGameModeHighQuality(GameType type) const;
  void setGameModeHighQuality(const Value& value) { m_info.set("high_quality", value); }
  bool isRankTypeOpened(KXModeRankType type) const;

  // ---- The room
  int getIMClientSwitch() const { return asInt(m_info["client_switch"]["wolfIM"]); }
  bool showSocketGame() const { return isOn("taiqiuChangeSwitch"); }
  bool isSudLoadByGameCenter() const { return isOn("isSudLoadByGameCenter"); }
  bool getSocketEnv() const { return m_info["env"].num(1) != 0; }  // false: the game centre's test environment
  int getPromotionBroadcastSwitch() const { return number("broadcast"); }
  void setPromotionBroadcastSwitch(const Value& value) { m_info.set("broadcast", value); }
  int getSSXLVideoPropsSwitch() const { return number("propsSwitch"); }
  int getSSXLVideoTeamSwitch() const { return number("teamSwitch"); }
  int getFourVideoNormalBitRate() const { return number("normalBitRate", 400); }
  int getFourVideoBigBitRate() const { return number("bigBitRate", 800); }
  bool getLjznAnimationState() const { return isOn("adore_stage_switch"); }
  int getRoomBagOpen() const { return number("bag_open", 1); }
  int getRoomBarrage() const { return number("barrage"); }
  void setRoomBarrage(const Value& value) { m_info.setNumber("barrage", value); }
  int getSupportNumSwitch() const { return number("support_switch", -1); }
  int getFlushSwitchStatus() const { return number("flush_switch"); }
  void setFlushSwitchStatus(const Value& value) { m_info.setNumber("flush_switch", value); }

  Value getGuild_accompany_gift() const { return m_info["guild_accompany_gift"]; }
  Value getPrivilegeGiftCharmInfo() const { return m_info["rank_gift"]["charm"]; }
  Value getPrivilegeGiftRichInfo() const { return m_info["rank_gift"]["rich"]; }
  Value getPrivilegeRoomInfo() const { return m_info["room"]; }
  Value getQuitWinMode() const { return m_info["quit_win_mode"]; }  // types that go on in the small window
  Value getGiftConfig() const { return m_info["gift_config"]; }

  // ---- The simple screen: 0 hides the effects of gifts and entries, 1 shows them; a toast tells of both
  int getSimpleScreen() const { return number("simpleScreen", -1); }
  void setSimpleScreen(const Value& value);

  // ---- The card that brings visitors; only one that works is kept
  Value getFlowCard() const { return m_info["flow_card"]; }
  bool getFlowCardUsing() const { return getFlowCard()["state"].num() == 1; }
  std::string getFlowCardName() const { return getFlowCard()["name"].text(); }
  void setRoomFlowCard(const Value& card);

 private:
  const GameMode& mode() const;
  int number(std::string_view key, int otherwise = 0) const { return asInt(m_info[key], otherwise); }
  bool isOn(std::string_view key) const { return m_info[key].num() == 1; }

  RoomContext& m_room;
  RoomInfo& m_info;
};

}  // namespace kx::room
