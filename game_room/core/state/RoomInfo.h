#pragma once
#include <string_view>
#include <utility>

#include "platform/values/Value.h"

namespace kx::room {

// The value as a number; absent when it neither is one nor a text that reads as one.
Value asNumber(const Value& value);
// A small number; the default also for what an int can't hold.
int asInt(const Value& value, int otherwise = 0);
inline Value orMap(Value record) { return record ? std::move(record) : Value::map(); }

// What the server says about the room: the join reply, kept current key by key by later replies and by pushes. There is
// one record, and all who ask for it share it.
class RoomInfo {
 public:
  const Value& record() const { return m_record; }
  Value operator[](std::string_view key) const { return m_record[key]; }

  // A record under a key, to be written; absent when there is none.
  Record part(std::string_view key) { return m_record.part(key); }

  // An absent value removes the key.
  void set(std::string_view key, Value value) { m_record.set(key, std::move(value)); }
  // What is not numeric removes the key too.
  void setNumber(std::string_view key, const Value& value) { set(key, asNumber(value)); }

 private:
  Record m_record = Value::map();
};

}  // namespace kx::room
