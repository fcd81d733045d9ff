#pragma once

namespace kx {

class PageHost;

// Gives the phone the small round window in which a room goes on while other pages are open. It lies on `glass`, above
// all of them: a tap leads back into the room, and a finger moves it out of the way.
void offerFloatingRoom(PageHost& glass);

}  // namespace kx
