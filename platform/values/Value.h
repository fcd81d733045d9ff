#pragma once
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <iterator>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

namespace kx {

class Record;

// The one dynamic type: what servers, pushes, page parameters and stores hold. It only reads; a `Record` also writes.
//
// Copies share a container, so a record written in one place is seen in all. Reading never fails: a
// missing key, a wrong kind or an absent value gives the neutral answer, also through a chain such as
// `reply["data"]["users"][0]["name"].text()`. Positions count from 0.
//
// A value belongs to one thread at a time; it may be handed over whole, but not shared between threads.
// A container that holds itself, also through others, is never freed unless code takes it out again.
class Value {
 public:
  enum class Kind : std::uint8_t { None, Bool, Whole, Real, Text, Map, List, Object };
  using Entry = std::pair<std::string_view, const Value&>;

  Value() noexcept = default;
  Value(const Value& other) noexcept : m_word(other.m_word), m_form(other.m_form) {
    if (counted()) ++block()->owners;
  }
  Value(Value&& other) noexcept : m_word(std::exchange(other.m_word, 0)), m_form(std::exchange(other.m_form, 0)) {}
  Value& operator=(const Value& other) noexcept { return *this = Value(other); }
  Value& operator=(Value&& other) noexcept {
    Value taken(std::move(other));
    swap(taken);
    return *this;
  }
  ~Value() {
    if (counted() && --block()->owners == 0) dispose();
  }

  template <std::same_as<bool> T>
  Value(T flag) noexcept : Value(flag, Kind::Bool) {}
  template <std::integral T>
  requires(!std::same_as<T, bool>) Value(T number)
  noexcept : Value(static_cast<std::uint64_t>(number), Kind::Whole) {}
  Value(double number) noexcept;
  Value(std::string_view text);
  Value(const std::string& text) : Value(std::string_view(text)) {}
  Value(const char* text) : Value(std::string_view(text)) {}

  // Both give a record, which the caller may write.
  static Record map(std::initializer_list<std::pair<std::string_view, Value>> entries = {});
  static Record list(std::initializer_list<Value> items = {});

  // Something that only this process knows (a view, a callback's owner); never written to JSON.
  template <class T>
  static Value object(std::shared_ptr<T> thing) {
    return object(std::static_pointer_cast<void>(std::move(thing)), typeid(T));
  }
  template <class T>
  std::shared_ptr<T> as() const {
    return std::static_pointer_cast<T>(objectOf(typeid(T)));
  }

  Kind kind() const noexcept { return static_cast<Kind>(m_form >> KindShift & 0x7f); }
  bool isNone() const noexcept { return kind() == Kind::None; }
  bool isMap() const noexcept { return kind() == Kind::Map; }
  bool isList() const noexcept { return kind() == Kind::List; }
  bool isText() const noexcept { return kind() == Kind::Text; }
  bool isNumber() const noexcept { return kind() == Kind::Whole || kind() == Kind::Real; }

  // Only absent and false are false; 0 and "" are true.
  explicit operator bool() const noexcept { return kind() > Kind::Bool || m_word != 0; }

  // A number, or a text that reads whole as one (white space around it allowed); else the default.
  double num(double otherwise = 0) const noexcept;
  // The number without its fraction; the default also for a number that 64 bits can't hold.
  std::int64_t whole(std::int64_t otherwise = 0) const noexcept;
  // A text, or a number in its shortest form (never with ".0" or an exponent for whole values).
  std::string text(std::string_view otherwise = "") const;
  // true, a number other than 0, or a text that reads as one; else false. Absent gives the default.
  bool flag(bool otherwise = false) const noexcept;
  // As text(), with "nil", "true" and "false" for the rest and containers as JSON: for logs.
  std::string show() const;

  // Both read containers; anything else, and anything missing, gives an absent value. A number names the
  // entry of a map whose key is that number's text.
  Value operator[](std::string_view key) const;
  template <std::integral T>
  Value operator[](T position) const {
    return at(static_cast<std::int64_t>(position));
  }
  bool has(std::string_view key) const noexcept;
  int size() const noexcept;
  bool empty() const noexcept { return size() == 0; }
  std::vector<std::string> keys() const;
  // For loops: `for (const Value& user : reply["users"].items())`, `for (const auto& [key, value] : map.entries())`.
  // Both walk what the container held at that moment: it may be written to, or dropped, meanwhile.
  class Items;
  class Entries;
  Items items() const;
  Entries entries() const;

  // `copy` copies this container and shares what lies in it; `clone` copies all levels, and keeps shared and cyclic
  // parts so. The caller may write the copy.
  Record copy() const;
  Record clone() const;

  // Never converts: 1 equals 1.0 but not "1". Containers are equal only when they are the same one.
  friend bool operator==(const Value& a, const Value& b) noexcept;
  // Same contents, all the way down; the order of a map's keys does not matter.
  static bool sameContent(const Value& a, const Value& b);

 private:
  friend class Record;
  friend struct ValueParts;
  struct Storage;
  struct Block {
    std::uint32_t owners;
  };
  static constexpr int KindShift = 56;

  Value(std::uint64_t word, Kind kind) noexcept : m_word(word), m_form(std::uint64_t(kind) << KindShift) {}
  static Value object(std::shared_ptr<void> thing, const std::type_info& type);
  std::shared_ptr<void> objectOf(const std::type_info& type) const;
  Value at(std::int64_t position) const;

  bool counted() const noexcept { return static_cast<std::int64_t>(m_form) < 0; }
  Block* block() const noexcept { return reinterpret_cast<Block*>(m_word); }
  void dispose() noexcept;
  std::string_view chars() const noexcept;
  void swap(Value& other) noexcept {
    std::swap(m_word, other.m_word);
    std::swap(m_form, other.m_form);
  }

  // A short text lies in the first 14 bytes of the two words. Otherwise the first word is the number or the address of
  // a counted block. The highest byte is the kind, with its top bit set for counted blocks; below it lies the length
  // of a short text.
  std::uint64_t m_word = 0;
  std::uint64_t m_form = 0;
};

class Value::Items {
 public:
  const Value* begin() const noexcept { return m_first; }
  const Value* end() const noexcept { return m_last; }
  Items(const Items&) = delete;
  Items& operator=(const Items&) = delete;
  ~Items();

 private:
  friend class Value;
  explicit Items(Storage* storage) noexcept;
  Storage* m_storage;
  const Value* m_first = nullptr;
  const Value* m_last = nullptr;
};

class Value::Entries {
 public:
  class Iterator {
   public:
    using value_type = Entry;
    using difference_type = std::ptrdiff_t;
    Iterator() = default;
    Entry operator*() const noexcept { return {m_at[0].chars(), m_at[1]}; }
    Iterator& operator++() noexcept {
      m_at += 2;
      return *this;
    }
    Iterator operator++(int) noexcept { return std::exchange(*this, Iterator(m_at + 2)); }
    bool operator==(const Iterator&) const noexcept = default;

   private:
    friend class Entries;
    explicit Iterator(const Value* at) noexcept : m_at(at) {}
    const Value* m_at = nullptr;  // keys and values take turns
  };
  Iterator begin() const noexcept { return Iterator(m_items.begin()); }
  Iterator end() const noexcept { return Iterator(m_items.end()); }

 private:
  friend class Value;
  explicit Entries(Storage* storage) noexcept : m_items(storage) {}
  Items m_items;
};

// A container that may be written by the code that holds it as a record. Other code gets it as a `Value`, and gets a
// record from a value only by a copy.
//
// Writing to an absent record makes it the container that is needed; writing to a value of another kind does nothing.
class Record : public Value {
 public:
  Record() noexcept = default;

  // Setting an absent value removes the key; a replaced key keeps its place.
  Record& set(std::string_view key, Value value);
  // Past the end of a list the gap is filled with absent values, up to `LongestGap` of them: positions may come
  // from outside. Beyond that, and below 0, nothing happens.
  Record& set(std::int64_t position, Value value);
  static constexpr int LongestGap = 10'000;
  Record& add(Value value);
  Record& insert(int position, Value value);  // outside the list: at its nearer end
  Record& remove(std::string_view key);
  Record& removeAt(int position);
  Record& clear();
  // Puts every entry of the other map into this one.
  Record& merge(const Value& other);

  // A record inside this one, which may be written too, also where others share it. If the key is missing, writes to
  // the part are lost, unless `missing` is given: that is put there.
  Record part(std::string_view key, Record missing = {});
  Record part(std::int64_t position);
  std::vector<Record> parts();  // of a list

 private:
  friend class Value;
  friend struct ValueParts;
  explicit Record(Value container) noexcept : Value(std::move(container)) {}
};

// Compares ids as texts; false when either is absent or empty.
bool sameId(const Value& a, const Value& b);

}  // namespace kx
