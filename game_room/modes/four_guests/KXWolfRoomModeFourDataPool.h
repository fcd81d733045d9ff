#pragma once
#include <string>
#include <vector>

#include "game_room/modes/SeatPool.h"

namespace kx::room {

struct KXWolfRoomModeFourMediaGuestModel : KXWolfRoomUserModel {
  std::string fortune_icon;
  std::vector<std::string> contributeAvatar;  // of those who gave him most
  bool crownGame = false;                     // he holds the crown
  std::string crownUrl, cusHeaddress;         // its picture, and an animation in place of his frame

  void update(const Value& record) override;
};

// The six seats of a four-guest room: its guests 1 to 4, and the host and the honoured guest, who sit among them.
struct KXWolfRoomModeFourDataPool : SeatPool<KXWolfRoomModeFourMediaGuestModel> {
  static constexpr int const_max_gameGuest = 4, const_host_position = 10, const_guest_position = 11;
  static bool isGameGuest(int position) { return position >= 1 && position <= const_max_gameGuest; }

  int bigShowPosition = 0;  // the seat that is shown large; 0: none
  int pluginGameCode = 0;   // of the game that runs beside the talk; 0: none

  KXWolfRoomModeFourDataPool();
  int indexOf(int position) const override;
  void upSeatUpdate(const Value& record) override;  // of a game guest
  // `list` names game guests. Those whom it does not name stay, if they are kept.
  void updateGameGuestInfoList(const Value& list, const Value& host, const Value& guest, bool keepsOthers);
  void setupBeside(int position, const Value& info);  // the host or the honoured guest; no info: he has left

  // The server counts the host's seat as 1, the honoured guest's as 2 and those of the game from 3 on.
  void setBigShowPosition(int seatId);
  static int seatIdOf(int position);
};

}  // namespace kx::room
