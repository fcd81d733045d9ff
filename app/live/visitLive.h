#pragma once

namespace kx {

class PhoneVisit;

// The feed of live streams, its further rooms, the dark look; all followed streamers.
void visitLive(PhoneVisit& visit);
void visitFollowed(PhoneVisit& visit);
void visitLiveRoom(PhoneVisit& visit);

// The feed in its other looks: a table, groups, three columns.
void visitLiveTable(PhoneVisit& visit);
void visitLiveGrid(PhoneVisit& visit);
void visitLiveThree(PhoneVisit& visit);

}  // namespace kx
