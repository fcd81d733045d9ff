#pragma once
#include <deque>

#include "foundation/people/Person.h"
#include "foundation/widgets/Countdown.h"
#include "game_room/parts/activities/baby/KXWolfBabyAlertView.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;
struct CoupleAnswer;
struct CoupleInvitation;

// Somebody has sent a gift to become a couple with the own user. Several wait for each other, each as long as its own
// time lasts.
class KXWolfRoomCpnWolfBabyPresenter {
 public:
  explicit KXWolfRoomCpnWolfBabyPresenter(RoomContext& room);

 private:
  struct Invitation {
    Value gift;
    Person user;
    double deadline = 0;  // in Unix seconds
  };
  void invited(const CoupleInvitation& by);
  void answered(const CoupleAnswer& answer);
  void showNext();
  void show(const Invitation& invitation, int seconds);
  void openAlert();
  void accept();
  void askAgain();
  void refuse();
  void closeAlert();
  void clearAllInviteHandle();

  RoomContext& m_room;
  std::deque<Invitation> m_waiting;
  Invitation m_now;
  bool m_isBusy = false;
  Owned<PopoverContainerView> m_sheet;
  Ref<HostLabel> m_refuse;
  Countdown m_countdown;
  Lifetime m_turn;  // of one invitation: whatever ends it first
  Lifetime m_life;
};

}  // namespace kx::room
