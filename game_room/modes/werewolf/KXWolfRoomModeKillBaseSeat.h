#pragma once
#include <functional>
#include <memory>
#include <string_view>

#include "foundation/widgets/Countdown.h"
#include "foundation/widgets/SeatAnimation.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillDataPool.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class KXWolfRoomCircleProgressView;

// How large seats are and where they stand, for a board of this height.
struct SeatPlan {
  Size seat;
  double head = 60, gap = 0;
  Point placeOf(int number, int seats, double boardWidth) const;  // two columns, at the board's edges
};
SeatPlan planSeats(const KillVariant& variant, double boardHeight, double scale);

// What covers the head of somebody who is dead or away; empty: nothing. How he died is shown to those who may know it.
std::string_view coverOf(const KXWolfRoomModeKillPlayer& player, const KXWolfRoomModeKillDataPool& game);

// A player of the werewolf game, with all that the game says of him.
class KXWolfRoomModeKillBaseSeat : public KXModeCommonBaseHead {
 public:
  struct Actions {
    std::function<void(int seat)> headTapped, chosen;
    std::function<void(const KXWolfRoomModeKillPlayer& player, const HostView& arrow)> menuTapped;
    std::function<bool(const KXWolfRoomModeKillPlayer& player)> showsMenu;
  };
  KXWolfRoomModeKillBaseSeat(RoomContext& room, HostView& place, const SeatPlan& plan, int number,
                             const KXWolfRoomModeKillDataPool& game, const Actions& actions);
  ~KXWolfRoomModeKillBaseSeat() override;

  void updateUI(const KXWolfRoomModeKillPlayer& player);  // a seat that is free keeps what it showed of the game
  void updateSeatVoiceEffect(bool speaking) override { m_voice.show(speaking); }

  void updateSeatBG(KillLook look);
  void updateRoleIcon(RoleType role);
  void updateBtnStatus(std::string_view choice, Color color = {});  // may be chosen now; empty: may not
  void updateVoteStatus(bool voted) { m_voted->hidden(!voted); }
  void updateVoteView();

  // The ring around the head. `quarterGone` hears once of what is left when a quarter of the time has passed.
  void startProgress(int left, int whole, std::function<void(int left)> quarterGone);
  void clearProgress();

 private:
  HostView& addCover(std::string_view picture, double part = 0.56);
  void buildRing();
  void buildMarks();
  void buildName(HostView& place);
  void buildPlateMarks(HostView& place);
  void drawPlate();
  void drawGame(const KXWolfRoomModeKillPlayer& player);
  void drawBadge(const KXWolfRoomModeKillPlayer& player);
  void drawCampaign(const KXWolfRoomModeKillPlayer& player);
  void tick(int left, int whole, const std::function<void(int)>& quarterGone);

  const SeatPlan m_plan;
  const int m_number;
  const KXWolfRoomModeKillDataPool& m_game;
  const Actions& m_actions;
  const double m_scale;
  KillLook m_look = KillLook::Before;
  RoleType m_role = RoleType::None;

  SeatAnimation m_voice;
  Ref<HostView> m_plate, m_ring, m_micOff, m_cover, m_voted, m_choice, m_menu, m_votes;
  Ref<HostImageView> m_coverPicture, m_roleIcon, m_immune, m_campaign;
  Ref<KXWolfRoomCircleProgressView> m_time, m_quarter;
  Ref<HostLabel> m_choiceText, m_badge, m_seatNumber, m_name;
  Countdown m_countdown;
  bool m_isQuarterGone = false;
};

}  // namespace kx::room
