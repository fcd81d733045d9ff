#pragma once

namespace kx::engine {

class Host3DEngine;

// Puts the engine's classes among its globals.
void bindClasses(Host3DEngine& engine);

}  // namespace kx::engine
