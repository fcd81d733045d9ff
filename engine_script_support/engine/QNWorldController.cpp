/*
 * Gives each controller a world and, on request, one physics scene, and lets scripts derive from
 * it. The hooks go through callHook, which finds script functions by name in the controller or its
 * class. addWorldController builds that class.
 */
#include "engine_script_support/engine/QNWorldController.h"

#include "engine_script_support/script/bind.h"

namespace kx::engine {

QNWorldController::QNWorldController(Host3DEngine& engine, const std::string& name)
    : m_engine(engine), m_world(engine.createWorld()) {
  set("name", name);
}

const std::shared_ptr<PhysicsScene>& QNWorldController::Create2DPhysicalScene(const std::string& name) {
  // A second call replaces the scene: the old one gets no more time from tick, even if a script
  // still holds it.
  return m_scene = std::make_shared<PhysicsScene>(name);
}

void QNWorldController::tick() {
  const double delta = m_engine.frameDelta;
  // The scene's time moves on before the hook, so onTick already sees the new time.
  if (m_scene) m_scene->time += delta;
  onTick(delta);
}

void QNWorldController::callHook(std::string_view name, const Any& argument) {
  // Needs a controller held by a shared pointer, so no hook may run from the constructor. The
  // lookup includes the class, and a missing hook is skipped.
  if (const Any hook = get(name); !hook.isNil()) call(hook, std::array<Any, 2>{shared_from_this(), argument});
}

void addWorldController(Host3DEngine& engine) {
  const TableRef type = makeTable();
  const FunctionRef create = function([&engine](const TableRef& receiver, std::optional<std::string> name) {
    const auto controller = std::make_shared<QNWorldController>(engine, name.value_or(""));
    // The class that new was called on becomes the fallback: an instance of Stage looks in itself,
    // then in Stage, then in what Stage derives from.
    controller->behaviour = std::make_shared<Behaviour>(Behaviour{.fallback = receiver});
    return controller;
  });
  for (const char* name : {"new", "Create", "CreateScene"}) type->set(name, create);
  type->set("GetWorld", function(&QNWorldController::GetWorld));
  type->set("Create2DPhysicalScene", function(&QNWorldController::Create2DPhysicalScene));
  // The director looks for this name at each tick, so a script can put its own function there.
  // That one then runs instead of tick, and neither the scene's time nor onTick follows by itself.
  type->set("__tick__", function(&QNWorldController::tick));
  // These change nothing, since ticking depends on the place in the director's stack alone.
  for (const char* name : {"StartTick", "startTick", "StopTick", "stopTick"}) type->set(name, function([] {}));
  engine.globals->set("QNWorldController", type);
  tableAt(*engine.globals, "qn")->set("Scene", type);
}

}  // namespace kx::engine
