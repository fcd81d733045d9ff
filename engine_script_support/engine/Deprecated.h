#pragma once
#include "engine_script_support/script/Table.h"

namespace kx::engine {

class Host3DEngine;

// A prototype: the members, the class name, and what it lacks from `super`.
TableRef XVelaClass(const std::string& className, const TableRef& super = nullptr, const TableRef& members = nullptr);

// Names by which older scripts find the class helper, the engine's managers and its classes.
void addDeprecated(Host3DEngine& engine);

}  // namespace kx::engine
