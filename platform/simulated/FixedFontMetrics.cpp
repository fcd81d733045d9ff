/*
 * Adds up a run's width in half ems: "a星" at size 20 has 1 + 2 halves and is 30 wide. Characters
 * that stay with the one before add nothing.
 */
#include "platform/simulated/FixedFontMetrics.h"

#include "platform/views/Characters.h"

namespace kx {

double FixedFontMetrics::advance(std::string_view run, const Font& font) const {
  ++m_measurements;
  int halves = 0;
  char32_t before = 0;
  for (std::size_t at = 0; at < run.size();) {
    const Character character = characterAt(run, at);
    if (!staysWith(before, character.code)) halves += isFullWidth(character.code) ? 2 : 1;
    before = character.code;
    at += std::size_t(character.bytes);
  }
  return halves * font.size / 2;
}

}  // namespace kx
