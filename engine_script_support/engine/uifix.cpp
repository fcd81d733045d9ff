/*
 * Puts older spellings and a few additions over the engine's view classes, directly on their class
 * tables. Classes below find them too, because each falls back on the table of the class above it.
 * An alias holds the function or number found while this runs, so replacing the original later
 * leaves the alias as it was.
 */
#include "engine_script_support/engine/patches.h"
#include "engine_script_support/host/Host3DEngine.h"
#include "engine_script_support/script/bind.h"

namespace kx::engine {
namespace {

// The view keeps its delegate alive.
void keepDelegate(Table& view, const char* setter) {
  // The engine's setter is fetched before the new one takes its name; looked up during the call,
  // it would be the wrapper itself and never end.
  view.set(setter, function([own = view.get(setter)](Args arguments) {
             if (!arguments.empty()) setField(arguments[0], "_m_delegate", arguments.size() > 1 ? arguments[1] : Any());
             return call(own, arguments);
           }));
}

}  // namespace

void applyUifix(Host3DEngine& engine) {
  const Any manager = engine.manager(Manager::Ui);
  engine.globals->set("g_pIXUIManager", manager);
  engine.type("UiManager").set("GetGlobal", function([&engine] { return engine.manager(Manager::Ui); }));

  keepDelegate(engine.type("VirtualListView"), "SetVirtualListDelegate");
  keepDelegate(engine.type("DynamicListView"), "SetDynamicListDelegate");
  keepDelegate(engine.type("EditBox"), "SetDelegate");

  Table& node = engine.type("UiNode");
  // So "GetChildByName" gives GetChildByNameRecrusive, the same function as
  // GetChildByNameRecursive.
  for (const std::string lookup : {"GetAllChildByName", "GetAllChildByGUID", "GetChildByName", "GetChildByGUID",
                                   "GetProtectedChildByName", "GetProtectedChildByGUID"})
    node.set(lookup + "Recrusive", node.get(lookup + "Recursive"));

  Table& widget = engine.type("UiWidget");
  for (const auto& [alias, phase] : {std::pair{"XUI_BEGAN", "TOUCH_BEGAN"},
                                     {"XUI_MOVE", "TOUCH_MOVED"},
                                     {"XUI_MOVED", "TOUCH_MOVED"},
                                     {"XUI_ENDED", "TOUCH_ENDED"},
                                     {"XUI_CANCELED", "TOUCH_CANCELED"}})
    widget.set(alias, widget.get(phase));

  Table& label = engine.type("UiLabel");
  label.set("SetHAlignMent", label.get("SetHAlignment"));
}

}  // namespace kx::engine
