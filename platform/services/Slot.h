#pragma once
#include <functional>
#include <utility>

#include "platform/time/Callback.h"

namespace kx {

// One place for one listener; a new listener takes the place of the last:
//   channel.onReceive(m_life, [this](const Value& packet) { sort(packet); });
// The owner of the slot calls `fire`. The listener may clear or fill the slot, or destroy that owner, meanwhile.
template <class... Args>
class Slot {
 public:
  using Handler = std::function<void(Args...)>;

  void operator()(const LifeSign& owner, Handler handler) { m_listener = {owner, std::move(handler)}; }
  void clear() { m_listener = {}; }
  bool heard() const { return bool(m_listener); }

  template <class... Given>
  void fire(Given&&... arguments) const {
    m_listener(std::forward<Given>(arguments)...);
  }

 private:
  Callback<Args...> m_listener;
};

}  // namespace kx
