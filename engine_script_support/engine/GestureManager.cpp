/*
 * Keeps callbacks in one list for each gesture type, inside the script table xui.GestureManager,
 * and runs those for clicks when the engine reports one. The methods of the class and the
 * functions in the table share the same helpers and the same lists, so either side can remove what
 * the other added. The first On adds a listener to the engine's events; a click then goes from it
 * to _onClick in the table and on to dispatchClick. An entry is a table with the callback as cb
 * and its owner as obj.
 */
#include "engine_script_support/engine/GestureManager.h"

#include "engine_script_support/script/bind.h"
#include "engine_script_support/script/tablib.h"

namespace kx::engine {
namespace {

constexpr std::pair<const char*, const char*> Types[] = {
    {"CLICK", GestureManager::CLICK},
    {"TOUCH_MOVE", GestureManager::TOUCH_MOVE},
    {"TOUCH_PINCH", GestureManager::TOUCH_PINCH},
    {"DOUBLE_TOUCH_MOVE", GestureManager::DOUBLE_TOUCH_MOVE},
    {"TOUCH_ROTATE_EVENT", GestureManager::TOUCH_ROTATE_EVENT},
};

// Null as long as there is no list, before the first On for the type and again after Clear, so
// callers must check.
TableRef listOf(const Table& registry, const std::string& type) { return registry.own(type).share<Table>(); }

// A callback may remove others meanwhile; those are left out, and new ones wait for the next click.
void dispatchClick(const Table& registry, const Any& argument, const Print& warn) {
  const TableRef clicks = listOf(registry, GestureManager::CLICK);
  if (!clicks) return;
  // Walks a copy, because On and Off within a callback change the list itself.
  for (const Any& entry : std::vector(clicks->items())) {
    // Looked up anew for each entry: Clear drops the list and a later On makes another. If the
    // first callback removes b and adds it again, the old entry of b is no longer found here, and
    // the new one isn't in the copy, so b stays silent for this click.
    const TableRef current = listOf(registry, GestureManager::CLICK);
    if (current && tablib::indexof(*current, entry))
      runCallback(warn, [&] { call(field(entry, "cb"), std::array{field(entry, "obj"), argument}); });
  }
}

// Used in place of the warning function: the error climbs out of dispatchClick to the callback
// that sent the click, and the entries after the failing one aren't reached.
void throwError(std::string_view error) { throw ScriptError(std::string(error)); }

void listen(Host3DEngine& engine, Table& registry) {
  const TableRef xui = tableAt(*engine.globals, "xui");
  // The stored listener doubles as the mark that listening has begun. Without this check each On
  // would add another listener, and one click would run the callbacks several times.
  if (!xui->get("_glister").isNil()) return;
  const Any type = field(engine.globals->get("qn"), "GestureEventListenerV1");
  const auto listener = std::make_shared<EventListener>(type.share<Table>());
  listener->on(GestureClick, [weak = registry.weak_from_this()](const Any&, const Any& argument) {
    // _onClick is looked up at each click, so a script that replaces it is heard at once. The weak
    // pointer keeps the listener from holding the registry alive.
    if (const TableRef kept = weak.lock()) call(kept->get("_onClick"), std::array{argument});
  });
  engine.events->add(listener);
  xui->set("_glister", listener);
}

void add(Table& registry, const std::string& type, const Any& callback, const Any& owner) {
  const Any kept = registry.own(type);
  // The lists share the table with its functions and constants. On("Off") would overwrite a
  // function, and On("CLICK") a constant, whose value click_action is the real type. A name not
  // yet in use, such as "shake", simply gets a list.
  if (!kept.isNil() && !kept.as<Table>()) throw ScriptError("'" + type + "' is no type of gesture");
  // Positions count from one, so the place after the last is the size plus one.
  tableAt(registry, type)
      ->set(tableAt(registry, type)->items().size() + 1, makeTable({{"cb", callback}, {"obj", owner}}));
}

void removeLast(const Table& registry, const std::string& type, const Any& callback) {
  const TableRef list = listOf(registry, type);
  if (!list) return;
  const std::vector<Any>& entries = list->items();
  const auto last =
      std::find_if(entries.rbegin(), entries.rend(), [&](const Any& entry) { return field(entry, "cb") == callback; });
  // The entry is copied first, since last points into the very vector that the removal changes.
  // With one callback entered for the owners 1 and 3, in this order, the entry for 3 goes.
  if (last != entries.rend()) tablib::removebyvalue(*list, Any(*last), true);
}

void removeOwner(const Table& registry, const Any& owner) {
  // Goes by the fixed list of types, so entries under a name like "shake" stay.
  for (const auto& [name, type] : Types) {
    const TableRef list = listOf(registry, type);
    if (!list) continue;
    std::vector<Any> left = list->items();
    std::erase_if(left, [&](const Any& entry) { return field(entry, "obj") == owner; });
    list->setItems(std::move(left));
  }
}

void clear(Table& registry) {
  // Drops the lists rather than emptying them; the next On makes new ones. The engine's listener
  // stays, and a click finds no list meanwhile.
  for (const auto& [name, type] : Types) registry.set(type, {});
}

}  // namespace

GestureManager::GestureManager(Host3DEngine& engine)
    : m_engine(engine), m_registry(tableAt(*tableAt(*engine.globals, "xui"), "GestureManager")) {
  for (const auto& [name, type] : Types) m_registry->set(name, type);
  // The function lies in the registry, so a strong pointer to it in here would form a cycle and
  // neither would be freed.
  m_registry->set("On", function([&engine, weak = std::weak_ptr(m_registry)](Table& self, const std::string& type,
                                                                             const Any& callback, const Any& owner) {
                    if (const TableRef registry = weak.lock()) listen(engine, *registry);
                    add(self, type, callback, owner);
                  }));
  m_registry->set("Off", function([](const Table& self, const Any& first, const Any& callback) {
                    // One script function serves both forms of Off: a table or an engine object is
                    // an owner, anything else is read as the type, with the callback after it.
                    const bool isOwner = plainKind(first) == "table" || first.as<EngineObject>();
                    if (isOwner) return removeOwner(self, first);
                    removeLast(self, toText(first), callback);
                  }));
  m_registry->set("Clear", function(clear));
  m_registry->set("_onClick",
                  function([&engine, weak = std::weak_ptr(m_registry), runs = false](const Any& argument) mutable {
                    const TableRef registry = weak.lock();
                    if (!registry) return;
                    // A callback may send a click on to all. It hears of their errors itself: two that do so without
                    // end would else take turns for ages.
                    if (runs) return dispatchClick(*registry, argument, throwError);
                    // While this is set, a click sent on from within a callback takes the branch
                    // above. Its error reaches the outer callback, and the outer dispatch warns of
                    // it once for each of its own entries.
                    runs = true;
                    dispatchClick(*registry, argument, engine.warn);
                    runs = false;
                  }));
}

void GestureManager::On(const std::string& type, const Any& callback, const Any& owner) {
  listen(m_engine, *m_registry);
  add(*m_registry, type, callback, owner);
}

void GestureManager::Off(const std::string& type, const Any& callback) { removeLast(*m_registry, type, callback); }
void GestureManager::Off(const Any& owner) { removeOwner(*m_registry, owner); }
void GestureManager::Clear() { clear(*m_registry); }

}  // namespace kx::engine
