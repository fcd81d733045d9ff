/*
 * Finds dark halves for light colours: for text in a table, for grounds by two rules.
 */
#include "foundation/color/darkTwins.h"

#include "platform/views/HostView.h"

namespace kx {
namespace {

// Such a twin takes the light colour's alpha: white at 0.5 becomes {50, 51, 51} at 0.5.
constexpr double AsLight = -1;

struct Twin {
  Color light, dark;
  double alpha;  // of the dark one
};

constexpr Twin Texts[] = {
    {{51, 51, 51}, white(), 0.8},
    {{50, 51, 51}, white(), 0.8},
    {{255, 255, 255}, {50, 51, 51}, AsLight},
    {{110, 110, 110}, white(), 0.6},
    {{170, 170, 170}, white(), 0.4},
    {{205, 205, 205}, white(), 0.2},
    {{243, 243, 243}, white(), 0.1},
    {{235, 235, 235}, white(), 0.1},
    {{249, 249, 249}, {249, 249, 249}, 0.05},
    {{59, 59, 59}, white(), 0.8},
    {{240, 10, 15}, {244, 97, 97}, AsLight},
};

}  // namespace

Color textPair(Color light) {
  if (light.isPair()) return light;
  for (const Twin& twin : Texts) {
    // Compared as opaque, so a translucent colour finds its row too.
    if (twin.light == light.withAlpha(1))
      return Color::pair(light, twin.dark.withAlpha(twin.alpha == AsLight ? light.alpha() : twin.alpha));
  }
  return light;
}

Color groundPair(Color light) {
  if (light.isPair()) return light;
  // Here the alpha counts: the same grey at 0.5 fails this test, isn't white either, and stays as
  // it is.
  if (light == Color(249, 249, 249)) return Color::pair(light, light.withAlpha(0.05));
  return light.withAlpha(1) == white() ? Color::pair(light, black(light.alpha())) : light;
}

void addDarkMask(HostView& view, double corner) {
  // Takes no touches, so the mask doesn't block what lies below.
  view.add<HostView>().fill().corner(corner).background(Color::pair(clear(), black(0.2))).touchable(false);
}

}  // namespace kx
