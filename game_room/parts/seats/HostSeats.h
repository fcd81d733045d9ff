/*
 * Declares the common base for the groups of seats beside a game. A derived class puts its seats
 * into `view()` through `addSeat`; from then on the base keeps them filled, routes effects to them
 * and answers where somebody sits. The hooks that do nothing here are for kinds with a single seat
 * or with a strip of stages.
 */
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "foundation/reactive/Cell.h"
#include "game_room/parts/seats/KXWolfRoomCpnHostSeat.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

// The seats beside the game. Who sits there is what the room's record says; each change draws them anew.
class HostSeats {
 public:
  HostSeats(RoomContext& room, const SeatBarActions& actions);
  // The watchers and listeners hold `this`, so a copy would not be served by them.
  HostSeats(const HostSeats&) = delete;
  HostSeats& operator=(const HostSeats&) = delete;
  virtual ~HostSeats() = default;

  Ref<HostView> hostAndGuestView() { return Ref<HostView>(*m_view); }
  virtual KXWolfRoomCpnHostSeat* getHostViewObj() { return nullptr; }  // of the single seat
  virtual void initGameStep() {}                                       // the strip of the mode's stages
  void clearPopup();
  void updateSeatEffectViewAppearStatus(bool visible);
  void displayVoiceEffect(const std::map<std::int64_t, double>& volumes);
  void showFollowRoomCompanyGiftAnimation(const Value& gift);
  void showSeatAllMicGiftView(const UserId& kanuid, const MicGift& gift);
  void updateMicGiftNumber(const UserId& kanuid, const MicGift& gift);

 protected:
  KXWolfRoomCpnHostSeat& addSeat(HostView& place, HostSeatKind kind);
  // Runs on each watched change. An override that does not call this one leaves the seats with
  // their old users.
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
  // This and `m_life` stand last and so are destroyed first: watching and listening end before the
  // seats and the view go.
  Binder m_binder;
  Lifetime m_life;
};

}  // namespace kx::room
