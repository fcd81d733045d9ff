#pragma once
#include <optional>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;
class RoomFrame;
struct RoomComponents;

// What stands around the game and opens something: activities, the microphone queue, invitations to a seat.
class RoomEntrances {
 public:
  RoomEntrances(RoomContext& room, const std::unique_ptr<RoomComponents>& components, RoomFrame& frame)
      : m_room(room), m_components(components), m_frame(frame) {}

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
  bool mayApply(const UserId& kanuid) const;

  RoomContext& m_room;
  const std::unique_ptr<RoomComponents>& m_components;
  RoomFrame& m_frame;
  bool m_asksFansSwitch = false;
  Lifetime m_life;
};

}  // namespace kx::room
