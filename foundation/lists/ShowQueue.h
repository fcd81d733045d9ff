#pragma once
#include <deque>
#include <functional>
#include <utility>

namespace kx {

// Things that are shown one after another. Whoever shows one says when it is over.
template <class Item>
class ShowQueue {
 public:
  explicit ShowQueue(std::function<void(const Item& item)> show) : m_show(std::move(show)) {}

  void add(Item item) {
    m_waiting.push_back(std::move(item));
    goOn();
  }
  // Before all that wait; what is on the screen stays.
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
    if (m_shows || m_waiting.empty()) return;
    m_shows = true;
    const Item next = std::move(m_waiting.front());
    m_waiting.pop_front();
    m_show(next);
  }

  const std::function<void(const Item&)> m_show;
  std::deque<Item> m_waiting;
  bool m_shows = false;
};

}  // namespace kx
