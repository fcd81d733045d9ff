/*
 * Fills the script globals and the table qn with further names for things the engine already has:
 * constants, classes, managers and a few functions. addDeprecated runs the steps. Classes and
 * managers are looked up while it runs and stored as values, so they must be in place before; the
 * functions instead ask the engine at each call, and it must outlive them.
 */
#include "engine_script_support/engine/Deprecated.h"

#include "engine_script_support/host/Host3DEngine.h"
#include "engine_script_support/script/bind.h"
#include "engine_script_support/script/tablib.h"

namespace kx::engine {
namespace {

constexpr std::pair<std::string_view, Manager> ManagerNames[] = {
    {"g_pXWindow", Manager::Window},
    {"g_pIX2DPhysicalManager", Manager::Physics2D},
    {"g_pIXPhysicalManager", Manager::Physics},
    {"g_pIXGestureManager", Manager::Gesture},
    {"g_pFxManager", Manager::Fx},
    {"g_pXAnimationManager", Manager::Animation},
    {"g_pBrushManager", Manager::Brush},
    {"g_pXCanvasBase", Manager::Canvas},
    {"g_pXConVarSys", Manager::ConVar},
    {"g_pDressupManager", Manager::Dressup},
    {"g_pXLightMgr", Manager::Light},
    {"g_pXMaterialMgr", Manager::Material},
    {"g_pXUserMaterialMgr", Manager::UserMaterial},
    {"g_pXModelManager", Manager::Model},
    {"g_pXCurrentRenderer", Manager::Renderer},
    {"g_pXTextureManager", Manager::Texture},
};

void addNamespace(Host3DEngine& engine, Table& qn) {
  qn.set("PLATFORM_OS_NONE", 0);
  qn.set("PLATFORM_OS_IOS", 1);
  qn.set("PLATFORM_OS_ANDROID", 2);
  tableAt(qn, "App")->set("Platform", engine.platform);
  // GestureEventListener is stored twice, the second time as GestureEventListenerV1, which the
  // gesture code reads for its listener. The values are taken now: a global replaced later doesn't
  // change what qn holds.
  for (const auto& [name, type] : {std::pair{"GestureEventListener", "GestureEventListener"},
                                   {"GestureEventListenerV1", "GestureEventListener"},
                                   {"Device", "Device"},
                                   {"Scheduler", "Scheduler"},
                                   {"EventDispatcher", "EventDispatcher"},
                                   {"DataEventListener", "DataEventListener"}})
    qn.set(name, engine.globals->get(type));
}

void addClassHelper(Table& globals, Table& qn) {
  // Called with a dot, so the class name comes first. A missing name becomes the empty string.
  const FunctionRef make =
      function([](std::optional<std::string> className, const TableRef& super, const TableRef& members) {
        return XVelaClass(className.value_or(""), super, members);
      });
  globals.set("XVelaClass", make);
  qn.set("XClass", make);
  // Called with a colon: the unnamed first parameter takes the receiver, and without it qn would
  // be mistaken for super. There is no place for a name, hence the fixed one.
  qn.set("Class", function([](const Any&, const TableRef& super, const TableRef& members) {
           return XVelaClass("UnnamedClass", super, members);
         }));
}

void addClassShims(Host3DEngine& engine) {
  // The one class here that may be absent; its shims are then left out.
  if (Table* physics = engine.globals->get("Physics2DManager").as<Table>()) {
    for (const std::string name : {"Init", "Release"})
      physics->set(name, function([&engine, name] { engine.warn("IX2DPhysicalManager:" + name + " 无效API"); }));
    physics->set("GetGlobal", function([&engine] { return engine.manager(Manager::Physics2D); }));
  }
  engine.type("PlatformWindow").set("GetGlobal", function([&engine] { return engine.manager(Manager::Window); }));
  engine.type("EventDispatcher").set("GetInstance", function([&engine] { return engine.events; }));
  // Scripts write it with a dot or with a colon.
  engine.type("FileUtility").set("FilePath", function([](const Any& first, const Any& second) {
                                   // With a colon the first argument is the receiver, a table or
                                   // an engine object, and the path is the second. With a dot, as
                                   // in FilePath("a.png"), the first is the path itself and is
                                   // returned.
                                   return first.as<Table>() || first.as<EngineObject>() ? second : first;
                                 }));
}

}  // namespace

TableRef XVelaClass(const std::string& className, const TableRef& super, const TableRef& members) {
  const TableRef type = makeTable();
  // The members are copied before the name is set, so an XClassName among them is overwritten by
  // className. The caller's table isn't the one that becomes the class.
  if (members) tablib::merge(*type, *members);
  type->set("XClassName", className);
  // Inherited members aren't copied but looked up in super when they are asked for, so the class
  // itself holds only its own. Without super there is nothing to fall back on.
  if (super) type->behaviour = std::make_shared<Behaviour>(Behaviour{.fallback = super});
  return type;
}

void addDeprecated(Host3DEngine& engine) {
  Table& globals = *engine.globals;
  const TableRef qn = tableAt(globals, "qn");
  addNamespace(engine, *qn);
  addClassHelper(globals, *qn);
  for (const auto& [name, which] : ManagerNames) globals.set(name, engine.manager(which));
  addClassShims(engine);
  globals.set("QNCast", field(globals.get("tovela"), "cast"));
}

}  // namespace kx::engine
