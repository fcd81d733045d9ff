#pragma once
#include <string_view>

namespace kx::nimbus {

class NimbusContext;

inline constexpr std::string_view TooFewMeteorsText = "你的流星不足";

// Tells the user that he has too few meteors, and leads to the page where he can earn more.
void showNoStarAlert(NimbusContext& nimbus);

}  // namespace kx::nimbus
