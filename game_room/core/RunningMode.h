#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "game_room/core/RoomActions.h"
#include "game_room/core/state/KXWolfRoomUserModel.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

namespace kx::room {

struct SeatStatus {
  int inSeat = 0, mic = 0, video = 0;
  bool isAway = false;  // left during a round, and keeps the seat
};
struct SeatPoint {
  int level = 0;  // 0: not in this mode; the seat bar is asked
  Point point;
  double width = 0;
};
struct GiftTarget {
  UserId kanuid;
  Point point;
  int type = 1;
};

// The running game as the rest of the room sees it. A game overrides what it has an answer for; the rest keeps its
// default.
class RunningMode {
 public:
  virtual ~RunningMode() = default;

  // ---- What it is: asked at set-up
  virtual int getGameMediaType() const { return 1; }  // 0: audio only
  virtual int getPositionType() const { return 1; }
  virtual int getHostViewType() const { return 0; }  // 1: no seat bar
  virtual int getChatViewType() const { return 0; }  // 1: a narrow chat inside the mode
  virtual double getHostHeight() const { return 75; }
  virtual Color getHostAndGameViewColor() const { return black(0.15); }
  virtual std::vector<std::string> getGameStepList() const { return {}; }
  virtual bool canGiftSelf() const { return true; }
  virtual bool getApplyQueueEnable() const { return true; }
  virtual bool defaultAutoMicStyle() const { return true; }  // false: the mode opens microphones itself
  virtual bool getShowGameIntroduce() const { return false; }
  virtual bool hideSendBarrageButton() const { return false; }

  // ---- How it stands: asked at any time; changes nothing
  virtual bool getIsKilling() const { return false; }
  virtual bool isTalking() const { return false; }  // the own user holds down the game's button to speak
  virtual bool shieldGamingChatMsg() const { return false; }
  virtual std::pair<int, int> getSendTextPermission() const { return {0, 3}; }
  virtual std::pair<bool, std::string> getShowKeyBroadPermission() const { return {true, ""}; }
  virtual Value dealChatSpecailConfig(const UserId& kanuid) const { return {}; }  // absent: the line stays as it is
  virtual std::string getWillChangeGameAlertData() const { return ""; }           // empty: the plain question
  virtual SeatStatus getInSeatStatus(const UserId& kanuid) const { return {}; }
  virtual std::vector<SeatedUser> getGameInMicUserData() const { return {}; }  // who sits, in seat order
  virtual SeatPoint getGameUserPosition(const UserId& kanuid, int flag) { return {}; }
  virtual std::vector<GiftTarget> getAllPositionGiftInfo() { return {}; }

  // ---- Asked when somebody wants a seat. A game that says yes may tell the user so in a toast.
  virtual bool checkSeatIsFull(int seatType) { return true; }
  virtual bool checkInGameGuest(const UserId& kanuid) { return getInSeatStatus(kanuid).inSeat == 1; }

  // ---- Data. After a call the pool is right: others ask it at once.
  virtual void setupGameUserData(const RoomSync& sync) {}
  virtual void setupSpecailGiftData(const Value& gifts) {}
  virtual void refreshHostInfoData(const Value& record) {}  // absent: the seat is free
  virtual void refreshGuestInfoData(const Value& record) {}
  virtual void receivePushEventIMData(int eventId, const Value& push) {}

  // ---- One user has changed; the store is new already
  virtual void refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId, const Value& record) {}
  virtual void changeSeatInfo(const UserId& kanuid, int from, int to) {}
  virtual void refreshUserMicStatus(const UserId& kanuid, int status, bool enteredAgain) {}
  virtual void refreshUserVideoStatus(const UserId& kanuid, int status, bool byHost) {}
  virtual void refreshUserMediaStatus(const UserId& self) {}
  virtual void refreshSpecialSeatStatus(const Value& push) {}
  virtual void refreshSeatStickGiftData(const Value& push) {}
  virtual void refreshSeatApplyStatus(int status, int flagRole) {}  // of the own application: 1 waits, 2 has ended
  virtual void refreshManagerPermissionStatus(const UserId& kanuid, bool isManager) {}
  virtual void syncMaskedUserInfo(const UserId& kanuid, int maskState, const std::string& name,
                                  const std::string& avatar) {}
  virtual void syncUserHeadFrame(const UserId& kanuid, const Value& frame) {}
  virtual void levelRoom(const UserId& kanuid) {}

  // ---- The voice channel
  virtual void levelChanelBefore() { media = {}; }  // it is about to be left
  virtual void gameToJoinChannelSuccess() {}
  virtual void displayVoiceEffect(const std::map<std::int64_t, double>& volumes) {}
  virtual void audioDidMute(bool mute, std::int64_t uid) { media.audioMute[uid] = mute; }
  virtual void onVideoMute(bool mute, std::int64_t uid) { media.videoMute[uid] = mute; }
  virtual void onVideoChannelAdded(std::int64_t uid) { media.videoMute[uid] = false; }
  virtual void onLeaveChannel(std::int64_t uid) {
    media.videoMute.erase(uid);
    media.audioMute.erase(uid);
  }

  // ---- Effects, played on the heads that show the user. An unknown user does nothing.
  virtual void receiveNormalMsg(const UserId& kanuid, const Value& text, int type) {}
  virtual void playSeatCoinEffect(const UserId& kanuid, int effectType) {}
  virtual void playSeatRelationshipTips(const UserId& kanuid, const std::string& tip) {}
  virtual void playFollowRoomAlertTips(const UserId& kanuid, const std::string& tips, bool hideArrow) {}
  virtual void showFollowRoomCompanyGiftAnimation(const Value& gift) {}
  virtual void showSeatAllMicGiftView(const UserId& kanuid, const MicGift& gift) {}
  virtual void updateMicGiftNumber(const UserId& kanuid, const MicGift& gift) {}
  virtual void dealGiftEffectMessage(const UserId& sender, const UserId& receiver) {}

  // ---- For few modes
  virtual void gameIntroduceClick() {}
  virtual void chatCellClickJoinGame() {}
  virtual void refreshExtraInfo(const Value& info) {}
  virtual void showLoveRoomList() {}
  virtual void refreshAction(const Value& push) {}
  virtual void syncBigShowModeStatus(int seatId, bool isJoin) {}
  virtual void syncPluginGameCode(int code) {}

  // The users whom the engine reported as muted, by their ids in the channel.
  struct Media {
    std::map<std::int64_t, bool> videoMute, audioMute;
    bool isOpenShowPrev = false;
  } media;
};

}  // namespace kx::room
