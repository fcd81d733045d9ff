#pragma once

namespace kx {

class Host;

// The clan of the phone's user writes in a chat of the app, which is not here. Rooms show how many lines wait there,
// until a link leads into it.
void addClanChat(Host& host);

}  // namespace kx
