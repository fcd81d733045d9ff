#pragma once
#include <concepts>
#include <functional>
#include <initializer_list>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>

#include "platform/Host.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {

// Fills the operations of services that only the phone app has. Each call is reported through `Host::onCall`, then
// answered; without an answer of its own an operation gives the neutral one.
//
//   const Offer offer(host);
//   offer(host.wolf.vibrate, "wolf.vibrate kind");
//   offer(host.wolf.homeBarHeight, "wolf.homeBarHeight", [&host] { return host.system.homeBarHeight; });
//
// The first word names the call. The others name its arguments in a map, as far as they can be told: owners, views and
// callbacks can't. Without such names the arguments are the one record that the operation takes, or an empty map.
class Offer {
 public:
  explicit Offer(Host& host) : m_host(host) {}

  template <class R>
  struct Neutral {
    R operator()() const { return R(); }
  };

  template <class R, class... Args, class Answer = Neutral<R>>
  void operator()(std::function<R(Args...)>& operation, std::string_view call, Answer answer = {}) const {
    operation = [&host = m_host, call, answer = std::move(answer)](Args... args) mutable -> R {
      if (host.onCall) report(host, call, {told(args)...});
      if constexpr (std::invocable<Answer&, Args...>) {
        return answer(std::forward<Args>(args)...);
      } else {
        return answer();
      }
    };
  }

  // For a call that is no operation of a service.
  static void report(const Host& host, std::string_view call, std::initializer_list<std::optional<Value>> arguments);

 private:
  template <class T>
  static std::optional<Value> told(const T& argument) {
    if constexpr (std::is_enum_v<T>) {
      return Value(std::int64_t(argument));
    } else if constexpr (std::is_constructible_v<Value, const T&>) {
      return Value(argument);
    } else {
      return std::nullopt;
    }
  }

  Host& m_host;
};

// Gives an answer on the next turn, unless the owner has gone by then.
template <class Callback, class... Values>
void answerLater(Host& host, const LifeSign& owner, Callback callback, Values... values) {
  if (callback)
    host.loop.post(owner, [callback = std::move(callback), ... values = std::move(values)] { callback(values...); });
}

}  // namespace kx
