#pragma once
#include "engine_script_support/values/Conversions.h"

namespace kx::engine {

// The usual formulas. Angles are in radians; the three angles turn about x, then y, then z.
Conversions usualConversions();

// A place on the way from one transform to another: turned, scaled and moved in proportion.
XMATRIX4 between(const XMATRIX4& a, const XMATRIX4& b, double t);

}  // namespace kx::engine
