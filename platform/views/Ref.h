#pragma once
#include <cstddef>
#include <type_traits>
#include <utility>

namespace kx {

// A base class that counts its references, on one thread. An object starts with the reference of its maker, so that its
// constructor may already pass references on.
class Counted {
 public:
  Counted() = default;
  Counted(const Counted&) = delete;
  Counted& operator=(const Counted&) = delete;
  virtual ~Counted() = default;

 private:
  template <class T>
  friend class Ref;
  mutable int m_references = 1;
};

// Keeps a view that changes later: `m_count = row.add<HostLabel>()`.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T& object) : Ref(&object) {}
  explicit Ref(T* object) : m_object(object) { take(); }  // one more reference; `makeRef` makes new objects
  Ref(const Ref& other) : m_object(other.m_object) { take(); }
  Ref(Ref&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : m_object(other.get()) { take(); }
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(Ref<U>&& other)
  noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
  Ref& operator=(Ref other) noexcept {
    std::swap(m_object, other.m_object);
    return *this;
  }
  ~Ref() {
    if (m_object && --static_cast<const Counted*>(m_object)->m_references == 0) delete m_object;
  }

  T* get() const { return m_object; }
  T* operator->() const { return m_object; }
  T& operator*() const { return *m_object; }
  explicit operator bool() const { return m_object != nullptr; }
  friend bool operator==(const Ref& a, const Ref& b) { return a.m_object == b.m_object; }

 private:
  template <class U>
  friend class Ref;
  template <class U, class... Args>
  friend Ref<U> makeRef(Args&&... args);
  void take() {
    if (m_object) ++static_cast<const Counted*>(m_object)->m_references;
  }
  T* m_object = nullptr;
};

template <class T, class... Args>
Ref<T> makeRef(Args&&... args) {
  Ref<T> made;
  made.m_object = new T(std::forward<Args>(args)...);
  return made;
}

}  // namespace kx
