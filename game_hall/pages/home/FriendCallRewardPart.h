#pragma once
#include "game_hall/pages/home/parts.h"
#include "platform/time/Lifetime.h"

namespace kx::hall {

// Hands over what a friend's return has earned the user, when its turn among the popups of the home page comes.
struct FriendCallRewardPart final : HomePart {
  FriendCallRewardPart(HallContext& hall, const HomeLayers& layers);

 private:
  Lifetime m_life;
};

}  // namespace kx::hall
