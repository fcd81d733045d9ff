/*
 * Adds functions to the tovela table that read and write an object's fields by name, and one that
 * lets a class take over the functions of another whose object it keeps in a field. Such an
 * inherited function is a small forwarder, so each object needs that field set before the function
 * is called on it.
 */
#include "engine_script_support/engine/patches.h"
#include "engine_script_support/host/Host3DEngine.h"
#include "engine_script_support/script/bind.h"

namespace kx::engine {
namespace {

constexpr std::size_t MostArguments = 10;  // the object among them

// Calls the function of the same name on the object that is kept in the first argument.
FunctionRef forwardTo(const Any& key, const std::string& property) {
  return function([key, property](Args arguments) -> Results {
    if (arguments.empty() || arguments.size() > MostArguments) return {};
    // A copy, because the object in front is exchanged for the embedded one, which thus becomes
    // the callee's self. The function is looked up at each call, so one that is replaced later on
    // the embedded object takes effect.
    std::vector<Any> forwarded(arguments.begin(), arguments.end());
    forwarded[0] = field(arguments[0], property);
    return call(field(forwarded[0], toText(key)), forwarded);
  });
}

void inherit(const TableRef& subClass, const TableRef& superClass, const Any& property) {
  if (!subClass || !superClass || !superClass->behaviour || !superClass->behaviour->fallback) return;
  // Only what the superclass falls back on is copied, not what was set on its own table. A
  // function that the subclass already finds, by itself or through its fallback, wins.
  for (const auto& [key, value] : superClass->behaviour->fallback->entries())
    if (value.as<Function>() && subClass->get(key).isNil()) subClass->set(key, forwardTo(key, toText(property)));
}

}  // namespace

void applyQnvelaFix(Host3DEngine& engine) {
  const TableRef tovela = tableAt(*engine.globals, "tovela");
  // The engine is held by reference, so these functions must not be called after it is gone; its
  // print may be exchanged at any time.
  const auto complain = [&engine](const std::string& function, const Any& fieldName) {
    engine.print("tovela." + function + ", field name not found!\t" + toText(fieldName));
  };
  tovela->set("getObjectField", function([complain](const Any& object, const Any& fieldName) -> Any {
                if (!object.isNil() && !fieldName.isNil()) return field(object, toText(fieldName));
                complain("getObjectField", fieldName);
                return {};
              }));
  tovela->set("setObjectField", function([complain](const Any& object, const Any& fieldName, const Any& value) {
                if (!object.isNil() && !fieldName.isNil()) return setField(object, toText(fieldName), value);
                complain("setObjectField", fieldName);
              }));
  const FunctionRef registerClasses = function(inherit);
  tovela->set("QNMultipleInheritanceRegister", registerClasses);
  engine.globals->set("QNMultipleInheritanceRegister", registerClasses);
}

}  // namespace kx::engine
