#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "game_room/core/RunningMode.h"
#include "game_room/modes/KXWolfRoomModeBaseDataPool.h"
#include "game_room/modes/ModeServices.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class KXModeCommonBaseHead;
struct ChatView;
class KXWolfRoomCpnHostSeat;

// The seats as one stage of a mode draws them.
class SeatStage {
 public:
  enum Effect : unsigned { Text = 1, Coin = 2, Relation = 4, Follow = 8, Badge = 16, Company = 32, All = 63 };
  unsigned effects = All;  // which kinds it plays
  virtual ~SeatStage() = default;
  virtual std::vector<KXModeCommonBaseHead*> heads() = 0;
  virtual void updateUI() = 0;  // redraws from the pool
};

// A game that a room plays: the base of every mode. The page makes one at a time, calls `init`, wires and places it,
// and `destroy`s it before the next; after that no call comes. What can be told from the seats is answered here.
class KXWolfRoomModeBasePresenter : public RunningMode {
 public:
  explicit KXWolfRoomModeBasePresenter(const ModeServices& given) : services(given) {}

  virtual void init() {}
  virtual void destroy();  // an override calls it first

  // ---- Its place on the page
  virtual HostView& getContentView() = 0;
  virtual void setupHostView(HostView& view, KXWolfRoomCpnHostSeat* host) {}
  virtual void setupChatView(HostView& view) {}
  virtual void setupChatPresenter(ChatView* chat) {}
  virtual void setChatViewMarginTop(double top) {}

  // ---- From its seats
  SeatStatus getInSeatStatus(const UserId& kanuid) const override;
  std::vector<Value> getGameInMicUserData() const override;
  bool checkSeatIsFull(int seatType) override;
  void setupSpecailGiftData(const Value& gifts) override;

  // ---- Effects, on the heads that show the user, if the stage plays that kind
  void receiveNormalMsg(const UserId& kanuid, const Value& text, int type) override;
  void playSeatCoinEffect(const UserId& kanuid, int effectType) override;
  void playSeatRelationshipTips(const UserId& kanuid, const std::string& tip) override;
  void playFollowRoomAlertTips(const UserId& kanuid, const std::string& tips, bool hideArrow) override;
  void showFollowRoomCompanyGiftAnimation(const Value& gift) override;
  void showSeatAllMicGiftView(const UserId& kanuid, const MicGift& gift) override;
  void updateMicGiftNumber(const UserId& kanuid, const MicGift& gift) override;

 protected:
  const ModeServices& services;
  std::unique_ptr<KXWolfRoomModeBaseDataPool> gameModelDataPool;  // made in `init`
  std::unique_ptr<SeatStage> gameControlPresenter;  // none before the first sync; may change with the stage
  Lifetime life;                                    // stays last: timers, replies and listeners of the mode end with it

 private:
  void onHeads(const UserId& kanuid, SeatStage::Effect effect, const std::function<void(KXModeCommonBaseHead&)>& play);
  std::function<void()> badgeGone(const UserId& kanuid);
};

}  // namespace kx::room
