#pragma once
#include <optional>

#include "engine_script_support/script/EngineObject.h"

// What scripts do with values: read a field, write one, call.
namespace kx::engine {

inline Any firstOf(const Results& results) { return results.empty() ? Any() : results.front(); }

// A number, or a text that is one.
std::optional<double> numberFrom(const Any& value);

// A component, "m" (a copy of all), "XType", an entry of a table or a field of an object. What has no fields throws.
Any field(const Any& record, std::string_view name);
void setField(const Any& record, std::string_view name, const Any& value);

// A record read by its components, whatever its kind; throws where a component is no number.
template <ValueType T>
T read(const Any& record);

// The table itself, or a new one with the components of a value. Null for all else.
TableRef asTable(const Any& record);

Results call(const Any& function, Args arguments);
// A function by its path, such as "math.isVec3".
Results call(const Table& globals, std::string_view path, const std::vector<Any>& arguments);

// As a script reads record.name. What values and texts lack themselves their types have, which are among the globals.
Any member(const Table& globals, const Any& record, std::string_view name);
Results callMethod(const Table& globals, const Any& self, std::string_view name, Args arguments);

}  // namespace kx::engine
