#pragma once
#include <functional>
#include <string_view>

namespace kx::nimbus {

class NimbusContext;

// Invites the user to make a picture of his own. There is no other way out than to have a look.
void showAvatarAlert(NimbusContext& nimbus, std::function<void()> look);
// The picture that somebody has made, and its number.
void showAvatarToken(NimbusContext& nimbus, std::string_view photo, std::string_view token);
// Tells a new user to which star he belongs. The service learns that he has seen it.
void showWelcomeAlert(NimbusContext& nimbus, std::string_view name, std::string_view photo, std::string_view starName);

}  // namespace kx::nimbus
