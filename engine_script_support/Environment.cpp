/*
 * Fills an engine's globals while an Environment is built, then answers calls by path, method
 * calls and module requests from the engine's tables. Members are initialised in the order of
 * their declaration, so load() has run to its end before the gesture manager is built.
 */
#include "engine_script_support/Environment.h"

#include "engine_script_support/asset/FlyController.h"
#include "engine_script_support/asset/hotFix.h"
#include "engine_script_support/engine/Deprecated.h"
#include "engine_script_support/engine/patches.h"
#include "engine_script_support/script/calls.h"

namespace kx::engine {
namespace {

Print printOf(Host3DEngine& engine) {
  // Looks up engine.print at each line, so a printer that is set after start-up is used too. The
  // engine must outlive each copy of this function.
  return [&engine](std::string_view line) { engine.print(line); };
}

// What stands on nothing but the values comes first, then what stands in front of the engine.
std::shared_ptr<Director> load(Host3DEngine& engine) {
  Table& globals = *engine.globals;
  addValueTypes(globals, engine.conversions);
  addMath(globals);
  addCastRay(globals, printOf(engine));
  addStrings(globals);
  addTables(globals, printOf(engine));

  addDeprecated(engine);
  addWorldController(engine);
  const std::shared_ptr<Director> director = addDirector(engine);
  applyAudioFix(engine);
  applyQNCoreFix(engine);
  applyQnvelaFix(engine);
  applyUifix(engine);
  return director;
}

}  // namespace

Environment::Environment(Host3DEngine& engine) : m_engine(engine), m_director(load(engine)), m_gestures(engine) {}

Results Environment::call(std::string_view path, const std::vector<Any>& arguments) {
  return engine::call(*m_engine.globals, path, arguments);
}

Results Environment::callMethod(const Any& object, std::string_view name, const std::vector<Any>& arguments) {
  return engine::callMethod(*m_engine.globals, object, name, arguments);
}

Any Environment::require(const std::string& module) {
  // A module whose entry was set to nil counts as not loaded and is made again below.
  if (const Any loaded = m_engine.loadedModules->get(module); !loaded.isNil()) return loaded;
  const bool isHotFix = module == "Asset.hotFix";
  // Unknown names throw here, before anything is made or stored.
  if (!isHotFix && module != "Asset.AnimController") throw ScriptError("module '" + module + "' not found");
  const Any made = isHotFix ? makeHotFix(m_engine.loadedModules, printOf(m_engine)) : makeFlyControllerClass(m_engine);
  m_engine.loadedModules->set(module, made);
  return made;
}

}  // namespace kx::engine
