#pragma once

namespace kx::engine {

class Host3DEngine;

// Older names and behaviours over the engine's own classes. Each is applied once, when the engine loads its scripts; a
// function that is put over one of the engine calls that after its own step.
void applyAudioFix(Host3DEngine& engine);
void applyQNCoreFix(Host3DEngine& engine);
void applyQnvelaFix(Host3DEngine& engine);
void applyUifix(Host3DEngine& engine);

}  // namespace kx::engine
