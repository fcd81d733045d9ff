#pragma once
#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "platform/values/Value.h"

namespace kx {

class Watcher;

// Knows which watchers read something, and wakes them when it changes.
class Readers {
 public:
  Readers() = default;
  ~Readers();
  Readers(const Readers&) = delete;
  Readers& operator=(const Readers&) = delete;

  static bool isAsked() { return s_reading != nullptr; }  // a watcher is reading just now
  void read() const {
    if (s_reading) record();
  }
  void wake() const {
    if (!m_watchers.empty()) wakeAll();
  }

 private:
  friend class Watcher;
  void record() const;
  void wakeAll() const;

  // The watcher whose getter is running on this thread: a mark on the call stack, not state.
  static thread_local Watcher* s_reading;
  mutable std::vector<Watcher*> m_watchers;
};

// Writes that belong together: watchers run after the last of them, each once.
void writeTogether(const std::function<void()>& writes);

// One value that views follow. Reading it inside a watcher's getter is all it takes to be told of changes; a write
// runs the callbacks of all watchers before it returns. Writing an equal value, or the very same record, is silent.
template <class T>
class Cell {
 public:
  Cell() = default;
  explicit Cell(T value) : m_value(std::move(value)) {}

  const T& get() const {
    m_readers.read();
    return m_value;
  }
  const T& operator()() const { return get(); }
  const T* operator->() const { return &get(); }

  void set(T value) {
    if constexpr (std::equality_comparable<T>) {
      if (m_value == value) return;
    }
    m_value = std::move(value);
    m_readers.wake();
  }
  Cell& operator=(T value) {
    set(std::move(value));
    return *this;
  }
  // Call it after a change inside the record itself.
  void touch() { m_readers.wake(); }

 private:
  T m_value{};
  Readers m_readers;
};

// Records are told of at each wake, since something inside them may have changed; plain values when they differ.
template <class T>
bool worthTelling(const T& before, const T& now) {
  if constexpr (std::same_as<T, Value>) {
    return now.isMap() || now.isList() || !(before == now);
  } else if constexpr (std::equality_comparable<T> && !requires { *now; }) {
    return !(before == now);
  } else {
    return true;
  }
}

class Watcher : public std::enable_shared_from_this<Watcher> {
 public:
  Watcher();
  virtual ~Watcher();
  void end();  // hears of nothing more, not even in the running update
  Watcher(const Watcher&) = delete;
  Watcher& operator=(const Watcher&) = delete;

 protected:
  virtual void run() = 0;  // reads anew and calls back
  // Runs the getter and remembers what it reads in place of what it read before.
  void evaluate(const std::function<void()>& getter);

 private:
  friend class Readers;
  friend struct Flush;
  void forget();

  const std::uint64_t m_id;  // older watchers run first
  std::vector<const Readers*> m_sources;
};

// Keeps the watchers of one view or component and ends them with it.
//   m_binder.watch([&] { return top.data()->online_num(); }, [this](int now, int before) { show(now); });
class Binder {
 public:
  enum When : bool { OnChange, AtOnceToo };

  template <class Getter, class Callback>
  void watch(Getter getter, Callback callback, When when = OnChange) {
    // The callback may write what it watches, so the list must own the watcher before it first runs.
    const auto made = std::make_shared<Watch<Getter, Callback>>(std::move(getter), std::move(callback));
    m_watchers.push_back(made);
    if (when == AtOnceToo) made->tellNow();
  }
  void clear();
  ~Binder() { clear(); }

 private:
  template <class Getter, class Callback>
  class Watch;
  std::vector<std::shared_ptr<Watcher>> m_watchers;
};

template <class Getter, class Callback>
class Binder::Watch : public Watcher {
 public:
  Watch(Getter getter, Callback callback) : m_getter(std::move(getter)), m_callback(std::move(callback)) {
    evaluate([this] { m_value = m_getter(); });
  }
  void tellNow() {
    const T now = m_value;
    tell(now, now);
  }

 private:
  using T = std::decay_t<std::invoke_result_t<Getter&>>;

  void run() override {
    T before = m_value;
    evaluate([this] { m_value = m_getter(); });
    if (worthTelling(before, m_value)) tell(T(m_value), before);
  }
  void tell(const T& now, const T& before) {
    if constexpr (std::invocable<Callback&, const T&, const T&>) {
      m_callback(now, before);
    } else if constexpr (std::invocable<Callback&, const T&>) {
      m_callback(now);
    } else {
      m_callback();
    }
  }

  Getter m_getter;
  Callback m_callback;
  T m_value{};
};

}  // namespace kx
