/*
 * Turns script arguments into plain C++ values and throws a `ScriptError` that names the argument
 * when one doesn't fit; indices count from 0 here but from 1 in the message.
 */
#include "engine_script_support/script/bind.h"

#include "engine_script_support/values/text.h"

namespace kx::engine::binding {

void throwWrongArgument(std::size_t index, std::string_view expected, const Any& got) {
  throw ScriptError("bad argument #" + std::to_string(index + 1) + " (" + std::string(expected) + " expected, got " +
                    typeName(got) + ")");
}

double toNumber(const Any& argument, std::size_t index) {
  const std::optional<double> number = numberFrom(argument);
  if (!number) throwWrongArgument(index, "number", argument);
  return *number;
}

int toWhole(const Any& argument, std::size_t index) {
  const double number = toNumber(argument, index);
  // Written as a negated test so that NaN, which fails every comparison, is refused too. A
  // fraction passes and is cut towards zero: 2.9 gives 2, -2.9 gives -2.
  if (!(std::abs(number) <= std::numeric_limits<int>::max())) throwWrongArgument(index, "whole number", argument);
  return int(number);
}

TableToRead toTable(const Any& argument, std::size_t index) {
  TableRef table = asTable(argument);
  if (!table) throwWrongArgument(index, "table", argument);
  return {std::move(table)};
}

std::string toString(const Any& argument, std::size_t index) {
  if (!argument.as<double>() && !argument.as<std::string>()) throwWrongArgument(index, "string", argument);
  return toText(argument);
}

}  // namespace kx::engine::binding
