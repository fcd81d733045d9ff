/*
 * Searches, compares and changes tables. Operations on all entries go through `entries()`, and
 * those on arrays through `items()`; `prepose` and `removebyvalue` change a copy of the items and
 * put it back with `setItems`. `equal` and `count` look into nested tables through `equalValues`,
 * while `keyof`, `indexof` and `removebyvalue` use plain `==`. `print` carries its record of
 * unfolded tables through the recursion.
 */
#include "engine_script_support/script/tablib.h"

#include <algorithm>
#include <cmath>

#include "engine_script_support/script/calls.h"

namespace kx::engine::tablib {
namespace {

bool equalValues(const Any& a, const Any& b) {
  const Table *left = a.as<Table>(), *right = b.as<Table>();
  // Calls back into `equal` for two tables, so the depth of the recursion is that of the nesting.
  return left && right ? equal(*left, *right) : a == b;
}

}  // namespace

bool equal(const Table& a, const Table& b) {
  // With equal counts it is enough to look up the entries of `a` in `b`: none of `b` can be left
  // over.
  if (a.behaviour != b.behaviour || a.count() != b.count()) return false;
  return std::ranges::all_of(a.entries(),
                             [&b](const Table::Entry& entry) { return equalValues(entry.value, b.own(entry.key)); });
}

int count(const Table& t, const Any& value) {
  return int(std::ranges::count_if(t.entries(), [&](const auto& entry) { return equalValues(entry.value, value); }));
}

Any keyof(const Table& t, const Any& value) {
  for (const auto& [key, held] : t.entries())
    if (held == value) return key;
  return {};
}

std::optional<int> indexof(const Table& array, const Any& value, double begin) {
  const std::vector<Any>& items = array.items();
  // Places count from 1. In 4, 5, 4 with `begin` 2 the first 4 is passed over and the answer is 3.
  for (std::size_t i = 0; i < items.size(); ++i)
    if (double(i + 1) >= begin && items[i] == value) return int(i + 1);
  return {};
}

std::vector<Any> keys(const Table& t) {
  std::vector<Any> result;
  for (const auto& [key, value] : t.entries()) result.push_back(key);
  return result;
}

std::vector<Any> values(const Table& t) {
  std::vector<Any> result;
  for (const auto& [key, value] : t.entries()) result.push_back(value);
  return result;
}

TableRef unique(const Table& t, bool asArray) {
  Table met;
  const TableRef result = makeTable();
  for (const auto& [key, value] : t.entries()) {
    // `met` uses the values as keys, which spares a search through the result.
    if (!met.own(value).isNil()) continue;
    met.set(value, true);
    // The list has no gaps, so the count plus one is the next free place: 3, 1, 3, 2 fill places
    // 1, 2 and 3 with 3, 1 and 2.
    result->set(asArray ? Any(result->count() + 1) : key, value);
  }
  return result;
}

void merge(Table& dest, const Table& src) {
  // On a shared key the value from `src` wins.
  for (const auto& [key, value] : src.entries()) dest.set(key, value);
}

void append(Table& a, const Table& b) { insertto(a, b); }

void prepose(Table& a, const Table& b) {
  // A copy, so `a` and `b` may be the same table.
  std::vector<Any> items = b.items();
  items.insert(items.end(), a.items().begin(), a.items().end());
  a.setItems(std::move(items));
}

void insertto(Table& dest, const Table& src, double begin) {
  // Fractions are cut off, so 2.7 starts at 2, while 0.5, negative numbers and NaN all go behind
  // the end.
  double at = std::trunc(begin) > 0 ? std::trunc(begin) : double(dest.items().size() + 1);
  // Reads from a copy because `dest` may be `src`: a table appended to itself would otherwise
  // change while it is read.
  for (const Any& item : std::vector(src.items())) dest.set(at++, item);
}

int removebyvalue(Table& array, const Any& value, bool all) {
  std::vector<Any> items = array.items();
  const auto first = std::ranges::find(items, value);
  if (first == items.end()) return 0;
  // Both ways close the gaps and give the new end. From 1, 2, 1, 1 removing all 1s leaves one item
  // and counts 3; removing the first leaves 2, 1, 1.
  const auto left = all ? std::remove(first, items.end(), value) : std::move(first + 1, items.end(), first);
  // Must be counted before `erase`, which invalidates `left`.
  const auto removed = int(items.end() - left);
  items.erase(left, items.end());
  array.setItems(std::move(items));
  return removed;
}

void map(Table& t, const Step& step) {
  // Writes to `t` during the walk, so `entries()` must not be disturbed by `set`; `filter` relies
  // on the same. A step that gives nil removes the entry, just as `filter` does.
  for (const auto& [key, value] : t.entries()) t.set(key, step(value, key));
}

void filter(Table& t, const Step& step) {
  for (const auto& [key, value] : t.entries())
    if (!step(value, key).isTrue()) t.set(key, {});
}

void walk(const Table& t, const Step& step) {
  for (const auto& [key, value] : t.entries()) step(value, key);
}

void print(const Table& t, const std::function<void(std::string_view)>& line, int indent, Table& printed) {
  // A negative indent would turn into a huge size.
  const std::string tabs(std::size_t(std::max(indent, 0)), '\t');
  for (const auto& [key, value] : t.entries()) {
    const TableRef inner = asTable(value);
    if (!inner || !printed.own(value).isNil()) {
      line(tabs + toText(key) + "\t" + toText(value));
      continue;
    }
    // Before the call below, so that a cycle ends at its second visit. The record is never taken
    // back, so a table met again under another key is named in one line as well.
    printed.set(value, true);
    line(tabs + toText(key));
    print(*inner, line, indent + 1, printed);
  }
}

}  // namespace kx::engine::tablib
