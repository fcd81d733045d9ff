/*
 * Fills the engine's globals with the classes that scripts see. Each class is a pair of tables: an
 * empty one, registered under the class's name, that falls back on a second one with the engine's
 * functions. The second falls back on the first table of the class above, so whatever is put over
 * a class also reaches those below it. Functions with behaviour of their own work on the engine's
 * worlds and events, while those for views, sounds and animation listeners are passed on to the
 * engine's answer. Closures hold the engine by reference and must not be called after it is gone.
 */
#include "engine_script_support/host/boundClasses.h"

#include "engine_script_support/host/Host3DEngine.h"
#include "engine_script_support/script/bind.h"

namespace kx::engine {
namespace {

using Members = std::initializer_list<Table::Entry>;

// A class without anything of its own yet, over the engine's functions, over those of the class above it.
TableRef addClass(Host3DEngine& engine, std::string_view name, Members own, const TableRef& above = nullptr) {
  // A function missing on UiLabel, for example, is sought in UiLabel's functions, then in
  // UiWidget's class table, its functions, UiNode's class table and its functions. A function set
  // on a class table hides the engine's one without removing it, so it can still be fetched
  // beforehand and called from the new one.
  const TableRef functions = makeTable(own), type = makeTable();
  if (above) functions->behaviour = std::make_shared<Behaviour>(Behaviour{.fallback = above});
  type->behaviour = std::make_shared<Behaviour>(Behaviour{.fallback = functions});
  engine.globals->set(name, type);
  return type;
}

// What this engine leaves to whoever shows and plays something.
TableRef addAnswered(Host3DEngine& engine, const std::string& name, std::initializer_list<const char*> functions,
                     const TableRef& above = nullptr) {
  const TableRef type = addClass(engine, name, {}, above);
  // The path is fixed here, so a function called on an object of a lower class still reports the
  // class it was registered for. The arguments go on whole, with the object in front. Whether
  // there is an answer is checked at each call, so it can be set long after the classes are bound;
  // without one the result is empty.
  for (const std::string function : functions)
    type->behaviour->fallback->set(
        function, std::make_shared<Function>(Function{[&engine, path = name + "." + function](Args arguments) {
          return engine.answer ? engine.answer(path, arguments) : Results();
        }}));
  return type;
}

void bindWorlds(Host3DEngine& engine) {
  addClass(engine, "EngineInstance", {});
  addClass(engine, "World",
           {{"CreateActor", function([&engine](World& world, std::optional<std::string> name) {
               // Without a name the actor gets an empty one.
               return engine.createActor(world, name.value_or(""));
             })},
            {"SetActorName", function([](World&, Actor& actor, const std::string& name) { actor.name = name; })}});
  addClass(engine, "Actor",
           {{"GetName", function([](const Actor& actor) { return actor.name; })},
            {"GetRootComponent", function([](const Actor& actor) { return actor.root; })},
            {"SpawnClone", function([&engine](const Actor& actor) -> Any {
               // An actor doesn't know its world, so the worlds are searched for it by address. An
               // actor whose world has been deleted is in none of them and gives nil.
               for (const auto& world : engine.worlds) {
                 if (std::ranges::none_of(world->actors, [&](const auto& each) { return each.get() == &actor; }))
                   continue;
                 // The clone has the name and place of the actor but a new root component, which
                 // starts at the identity.
                 const auto clone = engine.createActor(*world, actor.name);
                 clone->place = actor.place;
                 return clone;
               }
               return {};
             })}});
  // These have no functions of the engine's own, but the tables must exist: Host3DEngine's
  // constructor makes objects of the first two, and type() throws for a name that is not
  // registered.
  addClass(engine, "PlatformWindow", {});
  addClass(engine, "Physics2DManager", {});
  addClass(engine, "FileUtility", {});
  addClass(engine, "Scheduler", {});
  addClass(engine, "Device", {});
  addClass(engine, "QNUtility", {});
}

void bindEvents(Host3DEngine& engine) {
  const auto addListener = [&engine](std::string_view name) {
    const TableRef type =
        addClass(engine, name, {{"On", function([](EventListener& self, const std::string& event, const Any& handler) {
                                   self.on(event, [handler](const Any& sender, const Any& argument) {
                                     call(handler, std::array{sender, argument});
                                   });
                                 })}});
    // Set only now because Create needs the finished class table. It holds that weakly: the table
    // owns this function through its fallback, and a strong reference back would keep both alive
    // for good.
    type->behaviour->fallback->set(
        "Create", function([type = std::weak_ptr(type)] { return std::make_shared<EventListener>(type.lock()); }));
  };
  addListener("DataEventListener");
  addListener("GestureEventListener");
  addClass(engine, "EventDispatcher",
           {{"AddListener", function(&EventDispatcher::add)},
            {"RemoveListenersByTarget", function(&EventDispatcher::removeByTarget)}});
}

void bindAnimations(Host3DEngine& engine) {
  const TableRef base = addAnswered(engine, "BaseAnimationController", {"AddListener"});
  // Counts up in the order of the list, so PS_UNKNOWN is 0 and PS_STOP is 3. AnimationController
  // finds them through its fallback.
  int state = 0;
  for (const char* name : {"PS_UNKNOWN", "PS_PLAY", "PS_PAUSE", "PS_STOP"})
    base->behaviour->fallback->set(name, state++);
  addClass(engine, "AnimationController", {}, base);
  addClass(engine, "FlyAnimationController",
           {{"AT_ACTOR", int(FlyObject::AT_ACTOR)},
            {"AT_COMPONENT", int(FlyObject::AT_COMPONENT)},
            {"AT_CAMERA_BASE", int(FlyObject::AT_CAMERA_BASE)},
            {"AT_USER_DATA", int(FlyObject::AT_USER_DATA)},
            {"FAT_LINEAR", int(FlyCurve::FAT_LINEAR)},
            {"FAT_ATAN", int(FlyCurve::FAT_ATAN)}});
}

void bindViews(Host3DEngine& engine) {
  engine.globals->set("SubviewPrimitive", 1);
  addClass(engine, "Subview", {});
  addClass(engine, "UiManager", {});
  const TableRef node =
      addAnswered(engine, "UiNode",
                  {"GetAllChildByNameRecursive", "GetAllChildByGUIDRecursive", "GetChildByNameRecursive",
                   "GetChildByGUIDRecursive", "GetProtectedChildByNameRecursive", "GetProtectedChildByGUIDRecursive"});
  // Has to follow UiNode and precede the four views below, since a class is given the table above
  // it when it is made.
  const TableRef widget = addClass(
      engine, "UiWidget", {{"TOUCH_BEGAN", 0}, {"TOUCH_MOVED", 1}, {"TOUCH_ENDED", 2}, {"TOUCH_CANCELED", 3}}, node);
  addAnswered(engine, "UiLabel", {"SetHAlignment"}, widget);
  addAnswered(engine, "VirtualListView", {"SetVirtualListDelegate"}, widget);
  addAnswered(engine, "DynamicListView", {"SetDynamicListDelegate"}, widget);
  addAnswered(engine, "EditBox", {"SetDelegate"}, widget);
}

void bindSounds(Host3DEngine& engine) {
  addAnswered(engine, "AudioEngine",
              {"GetBackgroundMusicCurrentPosition",
               "SetBackgroundMusicCurrentPosition",
               "GetBackgroundMusicDuration",
               "PlayBackgroundMusic",
               "StopBackgroundMusic",
               "PauseBackgroundMusic",
               "ResumeBackgroundMusic",
               "RewindBackgroundMusic",
               "IsBackgroundMusicPlaying",
               "GetBackgroundMusicVolume",
               "SetBackgroundMusicVolume",
               "GetEffectsVolume",
               "SetEffectsVolume",
               "PlayEffect",
               "PauseEffect",
               "PauseAllEffects",
               "ResumeEffect",
               "ResumeAllEffects",
               "StopEffect",
               "StopAllEffects",
               "PreloadEffect",
               "UnloadEffect"});
}

// The binding's own cast: the object, when it is of that class or of one below it.
Any castTo(const Host3DEngine& engine, const Object& object, const std::string& className) {
  const TableRef wanted = engine.globals->get(className).share<Table>();
  // Climbs by way of the fallbacks, so it meets class tables and function tables in turn; the
  // latter are not registered as classes and simply don't match. From UiLabel to UiNode it passes
  // UiLabel, its functions, UiWidget and its functions, and the fifth table is the one wanted. An
  // empty object or an unknown class name skips the loop and gives nil.
  for (TableRef type = object && wanted ? object->type() : nullptr; type;
       type = type->behaviour ? type->behaviour->fallback : nullptr)
    if (type == wanted) return object;
  return {};
}

}  // namespace

void bindClasses(Host3DEngine& engine) {
  bindWorlds(engine);
  bindEvents(engine);
  bindAnimations(engine);
  bindViews(engine);
  bindSounds(engine);
  // The same table later takes the field functions of applyQnvelaFix, so it is extended there and
  // not replaced.
  tableAt(*engine.globals, "tovela")
      ->set("cast", function([&engine](const Object& object, const std::string& className) {
              return castTo(engine, object, className);
            }));
  engine.globals->set("XG_CastRay", function(&Viewport::castRay));
}

}  // namespace kx::engine
