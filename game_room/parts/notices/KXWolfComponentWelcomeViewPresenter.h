#pragma once
#include "game_room/parts/notices/WelcomeBanner.h"

namespace kx::room {

// Greets wealthy and noble users with a banner, each once an entry. Who has left before his turn is not greeted.
class KXWolfComponentWelcomeViewPresenter {
 public:
  explicit KXWolfComponentWelcomeViewPresenter(RoomContext& room);

 private:
  BannerLine m_banners;
  Lifetime m_life;
};

}  // namespace kx::room
