/*
 * Walks trees of values by recursion: maps and lists are rebuilt or printed entry by entry, and
 * anything else is a leaf. `converted` has to accept plain leaves deeper down, so `toTable` turns
 * them away at the root.
 */
#include "foundation/text/Tables.h"

namespace kx {
namespace {

Record converted(const Value& value) {
  if (value.isMap()) {
    Record table = Value::map();
    for (const auto& [key, entry] : value.entries()) table.set(key == "goto" ? "gotoStr" : key, converted(entry));
    return table;
  }
  if (value.isList()) {
    Record list = Value::list();
    for (const Value& item : value.items()) list.add(converted(item));
    return list;
  }
  return value.copy();
}

}  // namespace

Record toTable(const Value& reply) { return reply.isMap() || reply.isList() ? converted(reply) : Value::map(); }

Record toMap(const Value& table) {
  if (!table.isMap() && !table.isList()) return table.copy();
  Record map = Value::map();
  if (table.isMap()) {
    for (const auto& [key, entry] : table.entries()) map.set(key, toMap(entry));
  } else {
    int position = 0;
    // Counts before use, so the list [10, 20] gets the keys "1" and "2".
    for (const Value& item : table.items()) map.set(std::to_string(++position), toMap(item));
  }
  return map;
}

std::string tableText(const Value& table) {
  if (table.isText()) return '"' + table.text() + '"';
  if (!table.isMap() && !table.isList()) return table.show();
  std::string lines;
  const auto add = [&lines](const std::string& key, const Value& entry) {
    // The separator goes before an entry, which leaves no comma after the last one. An empty map
    // adds no lines and prints as two braces with a line break between.
    lines += (lines.empty() ? "\n" : ",\n") + key + ':' + tableText(entry);
  };
  if (table.isMap()) {
    // Keys of maps stand in quotes and positions of lists don't, which tells the two apart in a
    // log.
    for (const auto& [key, entry] : table.entries()) add('"' + std::string(key) + '"', entry);
  } else {
    int position = 0;
    for (const Value& item : table.items()) add(std::to_string(++position), item);
  }
  return '{' + lines + "\n}";
}

}  // namespace kx
