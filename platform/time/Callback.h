#pragma once
#include <functional>
#include <memory>
#include <utility>

#include "platform/time/Lifetime.h"

namespace kx {

// A function and its owner: a call does nothing when the owner has gone, or when there is no function. The function
// stays whole during its call, even if it ends its owner, or the place where the callback is kept.
template <class... Args>
class Callback {
 public:
  using Function = std::function<void(Args...)>;

  Callback() = default;
  Callback(const LifeSign& owner, Function function) {
    if (function) m_held = std::make_shared<const Held>(Held{owner, std::move(function)});
  }

  void operator()(Args... arguments) const {
    const std::shared_ptr<const Held> held = m_held;
    if (held && held->owner.on()) held->function(std::forward<Args>(arguments)...);
  }
  explicit operator bool() const { return m_held && m_held->owner.on(); }  // a call would reach its function
  friend bool operator==(const Callback& a, const Callback& b) { return a.m_held == b.m_held; }

 private:
  struct Held {
    LifeSign owner;
    Function function;
  };
  std::shared_ptr<const Held> m_held;
};

}  // namespace kx
