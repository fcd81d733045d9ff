#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game_room/core/RoomActions.h"
#include "platform/time/Lifetime.h"

namespace kx {
class HostAlert;
}

namespace kx::room {

class KXWolfSmallRoomMain;

// Every way out of the small room. Most lead back to the show that it belongs to.
class SmallRoomExit {
 public:
  explicit SmallRoomExit(KXWolfSmallRoomMain& page);
  ~SmallRoomExit();

  void endOlderRoom();  // and this one ends when a newer one opens
  void listen();        // to the window, to other pages and to jumps
  void setWayBack(const Value& joinReply);

  void showCloseAlertView();           // the own user wants to go; a player is asked first
  void leave(const Closing& closing);  // back to the show, else the page only closes
  void closeRoom(const Closing& closing);
  void destroy(std::optional<int> leaveReason);

 private:
  void listenToHost();

  KXWolfSmallRoomMain& m_page;
  std::string m_backGoto;
  std::unique_ptr<HostAlert> m_question;
  int m_quitType = NewerRoom;  // of a jump: the way back has another one
  Lifetime m_events;           // ends with the stay
  Lifetime m_life;
};

}  // namespace kx::room
