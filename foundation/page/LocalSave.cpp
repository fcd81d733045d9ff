/*
 * Keeps all values as one JSON text under a single key. Setting one reads the whole map, changes
 * it and writes it back, so the other values survive.
 */
#include "foundation/page/LocalSave.h"

#include <utility>

#include "platform/services/TextStore.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

constexpr std::string_view MapKey = "Wolf_Game";

Record savedMap(const TextStore& preferences) {
  // A missing or unreadable text counts as an empty map, and the next write replaces it.
  Record map = parseJson(preferences.get(MapKey, ""));
  return map.isMap() ? map : Value::map();
}

}  // namespace

Value getLocalSaveValue(const TextStore& preferences, std::string_view key, Value otherwise) {
  if (key.empty()) return {};
  const Value saved = savedMap(preferences)[key];
  // Only an absent value gives way to `otherwise`; a saved false is returned as such.
  return saved.isNone() ? std::move(otherwise) : saved;
}

void setLocalSaveValue(TextStore& preferences, std::string_view key, Value value) {
  if (key.empty()) return;
  Record map = savedMap(preferences);
  preferences.set(MapKey, toJson(map.set(key, std::move(value))));
}

}  // namespace kx
