#pragma once
#include "engine_script_support/script/Any.h"

namespace kx::engine {

// left + right and so on, for the signs + - * / ^. Two values that don't fit throw, such as with "Illegal operation:
// XVECTOR3 + number"; a few products of `XMATRIX3` are nil.
Any operate(const Any& left, char sign, const Any& right);

}  // namespace kx::engine
