#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game_room/core/RoomActions.h"
#include "game_room/modes/KXWolfRoomModeBaseDataPool.h"
#include "game_room/modes/ModeServices.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class KXModeCommonBaseHead;
struct ChatView;
class KXWolfRoomCpnHostSeat;

struct SeatStatus {
  int inSeat = 0, mic = 0, video = 0;
};
struct SeatPoint {
  int level = 0;  // 0: not in this mode; the seat bar is asked
  Point point;
  double width = 0;
};
struct GiftTarget {
  std::string kanuid;
  Point point;
  int type = 1;
};

// The seats as one stage of a mode draws them.
class SeatStage {
 public:
  enum Effect : unsigned { Text = 1, Coin = 2, Relation = 4, Follow = 8, Badge = 16, Company = 32, All = 63 };
  unsigned effects = All;  // which kinds it plays
  virtual ~SeatStage() = default;
  virtual std::vector<KXModeCommonBaseHead*> heads() = 0;
  virtual void updateUI() = 0;  // redraws from the pool
};

// A game that a room plays: the base of every mode. The page makes one at a time, calls `init`, wires and places it, and
// `destroy`s it before the next; after that no call comes. Whatever a mode has nothing to say about keeps its default.
class KXWolfRoomModeBasePresenter {
 public:
  explicit KXWolfRoomModeBasePresenter(const ModeServices& given) : services(given) {}
  virtual ~KXWolfRoomModeBasePresenter() = default;

  // ---- Its life
  virtual void init() {}
  virtual void destroy();  // an override calls it first
  virtual void levelChanelBefore() { media = {}; }  // the voice channel is about to be left

  // ---- What it is: asked at set-up
  virtual HostView& getContentView() = 0;
  virtual int getGameMediaType() const { return 1; }  // 0: audio only
  virtual int getPositionType() const { return 1; }
  virtual int getHostViewType() const { return 0; }   // 1: no seat bar
  virtual int getChatViewType() const { return 0; }   // 1: a narrow chat inside the mode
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
  virtual bool shieldGamingChatMsg() const { return false; }
  virtual std::pair<int, int> getSendTextPermission() const { return {0, 3}; }
  virtual std::pair<bool, std::string> getShowKeyBroadPermission() const { return {true, ""}; }
  virtual Value dealChatSpecailConfig(const std::string& kanuid) const { return {}; }  // absent: the line stays as it is
  virtual std::string getWillChangeGameAlertData() const { return ""; }  // empty: the plain question
  virtual SeatStatus getInSeatStatus(const std::string& kanuid) const;
  virtual std::vector<Value> getGameInMicUserData() const;  // records of those who sit, in seat order
  virtual bool checkSeatIsFull(int seatType);
  virtual bool checkInGameGuest(const std::string& kanuid);
  virtual SeatPoint getGameUserPosition(const std::string& kanuid, int flag) { return {}; }
  virtual std::vector<GiftTarget> getAllPositionGiftInfo() { return {}; }

  // ---- Its place on the page
  virtual void setupHostView(HostView& view, KXWolfRoomCpnHostSeat* host) {}
  virtual void setupChatView(HostView& view) {}
  virtual void setupChatPresenter(ChatView* chat) {}
  virtual void setChatViewMarginTop(double top) {}

  // ---- Data. After a call the pool is right: others ask it at once.
  virtual void setupGameUserData(const RoomSync& sync) {}
  virtual void setupSpecailGiftData(const Value& gifts);
  virtual void refreshHostInfoData(const Value& record);  // absent: the seat is free
  virtual void refreshGuestInfoData(const Value& record);
  virtual void receivePushEventIMData(int eventId, const Value& push) {}

  // ---- One user has changed; the store is new already
  virtual void refreshUserSeatStatus(const std::string& kanuid, bool isOn, int flag, int seatId, const Value& record) {}
  virtual void changeSeatInfo(const std::string& kanuid, int from, int to) {}
  virtual void refreshUserMicStatus(const std::string& kanuid, int status, bool enteredAgain) {}
  virtual void refreshUserVideoStatus(const std::string& kanuid, int status, bool byHost) {}
  virtual void refreshUserMediaStatus(const std::string& self) {}
  virtual void refreshSpecialSeatStatus(const Value& push) {}
  virtual void refreshSeatStickGiftData(const Value& push) {}
  virtual void refreshSeatApplyStatus(int status, int flagRole) {}  // of the own application: 1 waits, 2 has ended
  virtual void refreshManagerPermissionStatus(const std::string& kanuid, bool isManager) {}
  virtual void syncMaskedUserInfo(const std::string& kanuid, int maskState, const std::string& name, const std::string& avatar) {}
  virtual void syncUserHeadFrame(const std::string& kanuid, const Value& frame) {}
  virtual void levelRoom(const std::string& kanuid) {}

  // ---- The voice channel
  virtual void gameToJoinChannelSuccess() {}
  virtual void gameFinshDealWithMic() {}
  virtual void displayVoiceEffect(const std::map<std::int64_t, double>& volumes) {}
  virtual void audioDidMute(bool mute, std::int64_t uid) { media.audioMute[uid] = mute; }
  virtual void onVideoMute(bool mute, std::int64_t uid) { media.videoMute[uid] = mute; }
  virtual void onVideoChannelAdded(std::int64_t uid) { media.videoMute[uid] = false; }
  virtual void onLeaveChannel(std::int64_t uid);

  // ---- Effects, played on the heads that show the user, if the stage plays that kind. An unknown user does nothing.
  virtual void receiveNormalMsg(const std::string& kanuid, const Value& text, int type);
  virtual void playSeatCoinEffect(const std::string& kanuid, int effectType);
  virtual void playSeatRelationshipTips(const std::string& kanuid, const std::string& tip);
  virtual void playFollowRoomAlertTips(const std::string& kanuid, const std::string& tips, bool hideArrow);
  virtual void showFollowRoomCompanyGiftAnimation(const Value& gift);
  virtual void showSeatAllMicGiftView(const std::string& kanuid, const MicGift& gift);
  virtual void updateMicGiftNumber(const std::string& kanuid, int num);
  virtual void dealGiftEffectMessage(const std::string& sender, const std::string& receiver) {}

  // ---- For few modes
  virtual void gameIntroduceClick() {}
  virtual void chatCellClickJoinGame() {}
  virtual void refreshExtraInfo(const Value& info) {}
  virtual void showLoveRoomList() {}
  virtual void refreshAction(const Value& push) {}
  virtual void syncBigShowModeStatus(int seatId, bool isJoin) {}
  virtual void syncPluginGameCode(int code) {}

  // Who is muted as the engine reported it, by their ids in the channel.
  struct Media {
    std::map<std::int64_t, bool> videoMute, audioMute;
    bool isOpenShowPrev = false;
  } media;

 protected:
  const ModeServices& services;
  std::unique_ptr<KXWolfRoomModeBaseDataPool> gameModelDataPool;  // made in `init`
  std::unique_ptr<SeatStage> gameControlPresenter;                // none before the first sync; may change with the stage
  Lifetime life;  // stays last: timers, replies and listeners of the mode end with it

 private:
  void onHeads(const std::string& kanuid, SeatStage::Effect effect, const std::function<void(KXModeCommonBaseHead&)>& play);
  std::function<void()> badgeGone(const std::string& kanuid);
};

}  // namespace kx::room
