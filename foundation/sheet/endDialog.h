#pragma once

namespace kx {

class HostView;
class Lifetime;

// The last step of a dialog that closes itself: nothing that it waits for comes any more, and it goes.
void endDialog(HostView& dialog, Lifetime& life);

}  // namespace kx
