#pragma once
#include <memory>

#include "game_room/parts/activities/pk/UserPKContainerView.h"

namespace kx::room {

struct PKStageContext {
  RoomContext& room;
  const PKActions& actions;
  PKCountdowns& countdowns;
};
std::shared_ptr<PKStageView> makeStageView(PKStages stage, HostView& area, const PKStageContext& context);

// Two who play, or have played.
std::shared_ptr<PKStageView> makePKingView(HostView& area, const PKStageContext& context);
std::shared_ptr<PKStageView> makePKEndView(HostView& area, const PKStageContext& context);

// The link to the other contests, at the upper right of a stage.
void addOtherPKs(HostView& area, const PKActions& actions, double top);

}  // namespace kx::room
