#pragma once
#include "foundation/api/Operation.h"

namespace kx {

// The rule of a row that only asks something. A second tap joins the first one, as with `Once`; but nobody believes
// that a question was granted, so its failure ends with the page that has asked.
inline constexpr unsigned AskOnce = 2 * Fills;  // the next after those of `OperationRule`

}  // namespace kx
