#pragma once
#include <array>
#include <optional>
#include <utility>

#include "engine_script_support/script/calls.h"

// Makes functions for scripts out of C++ ones. Arguments are tested and converted; those beyond the last are ignored.
// A value of the six types is read by its components, so that whatever has them will do; where a table is only read,
// such a value is one. A parameter `Args` takes all that are left, an `Any` takes whatever comes, an `std::optional`
// may be missing. A pair or an array comes back as so many results, a reference as the receiver itself.
namespace kx::engine {
namespace binding {

template <class T>
constexpr bool isOptional = false;
template <class T>
constexpr bool isOptional<std::optional<T>> = true;
template <class T>
constexpr bool isShared = false;
template <class T>
constexpr bool isShared<std::shared_ptr<T>> = true;

[[noreturn]] void throwWrongArgument(std::size_t index, std::string_view expected, const Any& got);
double toNumber(const Any& argument, std::size_t index);
int toWhole(const Any& argument, std::size_t index);
std::string toString(const Any& argument, std::size_t index);

// Made for a value of the six types, it lasts as long as the call.
struct TableToRead {
  TableRef held;
  operator const Table&() const { return *held; }
};
TableToRead toTable(const Any& argument, std::size_t index);

template <class T>
T& toReference(const Any& argument, std::size_t index) {
  const std::shared_ptr<T> held = argument.share<T>();
  if (!held) throwWrongArgument(index, "another object", argument);
  return *held;  // the argument keeps it
}

template <class Parameter>
decltype(auto) argumentAt(Args all, std::size_t index) {
  using T = std::remove_cvref_t<Parameter>;
  static const Any Missing;
  const Any& argument = index < all.size() ? all[index] : Missing;
  if constexpr (std::same_as<T, Args>) {
    return all.subspan(std::min(index, all.size()));
  } else if constexpr (std::same_as<T, Any>) {
    return Any(argument);
  } else if constexpr (std::same_as<T, bool>) {
    return argument.isTrue();
  } else if constexpr (std::same_as<T, double>) {
    return toNumber(argument, index);
  } else if constexpr (std::same_as<T, int>) {
    return toWhole(argument, index);
  } else if constexpr (std::same_as<T, std::string> || std::same_as<T, std::string_view>) {
    return toString(argument, index);
  } else if constexpr (isOptional<T>) {
    return argument.isNil() ? T() : T(argumentAt<typename T::value_type>(all, index));
  } else if constexpr (isShared<T>) {
    T shared = argument.share<typename T::element_type>();
    if (!shared && !argument.isNil()) throwWrongArgument(index, "another object", argument);
    return shared;
  } else if constexpr (ValueType<T> && (!std::is_lvalue_reference_v<Parameter> ||
                                        std::is_const_v<std::remove_reference_t<Parameter>>)) {
    return read<T>(argument);
  } else if constexpr (std::same_as<Parameter, const Table&>) {
    return toTable(argument, index);
  } else {
    return (toReference<T>(argument, index));
  }
}

template <class R>
Results resultsOf(R&& result, Args arguments) {
  using T = std::remove_cvref_t<R>;
  if constexpr (std::same_as<T, Results>)
    return std::forward<R>(result);
  else if constexpr (std::is_lvalue_reference_v<R> && !std::is_const_v<std::remove_reference_t<R>>)
    return {arguments.front()};
  else if constexpr (isOptional<T>)
    return result ? Results{Any(*result)} : Results();
  else if constexpr (requires { std::tuple_size<T>::value; })
    return std::apply([](const auto&... each) { return Results{Any(each)...}; }, result);
  else
    return {Any(std::forward<R>(result))};
}

template <class R, class... P, std::size_t... I>
Results callWith(const std::function<R(P...)>& inner, Args arguments, std::index_sequence<I...>) {
  try {
    if constexpr (std::is_void_v<R>) {
      inner(argumentAt<P>(arguments, I)...);
      return {};
    } else {
      return resultsOf<R>(inner(argumentAt<P>(arguments, I)...), arguments);
    }
  } catch (const std::logic_error& error) {  // what the plain types refuse
    throw ScriptError(error.what());
  }
}

template <class R, class... P>
FunctionRef wrap(std::function<R(P...)> inner) {
  return std::make_shared<Function>(Function{[inner = std::move(inner)](Args arguments) {
    return callWith(inner, arguments, std::index_sequence_for<P...>());
  }});
}

}  // namespace binding

template <class F>
FunctionRef function(F inner) {
  return binding::wrap(std::function(std::move(inner)));
}
template <class R, class T, class... P>
FunctionRef function(R (T::*method)(P...)) {
  return binding::wrap(std::function<R(T&, P...)>(method));
}
template <class R, class T, class... P>
FunctionRef function(R (T::*method)(P...) const) {
  return binding::wrap(std::function<R(const T&, P...)>(method));
}

}  // namespace kx::engine
