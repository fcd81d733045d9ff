/*
 * Keeps the room's record and wakes watchers key by key, beside the small conversions that its
 * readers use. Reading a key notes the watcher in that key's Readers; a write changes the record
 * first and then wakes the key's watchers and those of the whole.
 */
#include "game_room/core/state/RoomInfo.h"

#include <string>
#include <utility>

#include "platform/values/Numbers.h"

namespace kx::room {

Value asNumber(const Value& value) {
  if (!value.isText()) return value.isNumber() ? value : Value();
  const std::string text = value.text();
  // Whole numbers go first, so "7" stays whole and "0.5" becomes a real.
  if (const auto whole = readWhole(text)) return *whole;
  if (const auto real = readReal(text)) return *real;
  return {};
}

int asInt(const Value& value, int otherwise) {
  const std::int64_t number = value.whole(otherwise);
  // 3000000000 does not fit an int and gives the default, where a bare cast would change the
  // number.
  return std::in_range<int>(number) ? static_cast<int>(number) : otherwise;
}

UserId asUser(const Value& value) {
  std::string id = value.text();
  return id == "0" ? UserId() : UserId(std::move(id));
}

std::string asWords(const Value& value) {
  if (!value.isList()) return value.text();
  std::string words;
  for (const Value& word : value.items()) words += (words.empty() ? "" : ",") + word.text();
  return words;
}

void RoomInfo::read(std::string_view key) const {
  auto readers = m_readers.find(key);
  // Made at the first read; wake only searches, so unread keys get no entry.
  if (readers == m_readers.end()) readers = m_readers.try_emplace(std::string(key)).first;
  readers->second.read();
}

void RoomInfo::wake(std::string_view key) const {
  writeTogether([&] {
    if (const auto readers = m_readers.find(key); readers != m_readers.end()) readers->second.wake();
    m_all.wake();
  });
}

void RoomInfo::set(std::string_view key, const Value& value) {
  // Writing an equal value wakes nobody.
  if (m_record[key] == value) return;
  m_record.set(key, value);
  wake(key);
}

void RoomInfo::merge(const Value& record) {
  writeTogether([&] {
    for (const auto& [key, value] : record.entries()) set(key, value);
  });
}

void RoomInfo::change(std::string_view key, const std::function<void(Record)>& change) {
  const Record part = m_record.part(key);
  if (!part) return;
  // The function writes into the stored part itself, so nothing is left to compare with: watchers
  // are woken even if it altered nothing.
  change(part);
  wake(key);
}

}  // namespace kx::room
