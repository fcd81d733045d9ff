/*
 * Turns a pattern into a finished value by walking down its lists and maps, and swaps each text
 * that begins with $ for what lookUp finds under that dotted name. Other values pass through
 * unchanged.
 */
#include "local_service/fill.h"

#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx::service {
namespace {

Value lookUp(const std::string& name, const Value& known) {
  Value found = known;
  for (const std::string& key : split(name, ".")) found = found[key];
  return found;
}

bool isWanted(const Value& item, const Value& known) {
  const auto isSet = [&](std::string_view condition) { return fill(item[condition], known).num() == 1; };
  return !isSet("$unless") && (!item.has("$if") || isSet("$if"));
}

}  // namespace

Value fill(const Value& pattern, const Value& known) {
  if (pattern.isText()) {
    const std::string text = pattern.text();
    return text.starts_with('$') ? lookUp(text.substr(1), known) : pattern;
  }
  if (pattern.isList()) {
    Record list = Value::list();
    for (const Value& item : pattern.items()) {
      if (isWanted(item, known)) list.add(fill(item, known));
    }
    return list;
  }
  if (!pattern.isMap()) return pattern;
  if (pattern.has("$json")) return toJson(fill(pattern["$json"], known));
  Record map = Value::map();
  for (const auto& [key, value] : pattern.entries()) {
    // Conditions are tested from outside, by the list or map that holds the item, so here they are
    // only left out of the result. A condition on the outermost pattern is therefore not tested at
    // all.
    if (key == "$if" || key == "$unless" || !isWanted(value, known)) continue;
    const Value filled = fill(value, known);
    if (key == "...") {
      map.merge(filled);
    } else {
      map.set(key, filled);
    }
  }
  return map;
}

}  // namespace kx::service
