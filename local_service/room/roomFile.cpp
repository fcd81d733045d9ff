/*
 * Fills gaps in room data and rewrites it: missing keys get usual values, one id replaces another
 * throughout a tree, or one person is taken out. The functions share no state, and handedOver
 * calls itself for whatever a list or map holds.
 */
#include "local_service/room/roomFile.h"

#include "local_service/hall/bag.h"

namespace kx::service {

void addMissing(Record info, const Value& usual) {
  for (const auto& [key, value] : usual.entries()) {
    // Only the top level counts: a nested map that is there but incomplete stays so.
    if (!info.has(key)) info.set(key, value.clone());
  }
}

// The dock of a hut has no gift, and nobody follows it.
Value usualInfo(const Value& info) {
  const std::string id = info["roomid"].text();
  Record usual = Value::map(
      {{"show_roomid", id},
       {"owner_info", Value::map({{"kanuid", info["owner"]}})},
       {"manager_lists", Value::list()},
       {"server", Value::map({{"server_type", 1}, {"channelkey", "key-" + id}, {"user_sign", "sign-" + id}})},
       {"im_host", Value::list()}});
  if (info.has("parent")) return usual;
  return usual.set("favorite", 0).set("barrage", 1).set("bottom_gift", roseOnDock());
}

Value handedOver(const Value& file, const std::string& from, const std::string& to) {
  // Only a whole text matches: with "12" as from, "room-12" stays as it is.
  if (file.isText()) return file.text() == from ? Value(to) : file;
  if (file.isList()) {
    Record list = Value::list();
    for (const Value& each : file.items()) list.add(handedOver(each, from, to));
    return list;
  }
  if (!file.isMap()) return file;
  Record map = Value::map();
  for (const auto& [key, value] : file.entries()) map.set(key == from ? to : key, handedOver(value, from, to));
  return map;
}

Value without(const std::string& person, const Value& file) {
  Record now = file.copy(), people = Value::list();
  for (const Value& id : file["people"].items()) {
    if (!sameId(id, person)) people.add(id);
  }
  // The seats are copied first, so that the removal leaves those in file alone.
  return now.set("people", people).set("seated", file["seated"].copy().remove(person));
}

}  // namespace kx::service
