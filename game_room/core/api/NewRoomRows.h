#pragma once
#include "foundation/api/Operation.h"

// A room of the user's own, if he has none yet.
namespace kx::room::op {

constexpr Operation createBefore{"/v3/wolf/center/createBefore", "", Toast::None, Once};
constexpr Operation createRoom{"/v2/wolf/center/create", "roomkey=friend name cover source mode subMode", Toast::Lost,
                               Once};

}  // namespace kx::room::op
