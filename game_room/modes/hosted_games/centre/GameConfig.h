#pragma once
#include <functional>
#include <string>
#include <utility>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

// How a mode and the centre for hosted games speak with each other. The numbers are also those of the app's own centre
// and of the games' service.
namespace kx::room::game_centre {

enum GameEnv : int { ENV_ONLINE = 1, ENV_INNER = 2 };
enum GameType : int { TYPE_QP = 1, TYPE_SUD = 2 };  // a web page; a game of the outside maker
enum GameBiz : int { PARTY = 1, MARRY = 2, WOLF = 3, PIAZZA = 4 };
enum QP_LOAD_ERROR : int { WEB_VIEW_ERROR = 2000, GET_CONFIG_ERROR = 2004, GAME_ERROR = 3000 };
enum class PlayerChangeFailureScene : int { JOIN_GAME = 1, EXIT_GAME, READY, READY_CANCEL, START_GAME };

inline constexpr double RetryTime = 5;  // after a game that did not load

struct GameConfig {
  Ref<HostView> gameContainer;  // the game fills it, but for the padding
  int biz = WOLF;
  std::string bizTypeStr = "WOLF";  // the same for the service
  int env = ENV_ONLINE;
  RoomId roomId;
  Insets containerPadding;
  double paddingTopRatio = 0;  // what stays free above a web page, as a part of the screen's height
  bool isUsePaddingTopRatio = false;
  bool lobbyPlayerKickoutIconHide = false;
};

// What the mode wants to hear; the rest stays empty. Fixed once the centre is made.
struct IBizCallback {
  using Text = const std::string&;
  std::function<void(Text kanuid)> onClickPlayerIcon;
  std::function<void(Text kanuid)> onPlayerCaptainChanged;  // "": there is none
  std::function<void(std::function<void(bool allowed)> answer)> onCheckPermission;
  std::function<void(int code, Text reason)> onGameLoadFailed;
  std::function<void(int state)> onPlayerStateChanged;  // the bits of PlayerState
  // True: the mode has shown it. Else the centre says what the server has said.
  std::function<bool(PlayerChangeFailureScene scene, int code, Text message)> onPlayerStateChangeFailure;

  // ---- Sounds of the game
  std::function<void(const Value& effect)> playEffect;  // "effectId", "path", "gain" and what else the game says
  std::function<void(Text url, bool publish, bool cycle)> startSurroundMusic;
  std::function<void()> stopEffect, stopSurroundMusic;

  // ---- Buttons of the game. What they ask for is under way by then.
  std::function<void(const Value& button)> onClickExtraBtn;  // its "type" says which
  std::function<void()> onClickJoinBtn, onClickCancelJoinBtn, onClickReadyBtn, onClickCancelReadyBtn, onClickStartBtn;
  std::function<void()> onGameStarted, onGameSettle, onClickSettleCloseBtn, onClickSettleAgainBtn;
};

// For callbacks that may be empty.
template <class... Args, class... Given>
void tell(const std::function<void(Args...)>& callback, Given&&... arguments) {
  if (callback) callback(std::forward<Given>(arguments)...);
}

}  // namespace kx::room::game_centre
