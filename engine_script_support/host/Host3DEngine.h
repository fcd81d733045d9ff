#pragma once
#include <array>

#include "engine_script_support/host/HostFlyController.h"
#include "engine_script_support/host/events.h"
#include "engine_script_support/script/libraries.h"
#include "engine_script_support/values/Conversions.h"

namespace kx::engine {

enum class Manager {
  Window,
  Physics2D,
  Physics,
  Gesture,
  Fx,
  Animation,
  Brush,
  Canvas,
  ConVar,
  Dressup,
  Light,
  Material,
  UserMaterial,
  Model,
  EditorModel,
  Renderer,
  Texture,
  Ui,
  Count
};

// The engine that the scripts are written for, as far as they need one. It keeps worlds, sends events and moves what
// flies, but draws and plays nothing: what is asked of its sounds and views goes to `answer`.
class Host3DEngine {
 public:
  Host3DEngine();
  ~Host3DEngine();
  Host3DEngine(const Host3DEngine&) = delete;
  Host3DEngine& operator=(const Host3DEngine&) = delete;

  // A frame: time goes on, flights move, then scripts hear "onTick".
  void tick(double seconds);
  void click(const Any& at) { events->send(GestureClick, at); }

  std::shared_ptr<World> createWorld();
  void deleteWorld(const std::shared_ptr<World>& world);
  std::shared_ptr<Actor> createActor(World& world, std::string name = {});
  std::shared_ptr<HostFlyController> addFlyController(const std::string& name);
  void removeFlyController(const std::string& name) { flyControllers.erase(name); }
  std::string nextId();  // hexadecimal, never the same twice

  const Object& manager(Manager which) const { return m_managers[std::size_t(which)]; }
  // A class as scripts see it: the engine's own functions are what it falls back on, so that others can be put over
  // them. One that the engine lacks throws.
  Table& type(std::string_view name) const;

  // What the engine reads and says of itself.
  std::string version = "1.0.0", tag, basePath, libraryPath;
  double versionNumber = 10000;
  int platform = 0;  // 1 and 2 are the two phone systems
  bool logs = true, showsDebugInfo = false, hasFlyControllerManager = true;
  double now = 0, frameDelta = 0;  // seconds

  const TableRef globals = makeTable();        // what scripts find by name
  const TableRef loadedModules = makeTable();  // by the name under which a script asked for them
  const Conversions conversions;
  Print print = [](std::string_view) {}, warn = print;
  std::function<Results(std::string_view function, Args arguments)> answer;  // such as "EditBox.SetDelegate"

  Object instance, audio;
  std::shared_ptr<EventDispatcher> events;
  std::shared_ptr<Viewport> viewport;                      // the one that is on screen
  std::shared_ptr<HostFlyController> sharedFlyController;  // for engines without a manager of them
  std::vector<std::shared_ptr<World>> worlds;
  std::map<std::string, std::shared_ptr<HostFlyController>> flyControllers;

 private:
  std::array<Object, std::size_t(Manager::Count)> m_managers;
  std::uint64_t m_lastId = 0;
};

}  // namespace kx::engine
