#pragma once
#include <bit>
#include <cstring>
#include <functional>
#include <memory>
#include <string_view>
#include <typeinfo>

#include "platform/values/Value.h"

// The inner parts of a `Value`. Only files of this folder include this header.
namespace kx {

static_assert(std::endian::native == std::endian::little, "short texts lie in the lower bytes of two words");

// The contents of a container: items, or keys and values in turns. Containers and walks share it until one of them
// writes. The slots of a hash index follow the values of a map that is too large to be searched in line.
struct Value::Storage {
  static constexpr std::uint32_t SearchedInLine = 16;  // entries

  std::uint32_t owners;
  std::uint32_t size;  // in values, as the capacity
  struct Room {
    std::uint32_t capacity;
    std::uint32_t slots;
  };
  union {
    Room room;
    Storage* nextDead;
  };

  Value* values() noexcept { return reinterpret_cast<Value*>(this + 1); }
  Value* end() noexcept { return values() + size; }
  std::uint32_t* slots() noexcept { return reinterpret_cast<std::uint32_t*>(values() + room.capacity); }

  static Storage* makeList(std::uint32_t items);
  static Storage* makeMap(std::uint32_t entries);
  static void release(Storage* storage) noexcept;

  void append(Value&& value) noexcept { new (static_cast<void*>(values() + size++)) Value(std::move(value)); }
  void insert(std::uint32_t position, Value&& value) noexcept;
  Value takeOut(std::uint32_t position) noexcept;

 private:
  static Storage* make(std::uint32_t capacity, std::uint32_t slotCount);
};

struct ValueParts {
  using Kind = Value::Kind;
  using Storage = Value::Storage;
  static constexpr std::size_t LongestShort = 14;
  static constexpr std::uint64_t Counted = std::uint64_t{1} << 63;
  static constexpr std::uint64_t LongText = Counted | std::uint64_t(Kind::Text) << Value::KindShift;

  struct Words {
    std::uint64_t word = 0, form = 0;
  };
  static Words shortWords(std::string_view text) noexcept;  // nothing for a text that is not short
  static Value make(Words words) noexcept;

  struct Text : Value::Block {
    std::uint32_t size;
    char* chars() noexcept { return reinterpret_cast<char*>(this + 1); }
  };
  struct Container : Value::Block {
    Storage* storage;
  };
  struct Object : Value::Block {
    std::shared_ptr<void> thing;
    const std::type_info* type;
  };

  // A key in the form in which maps keep it. Short keys are equal when both words are; long ones carry their hash.
  class Key {
   public:
    explicit Key(std::string_view text) noexcept : m_text(text), m_words(shortWords(text)) {
      if (text.size() > LongestShort) m_words.form = LongText | std::uint32_t(std::hash<std::string_view>()(text));
    }
    explicit Key(const Value& key) noexcept : m_text(key.chars()), m_words{key.m_word, key.m_form} {}
    bool is(const Value& key) const noexcept {
      return m_words.form == key.m_form &&
             (m_words.form & Counted ? key.chars() == m_text : m_words.word == key.m_word);
    }
    std::uint32_t hash() const noexcept { return hashOf(m_words); }
    Value make() const;

    static std::uint32_t hashOf(const Value& key) noexcept { return hashOf(Words{key.m_word, key.m_form}); }

   private:
    static std::uint32_t hashOf(Words words) noexcept {
      const std::uint64_t word = words.form & Counted ? 0 : words.word;
      const std::uint64_t mixed = word * 0x9E3779B97F4A7C15 ^ words.form * 0xC2B2AE3D27D4EB4F;
      return static_cast<std::uint32_t>((mixed ^ mixed >> 29) >> 16);
    }
    std::string_view m_text;
    Words m_words;
  };

  static Value container(Kind kind, Storage* storage);
  static Record record(Value made) noexcept { return Record(std::move(made)); }  // for a new container
  static Value longText(std::string_view text, std::uint64_t form = LongText);
  static Container& containerOf(const Value& value) noexcept { return static_cast<Container&>(*value.block()); }
  static Storage* storageOf(const Value& value) noexcept {
    return value.isMap() || value.isList() ? containerOf(value).storage : nullptr;
  }
  static std::string_view chars(const Value& value) noexcept { return value.chars(); }

  static const void* thing(const Value& object) noexcept { return static_cast<Object*>(object.block())->thing.get(); }

  // The storage of this container alone, with room for so many values more.
  static Storage& writable(const Value& container, std::uint32_t more = 0);

  static constexpr std::uint32_t Nowhere = ~std::uint32_t{0};
  // The position of a key; its value lies one further.
  static std::uint32_t find(Storage* map, const Key& key) noexcept;
  // For a key made by `Key` that is not there yet, and a map that has room.
  static void append(Storage& map, Value&& key, Value&& value) noexcept;
  static Value takeOut(Storage& map, std::uint32_t position) noexcept;  // gives the value
  static void index(Storage& map) noexcept;

 private:
  static void index(Storage& map, std::uint32_t position) noexcept;
  static void forget(Storage& map, std::uint32_t position) noexcept;
};

inline Value ValueParts::make(Words words) noexcept {
  Value value;
  value.m_word = words.word;
  value.m_form = words.form;
  return value;
}

inline ValueParts::Words ValueParts::shortWords(std::string_view text) noexcept {
  if (text.size() > LongestShort) return {};
  char bytes[16] = {};
  if (!text.empty()) std::memcpy(bytes, text.data(), text.size());
  auto words = std::bit_cast<Words>(bytes);
  words.form |= std::uint64_t(Kind::Text) << Value::KindShift | std::uint64_t(text.size()) << 48;
  return words;
}

inline Value ValueParts::Key::make() const {
  return m_words.form & Counted ? longText(m_text, m_words.form) : ValueParts::make(m_words);
}

}  // namespace kx
