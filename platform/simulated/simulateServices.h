#pragma once

namespace kx {

class Host;

// Simulates the phone app around the pages: it offers everything, gives all permissions, and never interrupts. Every
// call is reported through `Host::onCall`.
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
