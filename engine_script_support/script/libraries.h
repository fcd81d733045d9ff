#pragma once
#include "engine_script_support/script/Table.h"

// What scripts find by name. Each adds its functions to `globals`, or to a table in there that may exist already.
namespace kx::engine {

struct Conversions;
using Print = std::function<void(std::string_view line)>;

// Calling one of the six types makes a value; their functions take the value first. The conversions must outlive the
// table.
void addValueTypes(Table& globals, const Conversions& conversions);

// The tests of kinds and the products in `math`, and the functions that work on all value types.
void addMath(Table& globals);

// Lets `XG_CastRay` of the engine give its two points or fill two vectors. The engine's own stays `__XG_CastRay__`.
// Doing it again changes nothing. The function must not be called after the end of the table.
void addCastRay(Table& globals, Print print);

void addStrings(Table& globals);
void addTables(Table& globals, Print print);

}  // namespace kx::engine
