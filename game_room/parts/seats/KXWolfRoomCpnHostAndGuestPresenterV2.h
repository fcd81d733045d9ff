#pragma once
#include "game_room/parts/seats/HostSeats.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {

// The bar above the game: host, guest and, between them, the stages of the mode and the host's menu for the whole room.
class KXWolfRoomCpnHostAndGuestPresenterV2 final : public HostSeats {
 public:
  KXWolfRoomCpnHostAndGuestPresenterV2(RoomContext& room, const SeatBarActions& actions);
  void initGameStep() override;

 private:
  void refresh() override;
  void buildControl();
  void changeGameStep(int step);
  void showMoreItems(const HostView& button);

  Ref<HostView> m_host, m_guest;  // their places
  Ref<HostView> m_control, m_smallControl;
  Ref<HostLinearLayout> m_description, m_steps;
  Ref<HostLabel> m_modeName;
  Owned<HostView> m_menu;
  Binder m_binder;
  Lifetime m_life;
};

}  // namespace kx::room
