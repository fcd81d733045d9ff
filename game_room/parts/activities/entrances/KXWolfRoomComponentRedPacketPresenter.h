#pragma once
#include <functional>
#include <set>
#include <string>

#include "foundation/widgets/Countdown.h"
#include "foundation/widgets/KXWolfRoomTouchMoveFloatButton.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// A red packet of the room, in a bubble that can be moved about: first with the time until it opens, then to be
// grabbed.
class KXWolfRoomComponentRedPacketPresenter {
 public:
  explicit KXWolfRoomComponentRedPacketPresenter(RoomContext& room);

  // What the room says of its packet, once. Pushes may overtake it: what they have shown or ended stays so.
  void showRedPacketGravityButton(const Value& bag, bool right);
  void changePosition(bool right);
  void setCheckCubeEntranceStatusCallFunc(std::function<bool()> cubeShows) { m_cubeShows = std::move(cubeShows); }

 private:
  void showBubble(const Value& bag, bool right);
  void updateRedPacket(const Value& push);
  void updateInfo(const Value& bag);
  void updateViewHierarchy();
  void makeWay(bool cubeShows);
  Rect placeOf(bool right, double inwards) const;

  RoomContext& m_room;
  std::function<bool()> m_cubeShows;
  std::string m_rid, m_goto;
  std::set<std::string> m_over;
  int m_status = 0;
  bool m_isRight = true;
  Owned<KXWolfRoomTouchMoveFloatButton> m_bubble;
  Ref<HostImageView> m_picture;
  Ref<HostLabel> m_text;
  Countdown m_countdown;
  Lifetime m_life;
};

}  // namespace kx::room
