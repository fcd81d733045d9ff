#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>

#include "foundation/reactive/Cell.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

// The value as a number, also when it came as a text; absent when it is no number.
Value asNumber(const Value& value);
// A small number; the default also for what an int can't hold.
int asInt(const Value& value, int otherwise = 0);
inline Value orMap(Value record) { return record ? std::move(record) : Value::map(); }
// The id of a user; 0 is no user.
UserId asUser(const Value& value);
// Words divided by commas, whether they came so or as a list.
std::string asWords(const Value& value);

// What the server says about the room: the join reply, kept current key by key by later replies and by pushes. These
// facts are stored only here, in one record that all readers share. Each key is a cell: a watcher that reads a key
// hears of all its changes.
//
//   m_binder.watch([&store] { return store.getRoomName(); }, [this](const std::string& name) { ... });
class RoomInfo {
 public:
  Value operator[](std::string_view key) const {
    if (Readers::isAsked()) read(key);
    return m_record[key];
  }
  // The whole; a watcher that reads it hears of every change.
  const Value& record() const {
    m_all.read();
    return m_record;
  }

  // An absent value removes the key.
  void set(std::string_view key, const Value& value);
  // A value that is no number removes the key too.
  void setNumber(std::string_view key, const Value& value) { set(key, asNumber(value)); }
  // Replaces key by key: keys that the given record lacks stay, nested records are not merged. Told when all are there.
  void merge(const Value& record);
  // Writes into the record under a key. Where there is none nothing happens.
  void change(std::string_view key, const std::function<void(Record)>& change);

 private:
  void read(std::string_view key) const;
  void wake(std::string_view key) const;

  Record m_record = Value::map();
  mutable std::map<std::string, Readers, std::less<>> m_readers;
  Readers m_all;
};

}  // namespace kx::room
