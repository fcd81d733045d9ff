#pragma once
#include "game_room/parts/notices/WelcomeBanner.h"

namespace kx::room {

// Greets wealthy and noble users with a banner, each once an entry. Who has left before his turn is not greeted.
// Banners have a place of their own, below the cards that open on the same layer.
class KXWolfComponentWelcomeViewPresenter {
 public:
  explicit KXWolfComponentWelcomeViewPresenter(RoomContext& room);

 private:
  BannerLine m_banners;
  Lifetime m_life;
};

}  // namespace kx::room
