#pragma once
#include <optional>
#include <string>

#include "platform/values/Value.h"

namespace kx::room {

class KXWolfRoomMain;

// What stands around the game and opens something: activities, the microphone queue, invitations to a seat.
class RoomEntrances {
 public:
  explicit RoomEntrances(KXWolfRoomMain& page) : m_page(page) {}

  // ---- Activities, as the second reply after the join brings them
  void initActivityCommons(const Value& activities);
  void cubeactivity(const Value& wheelStatus);
  void dealRedBag(const Value& redBag);
  void roomRightTopFloatActiveEntrance(const Value& data);
  void roomVoteInfoBoxActiveEntrance(const Value& data);
  // A mode has other room at the sides.
  void changeMode(bool right);

  // ---- Seats
  void showInviteList(std::optional<int> flag, int flagRole, bool showsBack);
  // Once on each phone: whether fans shall hear that the user takes a seat.
  void showUpperSeatRemindDialog();
  void initApplyView();

 private:
  bool mayApply(const std::string& kanuid) const;

  KXWolfRoomMain& m_page;
  bool m_asksFansSwitch = false;
};

}  // namespace kx::room
