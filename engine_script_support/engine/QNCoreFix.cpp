/*
 * Adjusts methods of the engine's classes as scripts see them. Two of the new functions,
 * AddListener and CreateActor, wrap the one they replace: they fetch it before it is overwritten,
 * so a second run would wrap the wrappers. Others answer from the engine's fields at the time of
 * the call or do nothing. The engine is held by reference and must outlive them.
 */
#include "engine_script_support/engine/patches.h"
#include "engine_script_support/host/Host3DEngine.h"
#include "engine_script_support/script/bind.h"

namespace kx::engine {
namespace {

void fixAnimations(Host3DEngine& engine) {
  Table& base = engine.type("BaseAnimationController");
  const TableRef states = tableAt(engine.type("AnimationController"), "EPlayControlState");
  // Copies the states from the base class, so that scripts find them under
  // AnimationController.EPlayControlState too.
  for (const char* name : {"PS_UNKNOWN", "PS_PLAY", "PS_PAUSE", "PS_STOP"}) states->set(name, base.get(name));

  // The controller keeps its listeners alive.
  base.set("AddListener", function([own = base.get("AddListener")](Args arguments) {
             // Argument 0 is the controller, argument 1 the listener. The listener is its own key,
             // so several can lie side by side and adding one twice keeps one entry. Other calls
             // are passed on without this step.
             if (arguments.size() > 1 && arguments[0].as<EngineObject>())
               arguments[0].as<EngineObject>()->fields.set(arguments[1], arguments[1]);
             return call(own, arguments);
           }));
}

void fixWorlds(Host3DEngine& engine) {
  Table& world = engine.type("World");
  world.set("AddActorToRenderOrder", function([] {}));
  world.set("CloneActor", function([&engine](const Any& self, const Any& actor, const Any& name) {
              const Any clone = firstOf(callMethod(*engine.globals, actor, "SpawnClone", {}));
              // A failed clone is returned as nil and not named; a name that isn't a string is
              // ignored.
              if (!clone.isNil() && name.as<std::string>())
                callMethod(*engine.globals, self, "SetActorName", std::array{clone, name});
              return clone;
            }));
  world.set("CreateActor", function([&engine, own = world.get("CreateActor")](Args arguments) -> Results {
              const Any actor = firstOf(call(own, arguments));
              if (actor.isNil()) return {};
              // Scripts get two values, the actor and its root component. If no actor came about
              // they get none at all, and the component isn't asked for.
              return {actor, firstOf(callMethod(*engine.globals, actor, "GetRootComponent", {}))};
            }));
}

}  // namespace

void applyQNCoreFix(Host3DEngine& engine) {
  engine.type("Subview").set("SubviewPrimitive", engine.globals->get("SubviewPrimitive"));
  fixAnimations(engine);
  fixWorlds(engine);
  engine.type("EngineInstance").set("SetNativeViewRenderSize", function([] {}));
  engine.type("EngineInstance").set("GetNativeViewRenderSize", function([] {}));
  engine.type("PlatformWindow").set("GetViewport", function([&engine] { return engine.viewport; }));
  // Scaled by a thousand: with now at 1.5 scripts read 1500.
  engine.type("Scheduler").set("time", function([&engine] { return engine.now * 1000; }));
  engine.type("QNUtility").set("GetQNEngineInstanceForWorld", function([&engine] { return engine.instance; }));
}

}  // namespace kx::engine
