/*
 * Sets up the engine's classes and shared objects, then keeps its worlds, actors and flights and
 * moves time on. Scripts' callbacks run inside tick and may call back into the engine, which its
 * loops have to allow for.
 */
#include "engine_script_support/host/Host3DEngine.h"

#include "engine_script_support/host/boundClasses.h"
#include "engine_script_support/host/rotations.h"

namespace kx::engine {

Host3DEngine::Host3DEngine() : conversions(usualConversions()) {
  // Comes first, since the objects below take their class tables from the globals that this fills.
  bindClasses(*this);
  const auto typeRef = [this](std::string_view name) { return globals->get(name).share<Table>(); };
  instance = std::make_shared<EngineObject>(typeRef("EngineInstance"));
  audio = std::make_shared<EngineObject>(typeRef("AudioEngine"));
  // Goes through a lambda instead of a copy of warn, so that a warn set later is the one used.
  events = std::make_shared<EventDispatcher>(typeRef("EventDispatcher"), [this](std::string_view line) { warn(line); });
  viewport = std::make_shared<Viewport>();
  sharedFlyController = std::make_shared<HostFlyController>(typeRef("FlyAnimationController"));
  // Each manager gets an object without a class first, so none is null; the three that have a
  // class are then replaced.
  for (Object& manager : m_managers) manager = std::make_shared<EngineObject>();
  for (const auto& [which, name] : {std::pair{Manager::Window, "PlatformWindow"},
                                    {Manager::Physics2D, "Physics2DManager"},
                                    {Manager::Ui, "UiManager"}})
    m_managers[std::size_t(which)] = std::make_shared<EngineObject>(typeRef(name));
}

// What flies and who listens to it keep each other alive.
Host3DEngine::~Host3DEngine() {
  sharedFlyController->onChange({});
  for (const auto& [name, controller] : flyControllers) controller->onChange({});
}

void Host3DEngine::tick(double seconds) {
  // Both are set before anything moves, so callbacks already see the new time.
  frameDelta = seconds;
  now += seconds;
  const auto advance = [&](HostFlyController& controller) { runCallback(warn, [&] { controller.advance(seconds); }); };
  advance(*sharedFlyController);
  // Runs over a copy, as a callback may add or remove controllers. The copy also keeps a removed
  // one alive until its step is done; an added one first moves in the next frame.
  for (const auto& [name, controller] : std::map(flyControllers)) advance(*controller);
  events->send(Tick);
}

std::shared_ptr<World> Host3DEngine::createWorld() {
  return worlds.emplace_back(std::make_shared<World>(globals->get("World").share<Table>()));
}

void Host3DEngine::deleteWorld(const std::shared_ptr<World>& world) {
  std::erase(worlds, world);
  if (viewport->world == world) viewport->world.reset();
}

std::shared_ptr<Actor> Host3DEngine::createActor(World& world, std::string name) {
  const auto actor = std::make_shared<Actor>(globals->get("Actor").share<Table>(), std::make_shared<Placed>());
  actor->name = std::move(name);
  return world.actors.emplace_back(actor);
}

std::shared_ptr<HostFlyController> Host3DEngine::addFlyController(const std::string& name) {
  // An unknown name makes an empty entry, which is filled below; a known one gives back the same
  // controller.
  auto& controller = flyControllers[name];
  if (!controller)
    controller = std::make_shared<HostFlyController>(globals->get("FlyAnimationController").share<Table>());
  return controller;
}

std::string Host3DEngine::nextId() {
  // A 64-bit number has at most 16 hexadecimal digits, so 20 characters also hold the closing
  // zero. The first id is "1", the tenth "a".
  char text[20];
  const int length = std::snprintf(text, sizeof text, "%llx", static_cast<unsigned long long>(++m_lastId));
  return {text, std::size_t(length)};
}

Table& Host3DEngine::type(std::string_view name) const {
  if (const TableRef found = globals->get(name).share<Table>()) return *found;
  throw std::invalid_argument("the engine has no class " + std::string(name));
}

}  // namespace kx::engine
