#pragma once
#include <cstddef>
#include <optional>
#include <string_view>

namespace kx::engine {

struct Match {
  std::size_t begin = 0, end = 0;
};

// The first match of a script's text pattern at or after `from`: classes such as %d, sets, the repeats * + - ?, the
// anchors ^ and $, captures with %1, %b() and %f[]. A pattern that is no pattern throws.
std::optional<Match> findPattern(std::string_view text, std::string_view pattern, std::size_t from = 0);

}  // namespace kx::engine
