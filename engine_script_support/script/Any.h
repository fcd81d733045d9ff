#pragma once
#include <concepts>
#include <functional>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "engine_script_support/values/XMATRIX4.h"
#include "engine_script_support/values/XQUATERNION.h"

namespace kx::engine {

class Any;
class EngineObject;
class Table;

using Args = std::span<const Any>;
using Results = std::vector<Any>;  // often one; none means "no value"

// Two functions are the same only when they are one.
struct Function {
  std::function<Results(Args)> call;
};
using FunctionRef = std::shared_ptr<Function>;

// What a script did wrong, in the words that it is told.
struct ScriptError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

template <class T>
concept ValueType = requires {
  T::XType;
}
&&std::is_trivially_copyable_v<T>;

// What a script can hold. Truth values, numbers and texts are copied; everything else is shared, so that whoever holds
// a vector sees what others write into it.
class Any {
  // Tables and objects of the engine are kept as what they derive from.
  template <class T>
  static auto keptType() {
    if constexpr (std::derived_from<T, Table>)
      return std::type_identity<Table>();
    else if constexpr (std::derived_from<T, EngineObject>)
      return std::type_identity<EngineObject>();
    else
      return std::type_identity<T>();
  }
  template <class T>
  using Kept = typename decltype(keptType<T>())::type;

 public:
  using Kinds =
      std::variant<std::monostate, bool, double, std::string, std::shared_ptr<XVECTOR2>, std::shared_ptr<XVECTOR3>,
                   std::shared_ptr<XVECTOR4>, std::shared_ptr<XMATRIX3>, std::shared_ptr<XMATRIX4>,
                   std::shared_ptr<XQUATERNION>, std::shared_ptr<Table>, FunctionRef, std::shared_ptr<EngineObject>>;

  Any() = default;
  Any(std::same_as<bool> auto truth) : m_value(truth) {}
  template <class Number>
  requires(std::is_arithmetic_v<Number> && !std::same_as<Number, bool>) Any(Number number) : m_value(double(number)) {}
  Any(std::string text) : m_value(std::move(text)) {}
  Any(std::string_view text) : m_value(std::string(text)) {}
  Any(const char* text) : m_value(std::string(text)) {}
  template <ValueType T>
  Any(const T& value) : m_value(std::make_shared<T>(value)) {}
  template <class T>
  Any(std::shared_ptr<T> shared) {
    if (shared) m_value = std::shared_ptr<Kept<T>>(std::move(shared));
  }

  bool isNil() const { return m_value.index() == 0; }
  bool isTrue() const { return !isNil() && m_value != Kinds(false); }
  const Kinds& kinds() const { return m_value; }

  // What it holds, if it is a T; else null.
  template <class T>
  auto as() const {
    if constexpr (std::same_as<T, bool> || std::same_as<T, double> || std::same_as<T, std::string>)
      return std::get_if<T>(&m_value);
    else
      return share<T>().get();
  }
  template <class T>
  std::shared_ptr<T> share() const {
    const auto* kept = std::get_if<std::shared_ptr<Kept<T>>>(&m_value);
    if constexpr (std::same_as<T, Kept<T>>)
      return kept ? *kept : nullptr;
    else
      return kept ? std::dynamic_pointer_cast<T>(*kept) : nullptr;
  }

 private:
  Kinds m_value;
};

// Values of one type are equal when their components are; tables, functions and objects only to themselves.
bool operator==(const Any& a, const Any& b);

std::string typeName(const Any& value);   // "number", "nil", ...; the tag of a record that has one
std::string plainKind(const Any& value);  // the same, but any record is a "table"
std::string toText(const Any& value);

template <class T>
bool isKind(const Any& value) {
  if constexpr (std::same_as<T, double>)
    return value.as<double>();
  else
    return value.as<T>() || (value.as<Table>() && typeName(value) == T::XType);
}

}  // namespace kx::engine
