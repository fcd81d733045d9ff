#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/services/MediaPlayer.h"

namespace kx {

// Sound needs nothing more than a player: `host.makeAudioPlayer()` gives one.
using HostAudioPlayer = MediaPlayer;

}  // namespace kx
