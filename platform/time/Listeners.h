#pragma once
#include <algorithm>
#include <functional>
#include <iterator>
#include <memory>
#include <utility>
#include <vector>

#include "platform/time/Callback.h"

namespace kx {

// Any number of listeners, called in order of registration, each as long as its owner lives. During a call a listener
// may join, leave or destroy this list: those that leave are skipped, those that join hear the next call.
template <class... Args>
class Listeners {
 public:
  using Handler = std::function<void(Args...)>;

  void add(const LifeSign& owner, Handler handler) {
    auto now = std::make_shared<All>();
    if (m_all) std::ranges::copy_if(*m_all, std::back_inserter(*now), lives);
    now->emplace_back(owner, std::move(handler));
    m_all = std::move(now);
  }
  void clear() { m_all.reset(); }

  void tell(Args... args) const {
    const std::shared_ptr<const All> all = m_all;
    if (!all) return;
    for (const Callback<Args...>& each : *all) each(args...);
  }
  bool heard() const { return m_all && std::ranges::any_of(*m_all, lives); }

 private:
  using All = std::vector<Callback<Args...>>;
  static bool lives(const Callback<Args...>& callback) { return bool(callback); }
  std::shared_ptr<const All> m_all;
};

}  // namespace kx
