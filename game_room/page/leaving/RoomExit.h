#pragma once
#include <functional>
#include <memory>

#include "game_room/core/RoomActions.h"
#include "game_room/core/actions/planExit.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class KXWolfIMManager;
class KXWolfRoomCpnExitAlertPresenter;
class KXWolfRoomFollowManager;
class KXWolfRoomQuitRoomPresenter;
class KXWolfRoomSoundManager;
class ModeHost;
class RoomBubbles;
class RoomContext;
class RoomHostEvents;
struct PageState;
struct RoomComponents;

// Every way out of the room: the one operation that closes the page, the questions before it, and what the window says.
class RoomExit {
 public:
  // What it works with.
  struct Uses {
    RoomContext& room;
    PageState& state;
    std::unique_ptr<RoomComponents>& components;
    KXWolfRoomSoundManager& sound;
    KXWolfIMManager& im;
    KXWolfRoomFollowManager& follow;
    ModeHost& modes;
    RoomBubbles& bubbles;
    RoomHostEvents& hostEvents;
  };
  explicit RoomExit(const Uses& uses);
  ~RoomExit();

  // ---- At the start of the page
  void setupWindowCallBack();

  void closeRoom(const Closing& closing);
  // Ends all that the room runs, once. `released` hears when the server has answered the farewell, or needs none; a
  // later call ends at once.
  struct Leaving {
    int favorite = 0;
    int reason = 0;
    SmallWindow goesOnIn = SmallWindow::None;
  };
  void destroy(const Leaving& leaving, std::function<void()> released = {});

  void closeBtnClick();  // the top bar's button and the back key
  bool isAsked() const;  // it has been pressed, and its question is still to come

 private:
  void appeared();
  void disappeared();
  void showSeatEffects(bool visible) const;

  void trace(const Closing& closing) const;
  void takeClosingStep(ClosingStep step);
  void forgetRoom() const;
  void farewellSaid();
  void onDestroy();

  void closeLater(const Closing& closing, double seconds = 0.2);  // lets a question go before the page does
  void showQuitRoomDialog();
  bool isPlaying() const;
  bool losesGameInWindow() const;
  void showCloseAlertView();
  void followMCOrRoomOwnerOnQuitRoom() const;

  const Uses m_uses;
  const std::unique_ptr<KXWolfRoomCpnExitAlertPresenter> m_question;
  std::unique_ptr<KXWolfRoomQuitRoomPresenter> m_followOffer;
  bool m_hasRecommended = false;
  int m_quitType = NewerRoom;    // of a jump: the room's own way back has another one
  std::function<void()> m_next;  // what follows the farewell; whoever presses again does not wait for its answer
  Lifetime m_farewell;
  Lifetime m_life;
};

}  // namespace kx::room
