#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "game_room/core/RunningMode.h"
#include "game_room/modes/KXWolfRoomModeBaseDataPool.h"
#include "game_room/modes/ModeServices.h"
#include "game_room/modes/SeatStage.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class KXModeCommonBaseHead;
class KXWolfRoomComponentChatViewPresenter;
class KXWolfRoomCpnHostSeat;

// A game that a room plays: the base of every mode. The page makes one at a time, calls `init`, wires and places it,
// and `destroy`s it before the next; after that no call comes. What can be told from the seats is answered here.
class KXWolfRoomModeBasePresenter : public RunningMode {
 public:
  explicit KXWolfRoomModeBasePresenter(const ModeServices& given) : services(given) {}

  virtual void init() {}
  virtual void destroy();  // an override calls it first
  RoomContext& room() const { return services.room; }

  // ---- Its place on the page
  virtual HostView& getContentView() { return *m_area; }
  virtual void setupHostView(HostView& view, KXWolfRoomCpnHostSeat* host) {}
  virtual void setupChatView(HostView& view) {}
  virtual void setupChatPresenter(KXWolfRoomComponentChatViewPresenter* chat) {}
  virtual void setChatViewMarginTop(double top) {}

  // ---- From its seats
  SeatStatus getInSeatStatus(const UserId& kanuid) const override;
  std::vector<SeatedUser> getGameInMicUserData() const override;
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
  // ---- What it is made of. Each function gives back what it has made, so that the mode knows it by its own type:
  //   SeatPool<Guest>& m_seats = addSeats<SeatPool<Guest>>(6);
  template <class Pool, class... Args>
  Pool& addSeats(Args&&... args) {
    auto pool = std::make_unique<Pool>(std::forward<Args>(args)...);
    Pool& seats = *pool;
    m_pool = std::move(pool);
    return seats;
  }
  template <class Stage, class... Args>
  Stage& addStage(Args&&... args) {  // in the place of the last one
    auto board = std::make_unique<Stage>(std::forward<Args>(args)...);
    Stage& stage = *board;
    m_board = std::move(board);
    return stage;
  }
  HostView& addSurface(Size drawn, double scale);  // to draw on, in points of its design
  HostView& addSurface(Size drawn);                // as large as the screen lets it

  std::vector<KXModeCommonBaseHead*> heads() const;  // on the present stage

  const ModeServices& services;
  std::unique_ptr<KXWolfRoomModeBaseDataPool> m_pool = std::make_unique<KXWolfRoomModeBaseDataPool>();
  Owned<HostView> m_area;
  std::unique_ptr<SeatStage> m_board;  // nothing where there is none yet
  Lifetime life;                       // stays last: timers, replies and listeners of the mode end with it

 private:
  void onHeads(const UserId& kanuid, SeatStage::Effect effect, const std::function<void(KXModeCommonBaseHead&)>& play);
  std::function<void()> badgeGone(const UserId& kanuid);
};

}  // namespace kx::room
