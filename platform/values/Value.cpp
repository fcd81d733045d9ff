/*
 * Implements values that hold small things in themselves and refer to blocks for long texts,
 * objects and containers. A map or list has a block of its own, which points to a storage of
 * items; copies of a container share that storage until one of them writes. So writers ask
 * Parts::writable for the storage before they change an item. Reading a value as something it
 * can't be gives the fallback or an absent value, and writing to the wrong kind changes nothing.
 */
#include "platform/values/Value.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <span>
#include <unordered_map>

#include "platform/values/Json.h"
#include "platform/values/Numbers.h"
#include "platform/values/ValueParts.h"

namespace kx {

using Parts = ValueParts;

// ---- Making and ending

Value::Value(double number) noexcept : Value(std::bit_cast<std::uint64_t>(number), Kind::Real) {}

Value::Value(std::string_view text)
    : Value(text.size() <= Parts::LongestShort ? Parts::make(Parts::shortWords(text)) : Parts::longText(text)) {}

Record Value::map(std::initializer_list<std::pair<std::string_view, Value>> entries) {
  Record map(Parts::container(Kind::Map, nullptr));
  for (const auto& [key, value] : entries) map.set(key, value);
  return map;
}

Record Value::list(std::initializer_list<Value> items) {
  Record list(Parts::container(Kind::List, nullptr));
  for (const Value& item : items) list.add(item);
  return list;
}

Value Value::object(std::shared_ptr<void> thing, const std::type_info& type) {
  if (!thing) return {};
  Block* const block = new Parts::Object{{1}, std::move(thing), &type};
  return Parts::make(
      {reinterpret_cast<std::uintptr_t>(block), Parts::Counted | std::uint64_t(Kind::Object) << KindShift});
}

std::shared_ptr<void> Value::objectOf(const std::type_info& type) const {
  if (kind() != Kind::Object) return {};
  const auto* object = static_cast<Parts::Object*>(block());
  return *object->type == type ? object->thing : nullptr;
}

// Needs a value with a block: whatever is neither text nor object is taken for a container. The
// storage of a container outlives it while copies or loops still hold a share.
void Value::dispose() noexcept {
  if (kind() == Kind::Text) {
    ::operator delete(static_cast<Parts::Text*>(block()));
  } else if (kind() == Kind::Object) {
    delete static_cast<Parts::Object*>(block());
  } else {
    auto* container = static_cast<Parts::Container*>(block());
    Storage::release(container->storage);
    delete container;
  }
}

// ---- Reading as something

std::string_view Value::chars() const noexcept {
  if (kind() != Kind::Text) return {};
  // A short text lies in the value itself, with its size in bits 48 to 55 of m_form. The view
  // therefore ends with this very value, not with the last copy of it.
  if (!counted()) return {reinterpret_cast<const char*>(this), m_form >> 48 & 0xff};
  auto* text = static_cast<Parts::Text*>(block());
  return {text->chars(), text->size};
}

double Value::num(double otherwise) const noexcept {
  switch (kind()) {
    case Kind::Whole: return static_cast<double>(static_cast<std::int64_t>(m_word));
    case Kind::Real: return std::bit_cast<double>(m_word);
    case Kind::Text: return readReal(chars()).value_or(otherwise);
    default: return otherwise;
  }
}

std::int64_t Value::whole(std::int64_t otherwise) const noexcept {
  if (kind() == Kind::Whole) return static_cast<std::int64_t>(m_word);
  // Read directly, as a double would round: "9007199254740993" would become 9007199254740992.
  // Texts such as "2.7" go on to the next line and give 2.
  if (const auto exact = isText() ? readWhole(chars()) : std::nullopt) return *exact;
  return wholePart(num(NAN)).value_or(otherwise);
}

std::string Value::text(std::string_view otherwise) const {
  switch (kind()) {
    case Kind::Text: return std::string(chars());
    case Kind::Whole: return std::string(NumberText(static_cast<std::int64_t>(m_word)));
    case Kind::Real: return std::string(NumberText(std::bit_cast<double>(m_word)));
    default: return std::string(otherwise);
  }
}

bool Value::flag(bool otherwise) const noexcept {
  if (isNone()) return otherwise;
  return kind() == Kind::Bool ? m_word != 0 : num() != 0;
}

std::string Value::show() const {
  switch (kind()) {
    case Kind::None: return "nil";
    case Kind::Bool: return m_word ? "true" : "false";
    case Kind::Object: return "object";
    case Kind::Map:
    case Kind::List: return toJson(*this);
    default: return text();
  }
}

// ---- Reading containers

Value Value::operator[](std::string_view key) const {
  if (!isMap()) return {};
  Storage* const map = Parts::storageOf(*this);
  const std::uint32_t at = Parts::find(map, Parts::Key(key));
  return at == Parts::Nowhere ? Value() : map->values()[at + 1];
}

Value Value::at(std::int64_t position) const {
  // A map is asked for the number as a key: at(3) looks for "3".
  if (isMap()) return (*this)[NumberText(position)];
  return position >= 0 && position < size() && isList() ? Parts::storageOf(*this)->values()[position] : Value();
}

bool Value::has(std::string_view key) const noexcept {
  return isMap() && Parts::find(Parts::storageOf(*this), Parts::Key(key)) != Parts::Nowhere;
}

int Value::size() const noexcept {
  const Storage* const storage = Parts::storageOf(*this);
  return storage ? static_cast<int>(isMap() ? storage->size / 2 : storage->size) : 0;
}

std::vector<std::string> Value::keys() const {
  std::vector<std::string> keys;
  keys.reserve(isMap() ? size() : 0);
  for (const auto& [key, value] : entries()) keys.emplace_back(key);
  return keys;
}

Value::Items Value::items() const { return Items(isList() ? Parts::storageOf(*this) : nullptr); }
Value::Entries Value::entries() const { return Entries(isMap() ? Parts::storageOf(*this) : nullptr); }

Value::Items::Items(Storage* storage) noexcept : m_storage(storage) {
  if (!storage) return;
  // The loop owns a share, so its items stay alive even if the container is cleared meanwhile.
  ++storage->owners;
  m_first = storage->values();
  m_last = storage->end();
}

Value::Items::~Items() { Storage::release(m_storage); }

// ---- Writing

Record& Record::set(std::string_view key, Value value) {
  if (value.isNone()) return remove(key);
  if (isNone()) *this = map();
  if (!isMap()) return *this;
  const Parts::Key wanted(key);
  const std::uint32_t at = Parts::find(Parts::storageOf(*this), wanted);
  if (at == Parts::Nowhere) {
    Parts::append(Parts::writable(*this, 2), wanted.make(), std::move(value));
  } else {
    // `at` is a position, not a pointer, so it still fits if writable brings another storage. The
    // swap leaves the old value in the parameter, which ends after the map is whole again.
    Parts::writable(*this).values()[at + 1].swap(value);
  }
  return *this;
}

Record& Record::set(std::int64_t position, Value value) {
  if (isMap()) return set(NumberText(position), std::move(value));
  if (isNone()) *this = list();
  // 0 appends, less overwrites, more fills up: position 5 in a list of 2 gives a gap of 3, so
  // three absent items come before the value.
  const std::int64_t gap = position - size();
  if (!isList() || position < 0 || gap > LongestGap) return *this;
  if (gap < 0) {
    Parts::writable(*this).values()[position].swap(value);
    return *this;
  }
  for (std::int64_t i = 0; i < gap; ++i) add({});
  return add(std::move(value));
}

Record& Record::add(Value value) {
  if (isNone()) *this = list();
  if (isList()) Parts::writable(*this, 1).append(std::move(value));
  return *this;
}

Record& Record::insert(int position, Value value) {
  if (isNone()) *this = list();
  if (isList()) Parts::writable(*this, 1).insert(std::clamp(position, 0, size()), std::move(value));
  return *this;
}

Record& Record::remove(std::string_view key) {
  if (!isMap()) return *this;
  const std::uint32_t at = Parts::find(Parts::storageOf(*this), Parts::Key(key));
  if (at == Parts::Nowhere) return *this;
  // What is taken out ends when the map is whole again: an object's end may write to the same map.
  const Value taken = Parts::takeOut(Parts::writable(*this), at);
  return *this;
}

Record& Record::removeAt(int position) {
  if (isList() && position >= 0 && position < size()) Parts::writable(*this).takeOut(position);
  return *this;
}

Record& Record::clear() {
  // The storage is detached before its share is given up: an object that ends now and looks at
  // this container finds it empty. Copies keep the items.
  if (isMap() || isList()) Storage::release(std::exchange(Parts::containerOf(*this).storage, nullptr));
  return *this;
}

Record& Record::merge(const Value& other) {
  if (isNone() && other.isMap()) *this = map();
  // A container equals only itself here, so this stops a map from being merged with itself.
  if (*this == other) return *this;
  for (const auto& [key, value] : other.entries()) set(key, value);
  return *this;
}

Record Record::part(std::string_view key, Record missing) {
  // A part of another kind than `missing` is replaced as if it were absent. The container returned
  // is then the one stored in the map, so writing to it changes the map too.
  Value part = (*this)[key];
  if (missing.isNone() || part.kind() == missing.kind()) return Record(std::move(part));
  set(key, missing);
  return missing;
}

Record Record::part(std::int64_t position) { return Record(at(position)); }

std::vector<Record> Record::parts() {
  std::vector<Record> parts;
  parts.reserve(isList() ? size() : 0);
  for (const Value& item : items()) parts.push_back(Record(item));
  return parts;
}

// ---- Copies

Record Value::copy() const {
  if (!isMap() && !isList()) return Record(*this);
  Storage* const shared = Parts::storageOf(*this);
  // The new container shares the storage and with it the items: containers further in remain the
  // same ones for both.
  Record copy(Parts::container(kind(), shared));
  if (shared) ++shared->owners;
  return copy;
}

// Copies containers at any depth. Waiting copies stand in `open` instead of on the call stack, and
// `copies` gives each original one copy: a container met twice stays one, and a list inside itself
// becomes a copy inside itself.
Record Value::clone() const {
  std::unordered_map<const Block*, Value> copies;
  std::vector<Value> open;  // copies that still hold the containers of their originals
  const auto cloned = [&](const Value& value) {
    if (!value.isMap() && !value.isList()) return value;
    const auto [at, isNew] = copies.try_emplace(value.block());
    if (isNew) open.push_back(at->second = value.copy());
    return at->second;
  };
  Value result = cloned(*this);
  while (!open.empty()) {
    const Value container = std::move(open.back());
    open.pop_back();
    // Parts the copy from the storage of its original; otherwise the lines below would put the
    // copies into the original too.
    Storage& storage = Parts::writable(container);
    for (Value& value : std::span(storage.values(), storage.size)) {
      if (value.isMap() || value.isList()) value = cloned(value);
    }
  }
  return Record(std::move(result));
}

// ---- Comparing

bool operator==(const Value& a, const Value& b) noexcept {
  using Kind = Value::Kind;
  if (a.kind() == Kind::Whole && b.kind() == Kind::Real) return b == a;
  if (a.kind() == Kind::Real && b.kind() == Kind::Whole) {
    const double real = a.num();
    // Compared as whole numbers, because 9007199254740993 as a double would equal
    // 9007199254740992.0.
    return std::trunc(real) == real && wholePart(real) == b.whole();
  }
  if (a.kind() != b.kind()) return false;
  if (a.kind() == Kind::Real) return a.num() == b.num();
  if (a.kind() == Kind::Text) return a.chars() == b.chars();
  if (a.kind() == Kind::Object) return Parts::thing(a) == Parts::thing(b);
  return a.m_word == b.m_word;
}

// Works off pairs from a list rather than by recursion, so depth costs no call stack. Equal sizes,
// and each key of one found in the other, make the keys the same.
bool Value::sameContent(const Value& a, const Value& b) {
  constexpr int Suspicious = 10'000;  // so many containers may be a circle: from then on none is compared twice
  std::set<std::pair<const Block*, const Block*>> seen;
  std::vector<std::pair<Value, Value>> open{{a, b}};
  for (int count = 0; !open.empty(); ++count) {
    const auto [one, other] = std::move(open.back());
    open.pop_back();
    if (one == other) continue;
    if (one.kind() != other.kind() || one.size() != other.size() || !(one.isMap() || one.isList())) return false;
    // A pair met again needs no second look, since its items are already compared or waiting.
    // Without this, two circles alike could go on forever.
    if (count > Suspicious && !seen.emplace(one.block(), other.block()).second) continue;
    for (const auto& [key, value] : one.entries()) {
      if (!other.has(key)) return false;
      open.emplace_back(value, other[key]);
    }
    for (int i = 0; one.isList() && i < one.size(); ++i) open.emplace_back(one[i], other[i]);
  }
  return true;
}

bool sameId(const Value& a, const Value& b) {
  // Compared as text, so 7 and "7" are the same id; empty ids match nothing, not even each other.
  const std::string id = a.text();
  return !id.empty() && id == b.text();
}

}  // namespace kx
