#pragma once
#include <memory>
#include <optional>
#include <string>

#include "foundation/widgets/KXWolfRoomTouchMoveFloatButton.h"
#include "game_room/parts/activities/web/RoomWebPage.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// The entrance to the magic cube: a small web page that the user can move about. Others make way for it, and hear on
// the phone's channel whether it shows.
class KXWolfComponentCube {
 public:
  explicit KXWolfComponentCube(RoomContext& room) : m_room(room) {}

  void loadMagicCubeInfoBefore(const Value& wheelStatus);
  bool isEntranceShowing() { return m_frame && !m_frame->isGone(); }
  void changePosition();
  void closeAllMagicCubeEntrance();

 private:
  void init();
  void pushed(const Value& push);
  void ask(const Value& known);
  void show(Value data, bool fliesIn);
  void loadUrl(std::string address);
  void flyIn(const std::string& picture);
  void setContentGone(bool gone);

  RoomContext& m_room;
  Owned<KXWolfRoomTouchMoveFloatButton> m_frame;
  std::unique_ptr<RoomWebPage> m_web;
  std::optional<bool> m_told;  // that it is gone
  bool m_isFirst = true;       // until it has been shown
  bool m_isRight = true;
  Lifetime m_asked;  // until the server says something newer
  Lifetime m_life;
};

}  // namespace kx::room
