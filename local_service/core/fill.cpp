/*
 * Builds a new value from a pattern by calling itself for each part. Lists and maps first ask
 * isWanted about each child, which in turn fills the child's condition. Names are looked up
 * through Known; the form that takes a Value only wraps it in one.
 */
#include "local_service/core/fill.h"

#include <algorithm>
#include <string>
#include <vector>

#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx::service {
namespace {

Value lookUp(const std::string& name, const Known& known) {
  const std::vector<std::string> keys = split(name, ".");
  // Only the first part is asked of `known`: "me.name" asks for "me" and then takes its "name".
  Value found = known(keys.front());
  for (std::size_t i = 1; i < keys.size(); ++i) found = found[keys[i]];
  return found;
}

bool isWanted(const Value& item, const Known& known) {
  const auto isOne = [](const Value& value) { return value.num() == 1; };
  const auto isSet = [&](std::string_view condition) {
    const Value found = fill(item[condition], known);
    return isOne(found) || std::ranges::any_of(found.items(), isOne);
  };
  // If both conditions are there, both have to allow the item. A value that is absent isn't 1, so
  // it fails $if and passes $unless.
  return !isSet("$unless") && (!item.has("$if") || isSet("$if"));
}

std::string wordsOf(const Value& parts) {
  std::string words;
  for (const Value& part : parts.items()) words += part.text();
  return words;
}

}  // namespace

Value fill(const Value& pattern, const Value& known) {
  return fill(pattern, Known([&known](std::string_view name) { return known[name]; }));
}

Value fill(const Value& pattern, const Known& known) {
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
  // A map with one of these three keys becomes a single value, and its other keys are ignored.
  if (pattern.has("$json")) return toJson(fill(pattern["$json"], known));
  // A moment that has passed gives 0: until 100, with now at 130, isn't -30.
  if (pattern.has("$until")) return std::max<std::int64_t>(pattern["$until"].whole() - known("now").whole(), 0);
  if (pattern.has("$text")) return wordsOf(fill(pattern["$text"], known));
  Record map = Value::map();
  for (const auto& [key, value] : pattern.entries()) {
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
