#pragma once
#include <memory>

#include "game_room/parts/slots.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;

// "Come up and play": the host's invitation, which lasts ten seconds. A newer one takes its place without an answer.
class KXWolfRoomInviteMicPopupPresenter {
 public:
  explicit KXWolfRoomInviteMicPopupPresenter(RoomContext& room) : m_room(room) {}
  void showPopupInviteMic(const Value& invitation);

 private:
  void build(const Value& invitation);
  void addFansLine(HostView& card);
  void showFansLine();
  void fansTapped();
  void countDown(int seconds);
  void accept();
  void refuse();
  void close();

  struct Fans {
    bool known = false, on = false;
    int limit = 3, used = 0;
    bool usedUp() const { return used >= limit; }
  };

  RoomContext& m_room;
  Value m_invitation;
  Fans m_fans;
  Owned<HostView> m_view;
  Ref<HostImageView> m_box;
  Ref<HostLabel> m_wait;
  Lifetime m_life;
};

// Offers, once on each phone, to tell the user's fans when he takes a seat.
class KXWolfRoomUpperSeatRemindDialog final : public UpperSeatReminder {
 public:
  explicit KXWolfRoomUpperSeatRemindDialog(RoomContext& room) : m_room(room) {}
  void show(HostView& parent) override;

 private:
  void switchOn();

  RoomContext& m_room;
  Owned<HostView> m_view;
  Lifetime m_life;
};

}  // namespace kx::room
