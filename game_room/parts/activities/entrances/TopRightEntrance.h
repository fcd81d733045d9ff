#pragma once
#include <functional>
#include <string>

#include "foundation/widgets/KXWolfRoomTouchMoveFloatButton.h"
#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Below the top bar at the right, until the user moves it. A tap opens what its data name. Werewolf games and the
// undercover game need its room.
class TopRightEntrance {
 public:
  void changeHideState();
  bool isThere() const { return bool(m_frame); }

 protected:
  TopRightEntrance(RoomContext& room, Size size) : m_room(room), m_size(size) {}
  virtual ~TopRightEntrance() = default;
  HostView& open(double lower);
  virtual bool hasNews() const { return !m_data.empty(); }

  RoomContext& m_room;
  const Size m_size;
  Value m_data;
  Owned<KXWolfRoomTouchMoveFloatButton> m_frame;
};

// An activity that ends when its time has run out.
class KXWolfComponentFloatActiveView final : public TopRightEntrance {
 public:
  explicit KXWolfComponentFloatActiveView(RoomContext& room);
  void updateFloatActiveData(const Value& data);

 private:
  void countDown();

  Ref<HostImageView> m_icon;
  Ref<HostLabel> m_left;
  double m_end = 0;  // as the clock on the wall says, which also runs in the background
  HostTimer m_timer;
};

// A running vote, with whom it is about.
class KXWolfComponentVoteBoxView final : public TopRightEntrance {
 public:
  // Another entrance may stand above it.
  KXWolfComponentVoteBoxView(RoomContext& room, std::function<bool()> hasOther);
  void updateFloatActiveData(const Value& data);

 private:
  bool hasNews() const override { return !m_data.empty() && m_data["type"].num() == 0; }
  void build();

  const std::function<bool()> m_hasOther;
  Ref<HostImageView> m_ground, m_avatar, m_strip;
  Ref<HostLabel> m_text;
};

}  // namespace kx::room
