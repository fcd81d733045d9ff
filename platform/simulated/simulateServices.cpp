/*
 * Passes one host through its nine parts in turn, so that a single call sets up the whole
 * simulation.
 */
#include "platform/simulated/simulateServices.h"

namespace kx {

void simulateServices(Host& host) {
  simulateDevice(host);
  simulateRecords(host);
  simulateWolf(host);
  simulateNimbus(host);
  simulateShare(host);
  simulateMedia(host);
  simulateGifts(host);
  simulateGames(host);
  simulateWeb(host);
}

}  // namespace kx
