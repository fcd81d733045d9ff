#pragma once
#include <cstdint>
#include <string_view>

#include "game_room/core/RoomActions.h"
#include "game_room/core/state/smallWindow.h"

// How a room is left, by the reason.
namespace kx::room {

enum class ClosingStep : std::uint8_t {
  Close,
  RemovePage,   // other pages go on as if the user were in the room
  RemoveLater,  // when a newer room lies over it
};

struct QuitRow {
  std::string_view title = "退出房间默认值";  // in traces
  bool backGoto = false;                      // leads where the visitor came from, if the page knows
  ClosingStep step = ClosingStep::Close;
};
const QuitRow& quitRow(int quitType);

struct ExitFacts {
  int quitType = 0;
  int leaveReason = 0;
  bool hasBackGoto = false;
  SmallWindow window = SmallWindow::None;
};

struct ExitPlan {
  bool takesBackGoto = false;                // then nothing else is done here: the jump leaves the room
  SmallWindow goesOnIn = SmallWindow::None;  // None: the room is left in full
  int leaveReason = 0;
  ClosingStep step = ClosingStep::Close;
  bool operator==(const ExitPlan&) const = default;
};
ExitPlan planExit(const ExitFacts& facts);

}  // namespace kx::room
