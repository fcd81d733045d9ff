#pragma once
#include <functional>
#include <memory>
#include <utility>

#include "platform/time/Lifetime.h"

namespace kx {

// A function and its owner: calling it does nothing once the owner has gone, or while there is no function. During the
// call the function stays whole, whatever it ends: the owner, the place where the callback is kept, or both.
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
  explicit operator bool() const { return m_held && m_held->owner.on(); }  // somebody would hear
  friend bool operator==(const Callback& a, const Callback& b) { return a.m_held == b.m_held; }

 private:
  struct Held {
    LifeSign owner;
    Function function;
  };
  std::shared_ptr<const Held> m_held;
};

}  // namespace kx
