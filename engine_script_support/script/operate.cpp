#include "engine_script_support/script/operate.h"

#include <cmath>
#include <optional>

#include "engine_script_support/script/calls.h"

namespace kx::engine {
namespace {

// What stands on one side: a number, one of the six types, or anything else.
struct Other {};
using Operand = std::variant<Other, double, XVECTOR2, XVECTOR3, XVECTOR4, XMATRIX3, XMATRIX4, XQUATERNION>;

template <class T>
bool take(Operand& operand, const Any& value) {
  if (!isKind<T>(value)) return false;
  if constexpr (std::same_as<T, double>)
    operand = *value.as<double>();
  else
    operand = read<T>(value);
  return true;
}

template <std::size_t... I>
Operand operandOf(const Any& value, std::index_sequence<I...>) {
  Operand operand;
  (take<std::variant_alternative_t<I + 1, Operand>>(operand, value) || ...);
  return operand;
}
Operand operandOf(const Any& value) {
  return operandOf(value, std::make_index_sequence<std::variant_size_v<Operand> - 1>());
}

// A pair fits when its plain types have the operator.
template <class L, class R>
std::optional<Any> apply(const L& left, char sign, const R& right) {
  if constexpr (requires { left + right; })
    if (sign == '+') return left + right;
  if constexpr (requires { left - right; })
    if (sign == '-') return left - right;
  if constexpr (requires { left* right; })
    if (sign == '*') return left * right;
  if constexpr (requires { left / right; })
    if (sign == '/') return left / right;
  if constexpr (requires { rotated(left, right); })
    if (sign == '^') return rotated(left, right);
  if constexpr (std::same_as<L, double> && std::same_as<R, double>)
    if (sign == '^') return std::pow(left, right);
  return {};
}

// A table that only calls itself a vector has no operators of its own.
bool hasOperators(const Any& value) { return !value.as<Table>() && plainKind(value) == "table"; }

[[noreturn]] void throwNoArithmetic(const Any& left, const Any& right) {
  throw ScriptError("attempt to perform arithmetic on a " + plainKind(left.as<double>() ? right : left) + " value");
}

// On the left of a sum, a difference or a quotient these two take whatever has the components.
std::optional<Any> leftByFields(const Any& left, char sign, const Any& right) {
  if (sign != '+' && sign != '-' && sign != '/') return {};
  if (const XVECTOR3* b = right.as<XVECTOR3>()) return apply(read<XVECTOR3>(left), sign, *b);
  if (const XVECTOR4* b = right.as<XVECTOR4>()) return apply(read<XVECTOR4>(left), sign, *b);
  return {};
}

Any operateOn(const Any& left, char sign, const Any& right) {
  const bool areNumbers = left.as<double>() && right.as<double>();
  if (!areNumbers && !hasOperators(left) && !hasOperators(right)) throwNoArithmetic(left, right);
  // The left side decides; what has no operators leaves it to the right side.
  const bool isMatrix3 = (hasOperators(left) ? left : right).as<XMATRIX3>();
  if (isMatrix3 && sign != '*') throwNoArithmetic(left, right);
  if (!hasOperators(left))
    if (const auto result = leftByFields(left, sign, right)) return *result;

  const auto result =
      std::visit([sign](const auto& a, const auto& b) { return apply(a, sign, b); }, operandOf(left), operandOf(right));
  if (result) return *result;
  if (isMatrix3) return {};
  throw ScriptError("Illegal operation: " + typeName(left) + " " + sign + " " + typeName(right));
}

}  // namespace

Any operate(const Any& left, char sign, const Any& right) {
  try {
    return operateOn(left, sign, right);
  } catch (const std::domain_error& error) {  // a point that goes to infinity
    throw ScriptError(error.what());
  }
}

}  // namespace kx::engine
