#pragma once
#include <memory>
#include <string_view>

#include "foundation/reactive/Cell.h"
#include "game_room/modes/hosted_games/HostedGamePresenter.h"
#include "game_room/modes/hosted_games/billiards/GameDialogController.h"
#include "game_room/modes/hosted_games/billiards/GameMenuController.h"
#include "game_room/modes/hosted_games/billiards/GameSounds.h"
#include "game_room/modes/hosted_games/centre/GameConfig.h"

namespace kx::room {

class GameLoader;

// Billiards: two of those who sit play against each other, the others watch. The game is a web page; the room shows who
// has won, the levels, ranks and records, and plays the game's sounds.
class KXWolfRoomModeGamePresenter final : public HostedGamePresenter {
 public:
  explicit KXWolfRoomModeGamePresenter(const ModeServices& given);
  ~KXWolfRoomModeGamePresenter() override;

  void init() override;
  void destroy() override;
  bool getShowGameIntroduce() const override { return true; }
  void gameIntroduceClick() override { m_menu.openRulePage(); }
  void receivePushEventIMData(int eventId, const Value& push) override;
  void chatCellClickJoinGame() override;
  void gameToJoinChannelSuccess() override;
  std::string_view statusOf(const GamePlayer& player) const override;

 private:
  bool mayLeaveSeat(const GamePlayer* player) const override;
  double areaHeight() const override;
  void loadGame();
  void addMoreButton();
  game_centre::IBizCallback callbacks();  // they end with the mode

  GameSounds m_sounds;
  GameMenuController m_menu;
  GameDialogController m_dialogs;
  Owned<HostView> m_game;
  std::unique_ptr<GameLoader> m_loader;
  Binder m_binder;
};

}  // namespace kx::room
