#pragma once
#include <functional>
#include <memory>
#include <utility>

namespace kx {

// Says whether an owner still lives. Code that keeps a callback keeps the owner's `LifeSign` with it, and calls only
// while `on()` is true.
class LifeSign {
 public:
  bool on() const noexcept { return m_alive && *m_alive; }
  friend bool operator==(const LifeSign& a, const LifeSign& b) = default;  // true: both belong to one owner

 private:
  friend class Lifetime;
  explicit LifeSign(std::shared_ptr<const bool> alive) : m_alive(std::move(alive)) {}
  std::shared_ptr<const bool> m_alive;
};

// Everything that waits (timers, replies, listeners, animations) takes the Lifetime of the object that it will
// call. Make it the last member of its owner: it ends first, and no callback reaches a half-destroyed object.
class Lifetime {
 public:
  Lifetime() : m_alive(std::make_shared<bool>(true)) {}
  ~Lifetime() { *m_alive = false; }
  Lifetime(const Lifetime&) = delete;
  Lifetime& operator=(const Lifetime&) = delete;

  operator LifeSign() const { return LifeSign(m_alive); }

  // Drops all callbacks that wait now; later ones wait as before.
  void restart() {
    *m_alive = false;
    m_alive = std::make_shared<bool>(true);
  }

  // For callbacks that are plain functions: the result does nothing once the owner has gone.
  template <class F>
  auto guard(F callback) const {
    return [sign = LifeSign(*this), callback = std::move(callback)]<class... Args>(Args&&... args) mutable {
      if (sign.on()) callback(std::forward<Args>(args)...);
    };
  }

 private:
  std::shared_ptr<bool> m_alive;
};

}  // namespace kx
