/*
 * Puts the functions of `tablib` into the script table "table". `function` wraps each one for
 * scripts, and small lambdas stand in where arguments or results need adapting, such as vectors
 * that become lists. Functions given by a script reach `tablib` as a `Step` through `stepOf`.
 * Printing runs through `printTable`, which settles the optional arguments before `tablib::print`
 * goes down the entries.
 */
#include "engine_script_support/script/bind.h"
#include "engine_script_support/script/libraries.h"
#include "engine_script_support/script/tablib.h"

namespace kx::engine {
namespace {

tablib::Step stepOf(const Any& fn) {
  // Holds its own copy of `fn`, so the step doesn't depend on the caller's reference. Value comes
  // first and key second, and `firstOf` brings the results down to the one a `Step` gives.
  return [fn](const Any& value, const Any& key) { return firstOf(call(fn, std::array{value, key})); };
}

// A function that calls another for each entry.
template <class T>
FunctionRef stepping(void (*walk)(T&, const tablib::Step&)) {
  // T comes from the wrapped operation: `const Table` for `walk`, `Table` for `map` and `filter`.
  // The lambda thus asks for no more access than the operation needs.
  return function([walk](T& t, const Any& fn) { walk(t, stepOf(fn)); });
}

void printTable(const Print& print, const Any& t, std::optional<int> indent, const TableRef& printed) {
  const TableRef known = printed ? printed : makeTable();
  if (t.isNil()) return print("nil");
  const TableRef table = asTable(t);
  if (!table) return print(toText(t));
  // Marked before going down, so a table that contains itself is named there and not unfolded
  // again. The mark goes into the caller's own table if one was given.
  known->set(t, true);
  tablib::print(*table, print, indent.value_or(0), *known);
}

}  // namespace

void addTables(Table& globals, Print print) {
  const TableRef tables = tableAt(globals, "table");
  // Counts named entries too, not just the items from 1 on.
  const FunctionRef length = function([](const Table& t) { return t.count(); });
  for (const auto& [name, value] : {
           Table::Entry{"append", function(tablib::append)},
           {"clear", function(&Table::clear)},
           {"count", function(tablib::count)},
           {"equal", function(tablib::equal)},
           {"hasvalue", function(tablib::keyof)},
           {"len", length},
           {"nums", length},
           {"merge", function(tablib::merge)},
           {"prepose", function(tablib::prepose)},
           {"print", function([print = std::move(print)](const Any&t, std::optional<int> i, const TableRef&printed) {
              printTable(print, t, i, printed);
            })},
           {"removevalue", function([](Table&t, const Any&v) { tablib::removebyvalue(t, v, true); })},
           {"unique", function(tablib::unique)},
           {"keys", function([](const Table&hashtable) { return makeList(tablib::keys(hashtable)); })},
           {"values", function([](const Table&hashtable) { return makeList(tablib::values(hashtable)); })},
           {"insertto", function([](Table&dest, const Table&src, const Any&begin) {
              // What can't be read as a number counts as 0, which `insertto` takes as behind the
              // end.
              tablib::insertto(dest, src, numberFrom(begin).value_or(0));
            })},
           {"indexof", function([](const Table&array, const Any&value, std::optional<double> begin) -> Any {
              const auto index = tablib::indexof(array, value, begin.value_or(tablib::FromStart));
              // A miss is false here, while `keyof` answers nil.
              return index ? Any(*index) : Any(false);
            })},
           {"keyof", function(tablib::keyof)},
           {"removebyvalue", function(tablib::removebyvalue)},
           {"map", stepping(tablib::map)},
           {"walk", stepping(tablib::walk)},
           {"filter", stepping(tablib::filter)},
       })
    tables->set(name, value);
}

}  // namespace kx::engine
