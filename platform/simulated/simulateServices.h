#pragma once

namespace kx {

class Host;

// What the phone app around the pages would do, as on a calm day: everything is offered, permissions are given, nobody
// disturbs. Every call is reported through `Host::onCall`.
void simulateServices(Host& host);

// Its parts.
void simulateDevice(Host& host);   // camera, location, permissions, volume, settings, other packages
void simulateRecords(Host& host);  // statistics and logs
void simulateWolf(Host& host);
void simulateNimbus(Host& host);
void simulateShare(Host& host);
void simulateMedia(Host& host);  // talk channels
void simulateGifts(Host& host);
void simulateGames(Host& host);
void simulateWeb(Host& host);

}  // namespace kx
