#pragma once
#include <array>
#include <memory>
#include <string>
#include <string_view>

#include "foundation/widgets/Countdown.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostDialog.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;
struct KXWolfRoomModeSpyDataPool;

// What the undercover game tells its players in between. All of it goes with the mode.
class KXSpyDialogPresenter {
 public:
  KXSpyDialogPresenter(RoomContext& room, const KXWolfRoomModeSpyDataPool& game);
  ~KXSpyDialogPresenter();

  void showSendWordDialog(std::string_view word, std::string_view text);
  void showNewStartDialog(std::string_view round, std::string_view text);  // a vote's result goes
  void showGuessWordResultDialog(std::string_view text);
  void showGuessWordInputDialog(const Value& info);
  void endGuess();  // also when the game is over: the answer to the guess may have been lost
  void showTempRoomOwner();
  void showVoteResultDialog(const Value& info);
  void showResultDialog(const Value& info);

 private:
  // One of each may stand above another.
  enum Kind : std::size_t { Card, Vote, Result, Notice, Guess, Kinds };
  struct Open {
    std::unique_ptr<HostDialog> dialog;
    Lifetime time;
  };
  HostView& open(Kind kind, double seconds, bool closesOutside = false);  // 0 seconds: until it is closed
  void dismiss(Kind kind);
  void showCard(std::string_view picture, std::string_view caption, std::string_view title, std::string_view text);

  void showTimeToGuess(int left);
  void submitGuess();
  void sendGuess(const std::string& word, bool givesUp);

  RoomContext& m_room;
  const KXWolfRoomModeSpyDataPool& m_game;
  std::array<Open, Kinds> m_open;
  Ref<HostEditText> m_guess;
  Ref<HostLabel> m_giveUp;
  Countdown m_timeToGuess;    // nobody gives up in his sleep
  bool m_isGuessing = false;  // an answer is on its way
  bool m_isTooLate = false;   // the time to guess has run out
  Lifetime m_life;
};

}  // namespace kx::room
