/*
 * Builds the table through which scripts speak to the director. The functions are put into the
 * Director object itself, which is a table: some ask the engine for managers and facts, some set
 * its switches, and the rest are the stack methods of Director under two names each. addDirector
 * creates the object, fills it and publishes it. The lambdas hold the engine by reference, so it
 * must outlive the director.
 */
#include "engine_script_support/engine/Director.h"
#include "engine_script_support/script/bind.h"

namespace kx::engine {
namespace {

void addManagers(Director& director, Host3DEngine& engine) {
  // GetWindow and GetXWindow lead to the same manager. It is asked for at each call, not fetched
  // while the table is filled.
  for (const auto& [name, which] : {std::pair{"GetAnimationManager", Manager::Animation},
                                    {"GetDressupManager", Manager::Dressup},
                                    {"GetWindow", Manager::Window},
                                    {"GetXWindow", Manager::Window},
                                    {"GetXUIManager", Manager::Ui},
                                    {"GetXCanvasBase", Manager::Canvas},
                                    {"GetX2DPhysicalManager", Manager::Physics2D},
                                    {"GetXPhysicalManager", Manager::Physics},
                                    {"GetXModelManager", Manager::Model},
                                    {"GetXEditorModelManager", Manager::EditorModel},
                                    {"GetXGestureManager", Manager::Gesture}})
    director.set(name, function([&engine, which = which] { return engine.manager(which); }));
}

// What the engine says of itself, and the switches that it has.
void addFacts(Director& director, Host3DEngine& engine) {
  // Reads the field when called, so a version set after the director was made is still reported.
  // The same holds for the other getters below.
  const FunctionRef version = function([&engine] { return engine.version; });
  const FunctionRef number = function([&engine] { return engine.versionNumber; });
  // Setters are called with a colon, and the unnamed parameter takes the receiver; without it the
  // director would be read as the flag. Both log names below share this one switch.
  const FunctionRef log = function([&engine](const Any&, bool flag) { engine.logs = flag; });
  for (const auto& [name, value] : {
           Table::Entry{"GetVersion", version},
           {"GetEngineVersion", version},
           {"GetVersionNum", number},
           {"GetEngineVersionNum", number},
           {"SetTag", function([&engine](const Any&, const std::string& tag) { engine.tag = tag; })},
           {"GetTag", function([&engine] { return engine.tag; })},
           {"GetPlatform", function([&engine] { return engine.platform; })},
           {"SetEngineLogEnable", log},
           {"SetLogEnable", log},
           {"ShowDebugInfo", function([&engine](const Any&, bool flag) { engine.showsDebugInfo = flag; })},
           {"IsRunning", function([] { return true; })},
           {"ClearBackground", function([&engine] { engine.viewport->clearColor = 0; })},
           {"EnableClearColor", function([&engine](const Any&, bool flag) { engine.viewport->clears = flag; })},
           {"GetBasePath", function([&engine] { return engine.basePath; })},
           {"GetLibraryPath", function([&engine] { return engine.libraryPath; })},
           {"GetEngine", function([&engine] { return engine.instance; })},
           {"GetViewport", function([&engine] { return engine.viewport; })},
           {"GetEventDispatcher", function([&engine] { return engine.events; })},
       })
    director.set(name, value);
}

void addStack(Director& director) {
  // Bound as methods, these take the director before the dot or colon as their object. Pushing a
  // plain table that isn't a world controller ends in a ScriptError.
  const FunctionRef push = function(&Director::PushWorldController), pop = function(&Director::PopWorldController);
  const FunctionRef top = function(&Director::GetTopWorldController);
  // Hands scripts the stack itself and not its top: a table fetched before a push shows the pushed
  // controller afterwards.
  const FunctionRef running = function(&Director::GetRunningWorldController);
  // Each pair of names shares one function, so scripts can mix them, pushing with PushScene and
  // popping with PopWorldController.
  for (const auto& [name, value] : {std::pair{"PushWorldController", push},
                                    {"PushScene", push},
                                    {"PopWorldController", pop},
                                    {"PopScene", pop},
                                    {"GetTopWorldController", top},
                                    {"GetTopScene", top},
                                    {"GetRunningWorldController", running},
                                    {"GetRunningScene", running}})
    director.set(name, value);
}

}  // namespace

std::shared_ptr<Director> addDirector(Host3DEngine& engine) {
  const auto director = std::make_shared<Director>(engine);
  director->set("XType", "qns::Director");
  // Returns its receiver, so a call on the result works just as on the director itself.
  director->set("GetInstance", function([](const Any& self) { return self; }));
  addManagers(*director, engine);
  addFacts(*director, engine);
  addStack(*director);
  // The global and qn.Director are the same object, so both see one stack. At this point it isn't
  // listening for ticks yet; the first push starts that.
  engine.globals->set("_G_Director", director);
  tableAt(*engine.globals, "qn")->set("Director", director);
  return director;
}

}  // namespace kx::engine
