#pragma once
#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "game_room/modes/SeatBoard.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillBaseHostButton.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillBaseSeat.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillStageInfoView.h"

namespace kx::room {

class KXWolfRoomCpnHostSeat;

// What the button that prolongs a speech says; empty: it is not offered.
std::string delayCardText(const Value& card, int phaseTime, int countDown);

// The board: players at both edges; between them the host, the stage, the chat and the buttons.
class KXWolfRoomModeKillBaseMainUI : public SeatBoard<KXWolfRoomModeKillBaseSeat, KXWolfRoomModeKillPlayer> {
 public:
  struct Actions {
    KXWolfRoomModeKillBaseSeat::Actions seats;
    std::function<void(int value)> stepChosen;  // a StepChoice
    std::function<void()> delayCardTapped;
  };
  KXWolfRoomModeKillBaseMainUI(RoomContext& room, const KXWolfRoomModeKillDataPool& game, Actions actions);

  HostView& view() const { return *m_view; }
  KXWolfRoomModeKillStageInfoView& stage() { return *m_stage; }
  KXWolfRoomModeKillBaseHostButton& stepButton() { return *m_stepButton; }
  KXWolfRoomModeKillBaseSeat* seat(int number) const;  // nothing: there is none

  void setupHostView(HostView& view, KXWolfRoomCpnHostSeat* host);
  void setupChatView(HostView& view);
  void refreshDelayCardInfo();
  void updateDayNightShow(KillLook look);

 private:
  void buildColumn(double height, double scale);
  void buildDelayCard();
  void buildRulesButton();
  void buildSeats(double height, double scale);
  void drawHost();

  RoomContext& m_room;
  const KXWolfRoomModeKillDataPool& m_game;
  const Actions m_actions;
  Owned<HostView> m_view;
  Ref<HostView> m_hostArea, m_chatArea, m_operationArea, m_delayCard;
  Ref<HostLabel> m_delayText;
  std::unique_ptr<KXWolfRoomModeKillStageInfoView> m_stage;
  std::unique_ptr<KXWolfRoomModeKillBaseHostButton> m_stepButton;
  KXWolfRoomCpnHostSeat* m_host = nullptr;
  KillLook m_look = KillLook::Before;
};

}  // namespace kx::room
