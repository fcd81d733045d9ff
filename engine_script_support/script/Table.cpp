/*
 * Keeps a script table in two parts: m_items holds the keys 1 to n without a gap or nil, m_entries
 * holds all others, and m_places leads from a key to its entry. No key may be in both, nor may n +
 * 1 be in m_entries. To keep this, set calls adoptItems after appending and cutItems when an item
 * is removed. Reading by get goes on to the fallbacks, own does not.
 */
#include "engine_script_support/script/Table.h"

#include <cmath>

namespace kx::engine {

Table::Table(std::initializer_list<Entry> entries) {
  for (const Entry& entry : entries) set(entry.key, entry.value);
}

// A table frees those that only it holds, and they free others in turn. A long chain would use up the stack: those that
// lie too deep in it hand over what they hold, and the table above frees that piece by piece.
Table::~Table() {
  constexpr int MaxDepth = 100;
  static thread_local int depth = 0;
  static thread_local std::list<Table>* handedOver = nullptr;
  // Set while a table at the limit empties itself. Tables freed meanwhile only move their contents
  // there, which ends the recursion.
  if (handedOver) {
    if (count() == 0 && !behaviour) return;
    Table& left = handedOver->emplace_back();
    left.behaviour.swap(behaviour);
    left.m_items.swap(m_items);
    left.m_entries.swap(m_entries);
    left.m_places.swap(m_places);
    return;
  }
  ++depth;
  if (depth < MaxDepth) {
    letGo();
  } else {
    std::list<Table> left;
    handedOver = &left;
    // Each letGo may append more tables; a list does not move the one being emptied. handedOver
    // stays set during pop_front, where the emptied table returns at once.
    for (letGo(); !left.empty(); left.pop_front()) left.front().letGo();
    handedOver = nullptr;
  }
  --depth;
}

void Table::letGo() {
  behaviour.reset();
  clear();
}

Any Table::get(const Any& key) const {
  for (const Table* table = this; table; table = table->behaviour ? table->behaviour->fallback.get() : nullptr)
    if (Any value = table->own(key); !value.isNil()) return value;
  return {};
}

Any Table::own(const Any& key) const {
  if (const std::size_t index = itemIndex(key); index < m_items.size()) return m_items[index];
  const auto place = m_places.find(key);
  return place == m_places.end() ? Any() : place->second->value;
}

// With three items, keys 1 to 4 give 0 to 3, where 3 means "append". Key 5, 1.5, NaN or a text
// gives the largest index, which is no item.
std::size_t Table::itemIndex(const Any& key) const {
  const double* number = key.as<double>();
  const bool isItem = number && *number >= 1 && *number <= double(m_items.size() + 1) && *number == std::floor(*number);
  return isItem ? std::size_t(*number) - 1 : std::size_t(-1);
}

void Table::set(const Any& key, const Any& value) {
  const std::size_t index = itemIndex(key);
  if (index < m_items.size()) {
    if (value.isNil()) return cutItems(index);
    m_items[index] = value;
    return;
  }
  if (index == m_items.size() && !value.isNil()) {
    m_items.push_back(value);
    return adoptItems();
  }
  if (const auto place = m_places.find(key); place != m_places.end()) {
    if (!value.isNil()) {
      place->second->value = value;
      return;
    }
    // Kept first, because erasing the place destroys the iterator stored in it.
    const auto entry = place->second;
    m_places.erase(place);
    m_entries.erase(entry);
    return;
  }
  // Comes before the key checks, so setting nil under a nil or NaN key does nothing instead of
  // throwing.
  if (value.isNil()) return;
  if (key.isNil()) throw ScriptError("table index is nil");
  // NaN is not equal even to itself, so such an entry could not be found again.
  if (const double* number = key.as<double>(); number && std::isnan(*number)) throw ScriptError("table index is NaN");
  m_places.emplace(key, m_entries.insert(m_entries.end(), {key, value}));
}

// What stood behind the removed item is no longer part of the list, but keeps its number.
void Table::cutItems(std::size_t index) {
  // Removing key 2 of four leaves one item; the old third and fourth return through set as entries
  // 3 and 4.
  const std::vector<Any> behind(m_items.begin() + std::ptrdiff_t(index) + 1, m_items.end());
  m_items.resize(index);
  for (std::size_t i = 0; i < behind.size(); ++i) set(double(index + i + 2), behind[i]);
}

// Entries that now continue the list join it.
void Table::adoptItems() {
  while (!m_places.empty()) {
    const auto next = m_places.find(double(m_items.size() + 1));
    if (next == m_places.end()) return;
    const auto entry = next->second;
    m_items.push_back(entry->value);
    m_places.erase(next);
    m_entries.erase(entry);
  }
}

void Table::setItems(std::vector<Any> items) {
  std::erase_if(items, [](const Any& item) { return item.isNil(); });
  // Drops entries whose numbers the new list will cover, or they would be in both parts. From two
  // items to five, these are the keys 3, 4 and 5.
  for (std::size_t i = m_items.size(); i < items.size() && !m_places.empty(); ++i) set(i + 1, {});
  m_items = std::move(items);
  adoptItems();
}

// A copy, with the items first and numbered anew from 1, so the table may change while a caller
// walks it.
std::vector<Table::Entry> Table::entries() const {
  std::vector<Entry> all;
  all.reserve(count());
  for (const Any& item : m_items) all.push_back({double(all.size() + 1), item});
  all.insert(all.end(), m_entries.begin(), m_entries.end());
  return all;
}

void Table::clear() {
  m_items.clear();
  m_places.clear();
  m_entries.clear();
}

TableRef tableAt(Table& in, std::string_view name) {
  // Looks only in the table itself, so a fallback's table is not handed out. A value that is no
  // table is replaced.
  if (TableRef table = in.own(name).share<Table>()) return table;
  TableRef made = makeTable();
  in.set(name, made);
  return made;
}

}  // namespace kx::engine
