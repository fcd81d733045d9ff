#pragma once
#include <string_view>

namespace kx::nimbus {

class NimbusContext;

inline constexpr std::string_view TooFewMeteorsText = "你的流星不足";

// Too few meteors for what was asked: leads to the page where they can be earned.
void showNoStarAlert(NimbusContext& nimbus);

}  // namespace kx::nimbus
