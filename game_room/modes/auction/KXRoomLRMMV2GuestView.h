#pragma once
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "game_room/modes/auction/KXRoomLRMMV2GuestSeat.h"
#include "game_room/parts/seats/KXWolfComponenFunctionMenuView.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"

namespace kx::room {

// Three chairs beside the auction. Whoever is not the host takes a free one with a tap, and may push others off.
class KXRoomLRMMV2GuestView {
 public:
  KXRoomLRMMV2GuestView(KXRoomLRMMV2GamePresenter& game, HostView& board);

  void updateUI();
  void newPeopleSitOn(int seatID);
  void somebodyLeft();  // the open menus offer what is not there any more
  void showMSG(const UserId& kanuid, const std::string& text);
  void refreshAction(const Value& push);
  const auto& seats() const { return m_seats; }

  // ---- For its seats
  void takeSeat(int seatID);
  void openMenu(const KXRoomLRMMV2PlayerInfo& guest, int seatID, const HostView& arrow);

 private:
  std::vector<menuItem> generateMenuItem(const KXRoomLRMMV2PlayerInfo& guest) const;
  void choose(menuItem item, const UserId& kanuid, int seatID);
  void askForSeat(int seatID, std::function<void(bool ok)> answered);

  KXRoomLRMMV2GamePresenter& m_game;
  Ref<HostView> m_view;
  std::array<std::unique_ptr<KXRoomLRMMV2GuestSeat>, KXRoomLRMMV2Define::HonorGuests> m_seats;
  Owned<HostView> m_functionMenu, m_actionView;
  int m_requestedSeat = 0;  // by the own user; 0: none
  Lifetime m_life;
};

}  // namespace kx::room
