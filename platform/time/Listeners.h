#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "platform/time/Lifetime.h"

namespace kx {

// Any number of listeners, called in order of registration, each as long as its owner lives. A listener may join,
// leave or destroy this list meanwhile: those that leave are skipped, those that join hear the next news.
template <class... Args>
class Listeners {
 public:
  using Handler = std::function<void(Args...)>;

  void add(const LifeSign& owner, Handler handler) {
    auto now = std::make_shared<std::vector<Entry>>();
    if (m_entries) {
      std::copy_if(m_entries->begin(), m_entries->end(), std::back_inserter(*now), [](const Entry& e) { return e.owner.on(); });
    }
    now->push_back({owner, std::move(handler)});
    m_entries = std::move(now);
  }
  void clear() { m_entries.reset(); }

  void tell(Args... args) const {
    const auto entries = m_entries;
    if (!entries) return;
    for (const Entry& entry : *entries) {
      if (entry.owner.on()) entry.handler(args...);
    }
  }
  bool heard() const {
    return m_entries && std::any_of(m_entries->begin(), m_entries->end(), [](const Entry& e) { return e.owner.on(); });
  }

 private:
  struct Entry {
    LifeSign owner;
    Handler handler;
  };
  std::shared_ptr<const std::vector<Entry>> m_entries;
};

}  // namespace kx
