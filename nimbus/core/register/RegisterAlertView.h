#pragma once
#include <string_view>

namespace kx::nimbus {

class NimbusContext;

// Asks a visitor to join, unless the question is open already: one tap, then a welcome. `source` is the code of the
// action that he tried.
void showRegisterAlert(NimbusContext& nimbus, std::string_view source);

}  // namespace kx::nimbus
