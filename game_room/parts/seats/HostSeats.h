#pragma once
#include <memory>
#include <string>
#include <vector>

#include "foundation/reactive/Cell.h"
#include "game_room/parts/seats/KXWolfRoomCpnHostSeat.h"
#include "game_room/parts/slots.h"
#include "platform/values/Ids.h"

namespace kx::room {

// The seats beside the game. Who sits there is what the room's record says; each change draws them anew.
class HostSeats : public SeatBar {
 public:
  HostSeats(RoomContext& room, const SeatBarActions& actions);

  Ref<HostView> hostAndGuestView() override { return Ref<HostView>(*m_view); }
  void clearPopup() override;
  void updateSeatEffectViewAppearStatus(bool visible) override;
  void displayVoiceEffect(const std::map<std::int64_t, double>& volumes) override;
  void showFollowRoomCompanyGiftAnimation(const Value& gift) override;
  void showSeatAllMicGiftView(const Value& item) override;
  void updateMicGiftNumber(const Value& item) override;

 protected:
  KXWolfRoomCpnHostSeat& addSeat(HostView& place, HostSeatKind kind);
  virtual void refresh();
  RoomContext& room() const { return m_room; }
  HostView& view() const { return *m_view; }

 private:
  struct Seat {
    HostSeatKind kind;
    KXWolfRoomUserModel user;
    std::unique_ptr<KXWolfRoomCpnHostSeat> view;
  };
  Value recordOf(const Seat& seat) const;
  KXWolfRoomCpnHostSeat* find(const UserId& kanuid) const;

  void listen();
  void listenToEffects();
  void answer();
  void userLeft(const UserId& kanuid);

  RoomContext& m_room;
  const SeatBarActions m_actions;
  Owned<HostView> m_view;
  std::vector<std::unique_ptr<Seat>> m_seats;
  Binder m_binder;
  Lifetime m_life;
};

}  // namespace kx::room
