#pragma once
#include "engine_script_support/host/Host3DEngine.h"

namespace kx::engine {

// A world of its own, shown while it lies on top of the director's stack. Whoever derives from it overrides the hooks;
// scripts put functions of the same names into it or into its class.
class QNWorldController : public Table {
 public:
  QNWorldController(Host3DEngine& engine, const std::string& name);

  const std::shared_ptr<World>& GetWorld() const { return m_world; }
  const std::shared_ptr<PhysicsScene>& Create2DPhysicalScene(const std::string& name);
  void tick();

  virtual void onStart() { callHook("onStart"); }
  virtual void onPause() { callHook("onPause"); }
  virtual void onResume() { callHook("onResume"); }
  virtual void onEnd() { callHook("onEnd"); }
  virtual void onTick(double delta) { callHook("onTick", delta); }

 private:
  void callHook(std::string_view name, const Any& argument = {});

  Host3DEngine& m_engine;
  const std::shared_ptr<World> m_world;
  std::shared_ptr<PhysicsScene> m_scene;
};

// The class as scripts know it. Called on a class derived from it, `new` makes instances of that.
void addWorldController(Host3DEngine& engine);

}  // namespace kx::engine
