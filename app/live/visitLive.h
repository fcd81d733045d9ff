#pragma once

namespace kx {

class PhoneVisit;

// The feed of live streams, its further rooms, the dark look; all followed streamers.
void visitLive(PhoneVisit& visit);
void visitFollowed(PhoneVisit& visit);

}  // namespace kx
