#pragma once
#include "game_room/core/defs/GameType.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomActions;
class RoomContext;

// Games are for people who have proved who they are.
class CertificateCheck {
 public:
  CertificateCheck(RoomContext& room, RoomActions& page) : m_room(room), m_page(page) {}

  // What the server says before the entry.
  struct CertificateData {
    int hasBindIdCard = 1;
    int verifySwitch = 0;
  };
  CertificateData certificateData;

  // True: the user has been asked to prove it, and the room closes with his answer.
  bool certificateBeforeEnterRoomBlock(GameType mode);

 private:
  void certify();

  RoomContext& m_room;
  RoomActions& m_page;
  Owned<HostView> m_card;  // goes with the game for which it asks
  Lifetime m_life;
};

}  // namespace kx::room
