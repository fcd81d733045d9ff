#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "foundation/reactive/Cell.h"
#include "game_room/modes/hosted_games/HostedGamePresenter.h"
#include "platform/values/Ids.h"

namespace kx {
struct ApiReply;
class HostAlert;
class PopoverContainerView;
}  // namespace kx

namespace kx::room {

class GameRoad;

// The room plays one of an outside maker's games, which those who run the room choose from a list. The room says
// whether this phone loads it by itself or through the centre for hosted games.
class KXWolfRoomModeSudGamePresenter final : public HostedGamePresenter {
 public:
  explicit KXWolfRoomModeSudGamePresenter(const ModeServices& given);
  ~KXWolfRoomModeSudGamePresenter() override;

  void init() override;
  void destroy() override;
  void receivePushEventIMData(int eventId, const Value& push) override;
  void chatCellClickJoinGame() override;
  std::string_view statusOf(const GamePlayer& player) const override;

  // ---- For its road
  HostView& gameView() const { return *m_game; }  // from the top of the column to its foot
  Insets gameArea() const;                        // what stays free in it
  bool hasFreeSeat() const;
  void showGame(const std::string& game, const std::string& background);
  void showNoGame();                            // yet: somebody has to choose one
  void showFailure(const ApiReply& reply);      // of the question which game it is
  void setCaptain(const UserId& kanuid);        // empty: nobody
  void refuseJoin(const std::string& seconds);  // he has left a game, and waits
  enum class Seen : std::uint8_t { Clicked, Shown };
  void record(Seen how, std::string_view id, std::string_view action, Value more = Value::map()) const;
  void recordButton(std::string_view id, std::string_view action, std::string_view button) const;

 private:
  void redraw() override;
  void showBackground(const std::string& address) const;  // of the whole room; empty: its own again
  void showEmptyView(std::string_view picture, double side, std::string_view words);
  void showGameList();
  void gameChosen(const Value& game);
  bool runsRoom() const;

  std::unique_ptr<GameRoad> m_road;
  const bool m_byCentre;
  std::string m_captain;
  Owned<HostView> m_game, m_empty;
  Ref<PopoverContainerView> m_list;
  std::unique_ptr<HostAlert> m_question;
  Binder m_dock;
  Lifetime m_offer;  // the list that waits to open by itself
};

}  // namespace kx::room
