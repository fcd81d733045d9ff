#pragma once
#include <string>
#include <string_view>

#include "game_room/core/widgets/KXWolfRoomCpnSVGAView.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostImageView.h"

namespace kx::room {

// Rolls a dice, or any other small animation, and then rests on its face.
class KXDiceView {
 public:
  static constexpr double RollTime = 2;
  KXDiceView(RoomContext& room, HostView& parent, Size size);

  void update(int face);  // 1 to 6
  void updateImage(std::string_view movie, std::string_view picture, double seconds = RollTime);
  // Without rolling.
  void showDiceImage(int face);
  void showImage(std::string_view picture);

 private:
  Owned<HostView> m_view;
  Ref<HostImageView> m_face;
  KXWolfRoomCpnSVGAView m_movie;
  PageHost& m_page;
  Lifetime m_roll;
};

}  // namespace kx::room
