#pragma once
#include "nimbus/core/NimbusSettings.h"

namespace kx {

class Host;

// The app's own way to a wave with a vote, by the action "goto_nimbus_vote": the composer opens, and above it the empty
// editor, whose vote the composer takes.
void addVotes(Host& host, const nimbus::NimbusSettings& settings = {});

}  // namespace kx
