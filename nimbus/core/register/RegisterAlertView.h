#pragma once
#include <string_view>

namespace kx::nimbus {

class NimbusContext;

// Asks a visitor to join, unless the question stands already: one tap, then a welcome. `source` is the code of what was
// attempted.
void showRegisterAlert(NimbusContext& nimbus, std::string_view source);

}  // namespace kx::nimbus
