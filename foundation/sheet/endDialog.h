#pragma once

namespace kx {

class HostView;
class Lifetime;

// The last step of a dialog that closes itself: ends its callbacks and removes it.
void endDialog(HostView& dialog, Lifetime& life);

}  // namespace kx
