/*
 * Loads the room files of a folder into one map by room id, fills in what they leave out, and
 * takes back what a visit has changed. The constructor gives each file to add, once for its own id
 * and once for each id in "alike", and complete then works on that room's own copy. asItIsNow puts
 * a room together from its info and rules and from the script that scriptFor finds for its present
 * game. What remember has stored is therefore part of the next asItIsNow.
 */
#include "local_service/town/RoomFiles.h"

#include <utility>

#include "local_service/core/readData.h"
#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"

namespace kx::service {
namespace {

constexpr int InSeconds = 1, InMilliseconds = 1000;  // as phones read a time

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
  for (const std::string_view ofBlindDates : {"support_switch", "dating_cabin_switch"}) usual.set(ofBlindDates, 1);
  return usual.set("favorite", 0).set("barrage", 1).set("bottom_gift", roseOnDock());
}

// As if this was somebody else's room, by their ids.
Value handedOver(const Value& file, const std::string& from, const std::string& to) {
  // Only a whole text that equals the id is replaced: with "42" as `from`, "42" changes and
  // "room42" stays. Keys are treated likewise below, since maps may be keyed by user.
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

}  // namespace

RoomFiles::RoomFiles(const std::string& folder, const Value& people, std::string person,
                     std::function<double()> unixTime)
    : m_people(people), m_person(std::move(person)), m_unixTime(std::move(unixTime)) {
  for (const Value& file : readFolder(folder)) {
    add(file, file["info"]["roomid"]);
    for (const Value& id : file["alike"].items()) add(file, id);
  }
}

void RoomFiles::add(const Value& file, const Value& id) {
  m_files.set(id.text(), file.clone());
  // The id must be set before complete runs, because usualInfo derives the voice channel's key and
  // signature from it.
  m_files.part(id.text()).part("info").set("roomid", id);
  complete(m_files.part(id.text()));
}

// What a file needn't say: a room shows its owner's face, is as warm as its people, and the person follows his own.
void RoomFiles::complete(Record file) const {
  constexpr int HeatOfEach = 120, HeatOfAFan = 40;
  Record info = file.part("info");
  const Value owner = info["owner"];
  // Stays as it is when the room's model_type changes later; scriptFor compares the two to see
  // whether the script still fits.
  file.set("written_for", info["model_type"]);
  addMissing(info, usualInfo(info));
  if (const Value known = m_people[owner.text()]) info.set("owner_info", known.copy().remove("profile"));
  if (!info.has("room_cover")) info.set("room_cover", m_people[owner.text()]["avatar"]);
  if (file["rules"].has("unmade")) info.set("hot_num", 0);  // nobody knows it yet
  // Five people make a heat of 600, and from that come 15 fans below. An unmade room already has 0
  // here and so gets no fans by default.
  if (!info.has("hot_num")) info.set("hot_num", HeatOfEach * file["people"].size());
  if (!info.has("fans")) info.set("fans", info["hot_num"].whole() / HeatOfAFan);
  if (sameId(owner, m_person)) info.set("favorite", 1);
  Record rules = file.part("rules", Value::map()), settings = rules.part("settings");
  // Kept apart from hot_num, which goes on changing: RoomGuide reckons the hours gone by with this
  // one.
  rules.set("first_heat", info["hot_num"]);
  describe(settings.part("managers"), InSeconds);
  describe(settings.part("blacks"), InMilliseconds);
}

void RoomFiles::describe(Record people, int unitsPerSecond) const {
  constexpr double OfAMinute = 60;
  for (Record& each : people.parts()) {
    const Value person = m_people[each["kanuid"].text()];
    each.set("name", person["name"]).set("avatar", person["avatar"]);
    // Cut to whole seconds before the units are applied. At second 1000000 an "ago" of 5 gives
    // 999700 for managers and 999700000 for blacks.
    each.set("time", std::int64_t(m_unixTime() - each["ago"].num() * OfAMinute) * unitsPerSecond).remove("ago");
  }
}

// A script fits the game that it was written for. The rooms of one owner lend each other theirs; from another's room it
// comes with the people there, and this owner leads them.
Value RoomFiles::scriptFor(std::string_view id, int type) const {
  const Value room = m_files[id];
  const auto fits = [type](const Value& file) { return file["written_for"].whole() == type; };
  if (fits(room)) return room;
  const Value owner = room["info"]["owner"];
  Value lent;
  for (const auto& [each, file] : m_files.entries()) {
    const Value other = file["info"]["owner"];
    if (!fits(file) || file["info"].has("parent")) continue;
    if (sameId(other, owner)) return file;
    // Only the first stranger's script is noted, and the search goes on, since a later file of the
    // same owner is still preferred. The person's own rooms lend nothing to other owners.
    if (!lent && !sameId(other, m_person) && !file["script"].empty()) lent = file;
  }
  return lent ? handedOver(lent, lent["info"]["owner"].text(), owner.text()) : Value();
}

Value RoomFiles::asItIsNow(std::string_view id) const {
  const Value file = m_files[id], script = scriptFor(id, int(file["info"]["model_type"].whole()));
  if (script == file) return file;
  // A clone, so that what the script's info adds doesn't end up in the stored file.
  const Record info = file["info"].clone();
  addMissing(info, script["info"]);
  Record now = Value::map({{"info", info}, {"rules", file["rules"]}, {"people", file["people"]}});
  // The script's people replace the room's own, while the rules stay the room's. When no script
  // was found, the room keeps its people and has nothing to play.
  for (const std::string_view key : {"people", "seated", "round", "script", "stages", "greetings", "talk"}) {
    if (script.has(key)) now.set(key, script[key]);
  }
  return now;
}

void RoomFiles::remember(const Room& room) {
  Record file = m_files.part(room.id());
  const auto keep = [&file](std::string_view part, const Value& now, std::string_view key) {
    Record kept = file.part(part, Value::map());
    kept.remove(key);  // also what has been taken away
    if (now.has(key)) kept.set(key, now[key].clone());
  };
  // A changed model_type is kept but "written_for" isn't touched, which is how the next asItIsNow
  // learns that it needs another script.
  for (const std::string_view key : {"model_type", "favorite", "room_name", "room_cover", "room_notice", "barrage",
                                     "room_background", "flush_switch", "manager_lists", "hot_num"})
    keep("info", room.info(), key);
  for (const std::string_view key :
       {"password", "settings", "answers", "queue_gift", "week", "reviewed", "given", "identity", "unmade"})
    keep("rules", room.rules(), key);
}

void addMissing(Record info, const Value& usual) {
  for (const auto& [key, value] : usual.entries()) {
    // Only the top level is compared: a map that is there already isn't filled up inside.
    if (!info.has(key)) info.set(key, value.clone());
  }
}

Value withoutPerson(const std::string& person, const Value& file) {
  Record now = file.copy(), people = Value::list();
  for (const Value& id : file["people"].items()) {
    if (!sameId(id, person)) people.add(id);
  }
  return now.set("people", people).set("seated", file["seated"].copy().remove(person));
}

}  // namespace kx::service
