#pragma once
#include <algorithm>
#include <cstddef>
#include <deque>
#include <functional>
#include <utility>

namespace kx {

// Shows things one after another: `over` says that the one on the screen has ended. When too many wait, the oldest is
// dropped, except those that a user has paid for.
template <class Item>
class ShowQueue {
 public:
  using IsPaid = bool (*)(const Item& item);
  explicit ShowQueue(std::function<void(const Item& item)> show, std::size_t most = 10, IsPaid isPaid = nullptr)
      : m_show(std::move(show)), m_most(most), m_isPaid(isPaid) {}

  void add(Item item) {
    m_waiting.push_back(std::move(item));
    goOn();
  }
  // Goes before all that wait; what is on the screen stays.
  void addFirst(Item item) {
    m_waiting.push_front(std::move(item));
    goOn();
  }
  void over() {
    m_shows = false;
    goOn();
  }

 private:
  void goOn() {
    if (m_waiting.size() > m_most + !m_shows) dropOldest();
    if (m_shows || m_waiting.empty()) return;
    m_shows = true;
    const Item next = std::move(m_waiting.front());
    m_waiting.pop_front();
    m_show(next);
  }

  void dropOldest() {
    const auto free =
        std::ranges::find_if(m_waiting, [this](const Item& item) { return !m_isPaid || !m_isPaid(item); });
    if (free != m_waiting.end()) m_waiting.erase(free);
  }

  const std::function<void(const Item&)> m_show;
  const std::size_t m_most;
  const IsPaid m_isPaid;
  std::deque<Item> m_waiting;
  bool m_shows = false;
};

}  // namespace kx
