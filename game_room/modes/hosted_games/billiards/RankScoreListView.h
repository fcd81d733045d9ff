#pragma once
#include <functional>

#include "game_room/modes/hosted_games/billiards/GameRankListView.h"

namespace kx::room {

// The same lists for places with more room: names have all that their row leaves them, and whoever pulls the list down
// sees it anew. Games come without their score.
class RankScoreListView : public GameRankListView {
 public:
  RankScoreListView(HostView& place, RoomContext& room, Type type, std::function<void()> play);
};

}  // namespace kx::room
