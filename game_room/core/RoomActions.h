#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "game_room/core/defs/GameType.h"
#include "platform/values/Value.h"

namespace kx::room {

// The leave reason of a room that goes on in the small window. The server knows it.
constexpr int KX_WOLF_SMALL_WINDOW_LEAVE_REASON = 1100;

// Why the room page closes.
enum QuitType : int {
  EmptyRoomId = 1,
  Confirmed,
  PasswordCancelled,
  ImError,
  ImTimeout,
  KeepAliveError,
  Disbanded,
  MustLeave,
  JoinFailed,
  PasswordCheckFailed,
  MediaTaken,
  NoSocketAddress,
  UnknownMode,
  NoMediaResources,
  RoomFull,
  Minimised,
  RemovedToSmallWindow,
  Removed,
  NewerRoom,
  MediaBusy,
  RetiredMode,  // unused: a room whose game is retired closes with `ImTimeout`
  NotVerified,
};

// How a room is left. The type decides where the way out ends.
struct Closing {
  int quitType = 0;
  int favorite = 0;
  std::optional<int> leaveReason;
  Value errorCode;
};

// Room data for the running mode.
struct RoomSync {
  enum Type : int { Setup = 0, Pushed = 1, SetupAfterPush = 2 };
  Value roomInfo;  // the merged record at a set-up, a push's own fields later
  int messageType = Setup;
  bool seatsOnly = false;
};

// How a mode was changed: by the join or a room sync, by a push of its own, or by a keep-alive answer.
enum class ModeSwitch : int { Found = 0, Pushed = 1, KeptAlive = 2 };

// What the running room page does for the other floors.
class RoomActions {
 public:
  virtual ~RoomActions() = default;

  virtual void closeRoom(const Closing& closing) = 0;
  virtual bool switchGameMode(GameType type, ModeSwitch how) = 0;
  virtual void syncGameData(const RoomSync& sync) = 0;
  virtual void setupRtcData(const Value& roomInfo) = 0;  // joins the voice channel
  virtual void refreshRankBubble() = 0;
  virtual void familyBattleBeginBubble(std::string_view text) = 0;
  virtual void updateShowRoomInfo() = 0;
  virtual void showRoomInfo(const Value& showId, const Value& isGood) = 0;
  virtual void showShareManager(std::string_view scene, std::string_view activityType, std::string_view activityId) = 0;
  virtual std::string willChangeGameAlertData() = 0;     // what to warn of before another mode begins; empty: nothing
  virtual bool isAskedToClose() const { return false; }  // the user wants to leave, and is asked first
};

}  // namespace kx::room
