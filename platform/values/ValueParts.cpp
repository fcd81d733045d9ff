/*
 * Manages the memory behind containers and long texts. A container's block points to a storage,
 * which holds the values in one run, followed by hash slots for a larger map, and which several
 * owners may share until one of them writes. A writer therefore starts with writable(), which
 * gives the container a storage of its own with enough room. For maps, find() gives a position,
 * and append() and takeOut() change values and slots together.
 */
#include "platform/values/ValueParts.h"

#include <algorithm>
#include <span>
#include <stdexcept>

namespace kx {

// ---- Storage

ValueParts::Storage* ValueParts::Storage::make(std::uint32_t capacity, std::uint32_t slotCount) {
  const std::size_t bytes = sizeof(Storage) + capacity * sizeof(Value) + slotCount * sizeof(std::uint32_t);
  auto* storage = static_cast<Storage*>(::operator new(bytes));
  storage->owners = 1;
  storage->size = 0;
  storage->room = {capacity, slotCount};
  if (slotCount) std::memset(storage->slots(), 0, slotCount * sizeof(std::uint32_t));
  return storage;
}

ValueParts::Storage* ValueParts::Storage::makeList(std::uint32_t items) { return make(items, 0); }

ValueParts::Storage* ValueParts::Storage::makeMap(std::uint32_t entries) {
  // Entries fill at most half of the slots, so a search meets a free one and ends; a power of two
  // lets a mask wrap the slot number. 16 entries get no slots, 17 get 64.
  return make(entries * 2, entries > SearchedInLine ? std::bit_ceil(entries) * 2 : 0);
}

// Containers inside containers wait in a line of their own instead of on the stack, however deep they go.
void ValueParts::Storage::release(Storage* storage) noexcept {
  if (!storage || --storage->owners) return;
  // From here on nextDead lies where room was, so capacity and slots can't be read any more;
  // values() and size still can.
  storage->nextDead = nullptr;
  while (storage) {
    Storage* const dead = std::exchange(storage, storage->nextDead);
    for (Value* value = dead->values(); value != dead->end(); ++value) {
      if (!value->counted() || --value->block()->owners) continue;
      if (Storage* const inner = ValueParts::storageOf(*value)) {
        // The block gives up its storage before dispose() is called, which leaves the inner
        // storage to this loop alone.
        ValueParts::containerOf(*value).storage = nullptr;
        if (--inner->owners == 0) inner->nextDead = std::exchange(storage, inner);
      }
      value->dispose();
    }
    ::operator delete(dead);
  }
}

void ValueParts::Storage::insert(std::uint32_t position, Value&& value) noexcept {
  Value* const at = values() + position;
  // Bytes move without a change to owner counts. The gap then holds no live value, so the new one
  // is built there; an assignment would end a value that has only moved.
  std::memmove(static_cast<void*>(at + 1), static_cast<const void*>(at), (size++ - position) * sizeof(Value));
  new (static_cast<void*>(at)) Value(std::move(value));
}

Value ValueParts::Storage::takeOut(std::uint32_t position) noexcept {
  Value* const at = values() + position;
  Value taken(std::move(*at));
  std::memmove(static_cast<void*>(at), static_cast<const void*>(at + 1), (--size - position) * sizeof(Value));
  return taken;
}

// ---- Values and their blocks

Value ValueParts::longText(std::string_view text, std::uint64_t form) {
  if (text.size() > UINT32_MAX) throw std::length_error("a text of more than 4 GB");
  auto* block = new (::operator new(sizeof(Text) + text.size())) Text{{1}, static_cast<std::uint32_t>(text.size())};
  std::memcpy(block->chars(), text.data(), text.size());
  return make({reinterpret_cast<std::uintptr_t>(static_cast<Value::Block*>(block)), form});
}

Value ValueParts::container(Kind kind, Storage* storage) {
  Value::Block* const block = new Container{{1}, storage};
  return make({reinterpret_cast<std::uintptr_t>(block), Counted | std::uint64_t(kind) << Value::KindShift});
}

ValueParts::Storage& ValueParts::writable(const Value& container, std::uint32_t more) {
  Storage*& held = containerOf(container).storage;
  const std::uint32_t size = held ? held->size : 0;
  if (held && held->owners == 1 && size + more <= held->room.capacity) return *held;

  // In values, so a map entry counts twice. Growth at least doubles: a full map of 16 entries goes
  // from 32 to 64 values, and so gets slots.
  const std::uint32_t capacity = more ? std::max(size + more, size * 2) : size;
  const bool isMap = container.isMap();
  Storage* const own = isMap ? Storage::makeMap(std::max(capacity / 2, 4u)) : Storage::makeList(std::max(capacity, 4u));
  if (held && held->owners == 1) {
    std::memcpy(static_cast<void*>(own->values()), static_cast<const void*>(held->values()), size * sizeof(Value));
    // The values now live in the new storage; with a size of 0, release() does not end them as
    // well.
    own->size = std::exchange(held->size, 0);
  } else if (held) {
    for (const Value& value : std::span(held->values(), size)) own->append(Value(value));
  }
  if (isMap) index(*own);
  Storage::release(std::exchange(held, own));
  return *own;
}

// ---- Keys of maps

std::uint32_t ValueParts::find(Storage* map, const Key& key) noexcept {
  if (!map) return Nowhere;
  Value* const values = map->values();
  if (!map->room.slots) {
    for (std::uint32_t at = 0; at < map->size; at += 2) {
      if (key.is(values[at])) return at;
    }
    return Nowhere;
  }
  const std::uint32_t mask = map->room.slots - 1;
  const std::uint32_t* const slots = map->slots();
  for (std::uint32_t slot = key.hash() & mask; slots[slot]; slot = (slot + 1) & mask) {
    if (key.is(values[slots[slot] - 2])) return slots[slot] - 2;
  }
  return Nowhere;
}

void ValueParts::append(Storage& map, Value&& key, Value&& value) noexcept {
  map.append(std::move(key));
  map.append(std::move(value));
  if (map.room.slots) index(map, map.size - 2);
}

Value ValueParts::takeOut(Storage& map, std::uint32_t position) noexcept {
  // The index comes first because it reads the key that is about to leave. Then the value goes
  // before its key, whose position thus stays right.
  if (map.room.slots) forget(map, position);
  Value value = map.takeOut(position + 1);
  map.takeOut(position);
  return value;
}

void ValueParts::index(Storage& map) noexcept {
  if (!map.room.slots) return;
  for (std::uint32_t position = 0; position < map.size; position += 2) index(map, position);
}

// A slot holds the position of its key, plus 2: 0 is a free slot.
void ValueParts::index(Storage& map, std::uint32_t position) noexcept {
  const std::uint32_t mask = map.room.slots - 1;
  std::uint32_t slot = Key::hashOf(map.values()[position]) & mask;
  while (map.slots()[slot]) slot = (slot + 1) & mask;
  map.slots()[slot] = position + 2;
}

void ValueParts::forget(Storage& map, std::uint32_t position) noexcept {
  std::uint32_t* const slots = map.slots();
  const std::uint32_t mask = map.room.slots - 1;
  std::uint32_t free = Key::hashOf(map.values()[position]) & mask;
  while (slots[free] != position + 2) free = (free + 1) & mask;
  // Whoever had to step past the freed slot moves up, so that searches still reach it.
  for (std::uint32_t slot = (free + 1) & mask; slots[slot]; slot = (slot + 1) & mask) {
    const std::uint32_t home = Key::hashOf(map.values()[slots[slot] - 2]) & mask;
    // A key moves only if its home does not lie after the freed slot, counted around the end. With
    // 64 slots, slot 63 freed and a key in slot 0: home 63 gives 1 >= 1 and it moves, home 0 gives
    // 0 >= 1 and it stays.
    if (((slot - home) & mask) >= ((slot - free) & mask)) slots[std::exchange(free, slot)] = slots[slot];
  }
  slots[free] = 0;
  // takeOut() will close the gap, so later positions drop by 2: when position 4 goes, a slot with
  // 8 becomes 6. Free slots stay 0.
  for (std::uint32_t slot = 0; slot <= mask; ++slot) slots[slot] -= slots[slot] > position + 2 ? 2 : 0;
}

}  // namespace kx
