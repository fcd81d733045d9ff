/*
 * Keeps the friend list, the applications and the records of one person, while the relation to
 * each friend stands only in the book of bonds. No timer runs here: questions put by the person
 * wait in the records until a list, the news or a relation is asked for, and those that are old
 * enough are answered then. An answer binds the two, settles an application from the same friend
 * and marks the record. Lists go out as copies to which places, relations and levels of heat are
 * added on each call.
 */
#include "local_service/town/Friends.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "local_service/core/fill.h"
#include "local_service/room/Bonds.h"

namespace kx::service {
namespace {

enum Status : int { Waits = 1, Agreed = 2, Refused = 3 };
constexpr double Minute = 60, Day = 86'400, Week = 7 * Day;
constexpr int Limits[] = {1, 5, 5};  // how many there may be of each relation, from 1 on
// Where the levels of two friends begin. Those from the third on may choose a relation.
constexpr std::int64_t HeatOfLevels[] = {5'000, 50'000, 200'000, 250'000, 800'000, 1'300'000};

std::int64_t milliseconds(double seconds) { return std::int64_t(seconds * 1000); }

// As lists show him.
Record rowOf(const Value& person, const Value& given) {
  Record row = Value::map();
  for (const std::string_view key : {"name", "avatar", "sex", "age"}) row.set(key, person[key]);
  return row.merge(given);
}

// Gives -1 when he is not in the list, which callers have to check before they use it as an index.
// The first match counts.
int placeOf(const Value& list, std::string_view kanuid) {
  for (int at = 0; at < list.size(); ++at) {
    if (list[at]["kanuid"].text() == kanuid) return at;
  }
  return -1;
}

}  // namespace

// The start data is completed first and only then are the relations moved into the bonds. The
// clock is called among the initializers already, so m_unixTime has to stay declared before
// m_looked.
Friends::Friends(const Value& data, const Value& people, Bonds& bonds, std::function<double()> unixTime,
                 std::function<Value()> meet)
    : m_unixTime(std::move(unixTime)),
      m_meet(std::move(meet)),
      m_people(people),
      m_bonds(bonds),
      m_friends(Value::list()),
      m_applications(Value::list()),
      m_records(Value::list()),
      m_looked(m_unixTime() - Day),
      m_lookedBefore(m_looked) {
  // One moment serves for all rows, so that their ages keep the distances given in the data.
  const double begun = m_unixTime();
  const auto complete = [this, begun](const Value& from, Record to) {
    for (const Value& given : fill(from, Value()).items()) {
      Record row = rowOf(m_people[given["kanuid"].text()], given);
      // Minutes before the start become a point in time: at 1000 seconds an "ago" of 5 gives 700
      // seconds, stored as 700000 milliseconds.
      if (row.has("ago")) row.set("create_time", milliseconds(begun - row["ago"].num() * Minute)).remove("ago");
      for (Record& wing : row.part("wings").parts()) {
        if (const Value days = wing["days"])
          wing.set("expireTime", milliseconds(begun + days.num() * Day)).remove("days");
      }
      to.add(row);
    }
  };
  complete(data["friends"], m_friends);
  complete(data["applications"], m_applications);
  complete(data["records"], m_records);
  for (Record& each : m_friends.parts()) {
    // From here on the bonds alone know the relation. It leaves the row, and withPlaces() puts the
    // current one into each copy.
    m_bonds.befriend(each["kanuid"].text(), each["relation"].whole());
    each.remove("relation");
    // Rows of friends hold this time in seconds, unlike applications and records, which stay in
    // milliseconds.
    if (each.has("create_time")) each.set("create_time", each["create_time"].whole() / 1000);
    if (each["follow"].num() == 1) m_followed.set(each["kanuid"].text(), 1);
  }
  // Taken after the data has been read, so that newlyFollowed() counts only those who were added
  // while the service runs.
  m_followedAtFirst = m_followed.size();
}

// What is set on the result changes the friend's own row. For a stranger it goes into a loose map
// and reaches no list.
Record Friends::find(std::string_view kanuid) {
  const int at = placeOf(m_friends, kanuid);
  return at < 0 ? Value::map() : m_friends.part(at);
}

// ---- Lists

Value Friends::all() {
  hearAnswers();
  return withPlaces(m_friends);
}

// Masks hide where somebody is.
Value Friends::withPlaces(const Value& rows) const {
  // Without `meet` nobody has a place, so everybody counts as offline.
  const Value places = m_meet ? m_meet() : Value();
  Record all = Value::list();
  for (const Value& row : rows.items()) {
    const Value place = row["maskState"].whole() == 1 ? Value() : places[row["kanuid"].text()];
    // The level is the number of thresholds reached: a heat of 52000 has passed 5000 and 50000 and
    // gives 2, one of 253314 gives 4.
    const auto level = std::ranges::count_if(HeatOfLevels, [&row](auto from) { return row["hot"].whole() >= from; });
    Record now = row.clone()
                     .set("online", place["online"].whole())
                     .set("relation", m_bonds.friendship(row["kanuid"].text()))
                     .set("hot_level", level);
    if (now["online"].whole() == 1) {
      now.remove("last_time");
      // What the row itself says goes before what the place says.
      for (const std::string_view key : {"mode", "gameinfo", "goto"}) {
        if (!row.has(key)) now.set(key, place[key]);
      }
    } else if (const Value seen = m_seen[row["kanuid"].text()]; seen && row["maskState"].whole() != 1) {
      // This is the time gone by in seconds, not a moment: seen at 1000 and listed at 1060 gives
      // 60.
      now.set("last_time", std::int64_t(m_unixTime() - seen.num()));
    }
    all.add(now);
  }
  return all;
}

Value Friends::away() {
  Record away = Value::list();
  for (const Value& each : all().items()) {
    if (each["last_time"].num() > Week) away.add(each.copy().set("car_time", std::to_string(CarTime / 60) + "分钟"));
  }
  return away;
}

Value Friends::records() {
  hearAnswers();
  return m_records.clone();
}

Value Friends::bonds() {
  Record bonds = Value::list();
  for (int relation = 1; const int limit : Limits) {
    Record pictures = Value::list();
    for (const Value& each : all().items()) {
      if (each["relation"].num() == relation) pictures.add(each["avatar"]);
    }
    bonds.add(Value::map({{"limit", limit}, {"number", pictures.size()}, {"avatar", pictures}}));
    ++relation;
  }
  return bonds;
}

// Relations outside the table, such as 0, have no limit. The bonds are asked because the stored
// rows carry no relation.
bool Friends::hasRoomFor(std::int64_t relation) const {
  if (relation < 1 || relation > std::ssize(Limits)) return true;
  const auto isBound = [&](const Value& each) { return m_bonds.friendship(each["kanuid"].text()) == relation; };
  return std::ranges::count_if(m_friends.items(), isBound) < Limits[relation - 1];
}

// Both times are turned from milliseconds into seconds. Without applications the first is 0, and
// records() hears due answers before its newest entry is read.
Value Friends::news() {
  std::int64_t applied = 0;
  for (const Value& each : m_applications.items()) applied = std::max(applied, each["create_time"].whole() / 1000);
  return Value::map(
      {{"friend_apply_time", applied}, {"friend_record_time", records()[0]["create_time"].whole() / 1000}});
}

// ---- What happens

// A page asks several times as it opens.
std::int64_t Friends::look() {
  // Each call moves m_looked, but only a gap of more than a minute starts a new visit. Looking at
  // 1000, 1002 and 1602 gives the same old time twice and then 1002.
  const double last = std::exchange(m_looked, m_unixTime());
  if (m_looked - last > Minute) m_lookedBefore = last;
  return std::int64_t(m_lookedBefore);
}

bool Friends::has(std::string_view kanuid) const { return placeOf(m_friends, kanuid) >= 0; }

// Somebody seen since the start is not away, whatever last_time his row still has.
bool Friends::isAway(std::string_view kanuid) const {
  const int at = placeOf(m_friends, kanuid);
  return at >= 0 && m_friends[at]["last_time"].num() > Week && m_friends[at]["is_call"].num() != 1 &&
         !m_seen.has(kanuid);
}

void Friends::seen(std::string_view kanuid) { m_seen.set(kanuid, m_unixTime()); }

void Friends::warm(std::string_view kanuid, int coins) {
  Record friendRow = find(kanuid);
  friendRow.set("hot", friendRow["hot"].whole() + coins);
}

// New records go to the front. ask() relies on that when it marks entry 0, and hearAnswers() when
// it walks from the back. Name and picture come from the friend's row, so it must still exist.
void Friends::record(std::string_view kanuid, int event, const Value& details) {
  const Value person = find(kanuid);
  m_records.insert(0, Value::map({{"type", event},
                                  {"create_time", milliseconds(m_unixTime())},
                                  {"kanuid", kanuid},
                                  {"name", person["name"]},
                                  {"avatar", person["avatar"]},
                                  {"ext", details}}));
}

void Friends::ask(std::string_view kanuid, Request request, std::int64_t relation) {
  record(kanuid, request, Value::map({{"status", Waits}, {"relation", relation}}));
  // Marks the question as the person's own: hearAnswers() decides only such records, and answer()
  // passes over them.
  m_records.part(0).set("own", 1);
}

// Who was asked first answers first. Nobody has two lovers, and whoever has found somebody else says no.
void Friends::hearAnswers() {
  std::vector<std::pair<std::string, std::int64_t>> bound;
  for (int at = m_records.size(); at-- > 0;) {
    Record each = m_records.part(at);
    Record details = each.part("ext");
    const bool waits = each["own"] && details["status"].whole() == Waits;
    if (!waits || m_unixTime() < each["create_time"].num() / 1000 + ThinksFor) continue;
    const std::int64_t relation = details["relation"].whole();
    const std::string kanuid = each["kanuid"].text();
    const bool isFree = relation != Bonds::Lover || !m_bonds.belongsToAnother(kanuid);
    // Whoever is already what he is asked to be agrees again. Otherwise the second of two equal
    // questions would be refused, as the first has taken the only place for a lover.
    const bool agrees = m_bonds.friendship(kanuid) == relation || (isFree && hasRoomFor(relation));
    details.set("status", agrees ? Agreed : Refused);
    if (!agrees) continue;
    m_bonds.befriend(kanuid, relation);
    bound.emplace_back(kanuid, relation);
  }
  // Settled only after the loop, since answer() may insert a record at the front and shift the
  // indexes still to be visited.
  for (const auto& [kanuid, relation] : bound) settleApplication(kanuid, relation);
}

// What the friend himself has asked for is decided with it, unless he wants to change what they are from now on.
void Friends::settleApplication(std::string_view kanuid, std::int64_t relation) {
  const int at = placeOf(m_applications, kanuid);
  if (at < 0) return;
  const Request kind{int(m_applications[at]["type"].whole())};
  const bool isGranted = m_applications[at]["relation"].whole() == relation;
  if (isGranted || kind == Bind) answer(kanuid, kind, isGranted);
}

std::int64_t Friends::relationTo(std::string_view kanuid) {
  hearAnswers();
  return m_bonds.friendship(kanuid);
}

// Only a friend with relation 0 gets through. A record of binding with him stops it too, whoever
// asked and however it was answered.
bool Friends::apply(const Value& application) {
  const std::string kanuid = application["kanuid"].text();
  const Value person = find(kanuid);
  const bool hasAsked = std::ranges::any_of(m_records.items(), [&kanuid](const Value& each) {
    return each["type"].whole() == Bind && each["kanuid"].text() == kanuid;
  });
  if (hasAsked || !person["kanuid"] || m_bonds.friendship(kanuid) != 0) return false;
  m_applications.insert(0, rowOf(person, application)
                               .set("type", int(Bind))
                               .set("score", person["hot"])
                               .set("create_time", milliseconds(m_unixTime())));
  record(kanuid, Bind, Value::map({{"status", Waits}, {"relation", application["relation"]}}));
  return true;
}

// The relation is read before the application is removed. Then the newest waiting record of this
// kind that the friend began gets the answer, and a new record is written only if there is none.
void Friends::answer(std::string_view kanuid, Request request, bool agrees) {
  const int at = placeOf(m_applications, kanuid);
  if (at < 0) return;
  const Value relation = m_applications[at]["relation"];
  m_applications.removeAt(at);
  if (agrees) m_bonds.befriend(kanuid, relation.whole());
  for (Record& each : m_records.parts()) {
    const bool isThis = each["kanuid"].text() == kanuid && each["type"].whole() == request && !each["own"];
    if (isThis && each["ext"]["status"].whole() == Waits)
      return void(each.part("ext").set("status", agrees ? Agreed : Refused));
  }
  record(kanuid, request, Value::map({{"status", agrees ? Agreed : Refused}, {"relation", relation}}));
}

// It costs a fifth of what has grown between the two.
void Friends::part(std::string_view kanuid) {
  Record friendRow = find(kanuid);
  // Multiplied before it is divided, as these are whole numbers: 1000 becomes 800, and 4 / 5 alone
  // would be 0.
  friendRow.set("hot", friendRow["hot"].whole() * 4 / 5);
  // Written before the bond is loosened, so that the record still names the relation that has
  // ended.
  record(kanuid, Parted, Value::map({{"relation", m_bonds.friendship(kanuid)}}));
  m_bonds.befriend(kanuid, Bonds::Friend);
}

void Friends::remove(std::string_view kanuid) {
  // The record comes first because it takes name and picture from the row that is removed below.
  record(kanuid, Deleted, Value::map());
  m_bonds.befriend(kanuid, Bonds::Friend);
  if (const int at = placeOf(m_friends, kanuid); at >= 0) m_friends.removeAt(at);
}

void Friends::follow(std::string_view kanuid) {
  m_followed.set(kanuid, 1);
  find(kanuid).set("follow", 1);
}

Value Friends::followed() const {
  Record followed = Value::list();
  for (const std::string& id : m_followed.keys()) {
    const int at = placeOf(m_friends, id);
    // A friend is shown by his row here, with heat and wings, and anybody else by his entry among
    // the people.
    followed.add(at < 0 ? m_people[id] : m_friends[at]);
  }
  return withPlaces(followed);
}

bool Friends::call(std::string_view kanuid) {
  Record called = find(kanuid);
  if (called["is_call"].num() == 1) return false;
  called.set("is_call", 1);
  record(kanuid, Called, Value::map({{"carTime", CarTime}}));
  return true;
}

void Friends::wear(std::string_view kanuid, std::string_view wing) {
  // Exactly the wings of this type end up selected. A type that he does not have leaves none
  // selected.
  for (Record& each : find(kanuid).part("wings").parts()) each.set("selected", each["wingType"].text() == wing ? 1 : 0);
}

}  // namespace kx::service
