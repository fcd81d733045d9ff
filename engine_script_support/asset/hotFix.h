#pragma once
#include "engine_script_support/script/libraries.h"

namespace kx::engine {

// Forgets the loaded modules whose name holds a match of the pattern, but not `self`: whoever asks for them next reads
// them anew.
void cleanModules(Table& loaded, const Any& self, std::string_view pattern, const Print& print);

// The module `hotFix` for scripts.
TableRef makeHotFix(const TableRef& loaded, Print print);

}  // namespace kx::engine
