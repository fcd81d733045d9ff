#pragma once
#include <list>
#include <unordered_map>

#include "engine_script_support/script/Any.h"

namespace kx::engine {

// What tables can have besides their entries. Those that share one behave alike.
struct Behaviour {
  std::shared_ptr<Table> fallback;  // answers for keys that the table lacks
  FunctionRef call;                 // what calling the table does
  FunctionRef text;                 // its text form
};

// The record, list and map of scripts. Items 1, 2, ... come first, then the other entries in the order of their
// arrival. A missing value is the same as no entry. Keys are compared by identity.
class Table : public std::enable_shared_from_this<Table> {
 public:
  struct Entry {
    Any key, value;
  };

  Table() = default;
  explicit Table(std::vector<Any> items) { setItems(std::move(items)); }
  Table(std::initializer_list<Entry> entries);
  virtual ~Table();
  Table(const Table&) = delete;
  Table& operator=(const Table&) = delete;

  Any get(const Any& key) const;  // its own or what it falls back on
  Any own(const Any& key) const;
  void set(const Any& key, const Any& value);

  const std::vector<Any>& items() const { return m_items; }
  void setItems(std::vector<Any> items);  // in place of all items 1, 2, ...
  std::size_t count() const { return m_items.size() + m_entries.size(); }
  std::vector<Entry> entries() const;  // a copy, as whoever walks them may change the table
  void clear();

  std::shared_ptr<const Behaviour> behaviour;

 private:
  struct KeyHash {
    std::size_t operator()(const Any& key) const { return std::hash<Any::Kinds>()(key.kinds()); }
  };
  struct SameKey {
    bool operator()(const Any& a, const Any& b) const { return a.kinds() == b.kinds(); }
  };

  std::size_t itemIndex(const Any& key) const;  // where the item stands or would be appended
  void cutItems(std::size_t index);
  void adoptItems();
  void letGo();

  std::vector<Any> m_items;
  std::list<Entry> m_entries;
  std::unordered_map<Any, std::list<Entry>::iterator, KeyHash, SameKey> m_places;
};
using TableRef = std::shared_ptr<Table>;

// A table with its entries, or with items 1, 2, ...
inline TableRef makeTable(std::initializer_list<Table::Entry> entries = {}) { return std::make_shared<Table>(entries); }
inline TableRef makeList(std::vector<Any> items) { return std::make_shared<Table>(std::move(items)); }

// The table kept under that name; made when there is none.
TableRef tableAt(Table& in, std::string_view name);

}  // namespace kx::engine
