#pragma once
#include <string_view>

namespace kx {
class HostView;
}

namespace kx::nimbus {

class NimbusContext;

// Welcomes a new member: his name and face fly over the card, then `words` appear, which are hidden until then.
void playWelcome(NimbusContext& nimbus, HostView& card, HostView& words, std::string_view name, std::string_view photo);

}  // namespace kx::nimbus
