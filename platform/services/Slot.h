#pragma once
#include <functional>
#include <memory>
#include <utility>

#include "platform/time/Lifetime.h"

namespace kx {

// One place for one listener; a new listener takes the place of the last:
//   channel.onReceive(m_life, [this](const Value& packet) { sort(packet); });
// The kind's own side calls `fire`. The listener may clear or fill the slot, or destroy the slot's owner, meanwhile.
template <class... Args>
class Slot {
 public:
  using Handler = std::function<void(Args...)>;

  void operator()(const LifeSign& owner, Handler handler) {
    m_listener = std::make_shared<const Listener>(Listener{owner, std::move(handler)});
  }
  void clear() { m_listener.reset(); }
  bool heard() const { return m_listener && m_listener->owner.on() && m_listener->handler; }

  template <class... Given>
  void fire(Given&&... arguments) const {
    const auto listener = m_listener;
    if (listener && listener->owner.on() && listener->handler) listener->handler(std::forward<Given>(arguments)...);
  }

 private:
  struct Listener {
    LifeSign owner;
    Handler handler;
  };
  std::shared_ptr<const Listener> m_listener;
};

}  // namespace kx
