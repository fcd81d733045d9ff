#include "local_service/Rows.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "local_service/feed/Waves.h"
#include "local_service/fill.h"
#include "local_service/hall/Friends.h"
#include "local_service/hall/RoomGuide.h"
#include "local_service/hall/bag.h"
#include "local_service/hall/boards.h"
#include "local_service/hall/checkIn.h"
#include "local_service/hall/looks.h"
#include "local_service/hall/mall.h"
#include "local_service/hall/privileges.h"
#include "local_service/readData.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"
#include "local_service/room/Rooms.h"
#include "local_service/room/heat.h"
#include "local_service/room/presents.h"

namespace kx::service {
namespace {

bool fits(const Value& row, const Value& fields) {
  for (const auto& [field, value] : row["if"].entries()) {
    if (fields[field].text() != value.text()) return false;
  }
  return true;
}

// What the person has chosen, or a list of such. Without a key: every field of the request that this group of settings
// knows.
void keep(Record kept, const Value& choice, const Value& fields) {
  for (const Value& each : choice.items()) keep(kept, each, fields);
  if (!choice.has("in")) return;
  Record settings = kept.part(choice["in"].text());
  const auto set = [&settings](std::string_view key, const Value& value) {
    const bool isNumber = value.isText() && Value(value.whole()).text() == value.text();
    settings.set(key, isNumber ? Value(value.whole()) : value);
  };
  if (choice.has("key")) return set(choice["key"].text(), choice["value"]);
  for (const std::string& key : settings.keys()) {
    if (fields.has(key)) set(key, fields[key]);
  }
}

// Who has bought something on one page may find it on another that is older.
constexpr int AlreadySold = 409;
bool isKept(const Value& kept, const Value& choice) {
  return choice.has("key") && sameId(kept[choice["in"].text()][choice["key"].text()], choice["value"]);
}

std::int64_t now(const Request& request) { return std::int64_t(request.rooms.unixTime()); }

template <auto Of>
Value ofRoom(const Request& request) {
  return request.named ? Value(Of(request.room())) : Value();
}

template <Value (RoomGuide::*List)() const>
Value ofGuide(const Request& request) {
  return (request.rooms.guide().*List)();
}

// After whom a room is named for a week.
Value patrons(const Room& room) {
  constexpr int Most = 3;
  const Value givers = topGivers(room);
  Record faces = Value::list();
  for (int at = 0; at < std::min(givers.size(), Most); ++at) faces.add(givers[at]["avatar"]);
  return faces;
}

// Boards of rooms are asked for by their period.
RoomGuide::Period periodOf(const Request& request) {
  return {.type = request.num("type"), .isOver = request.num("flag") == 2};
}

// What rows can name, but for the request's own "fields" and what is "kept".
constexpr std::pair<std::string_view, Value (*)(const Request& request)> Names[] = {
    {"me", [](const Request& request) -> Value { return request.person; }},
    {"member", [](const Request& request) -> Value { return request.rooms.waves().me(); }},
    {"stars", [](const Request& request) -> Value { return request.rooms.waves().users(); }},
    {"coins", [](const Request& request) -> Value { return coinsOf(request); }},
    {"now", [](const Request& request) -> Value { return now(request); }},
    {"leftToday", [](const Request& request) -> Value { return request.rooms.waves().leftToday(); }},
    {"leftThisWeek", [](const Request& request) -> Value { return request.rooms.waves().leftThisWeek(); }},
    {"room", ofRoom<[](const Room& room) -> Value { return room.info(); }>},
    {"late", ofRoom<[](const Room& room) -> Value { return room.rules()["late"].whole(); }>},
    {"activities", ofRoom<[](const Room& room) -> Value { return room.rules()["activities"]; }>},
    {"fans", ofRoom<[](const Room& room) -> Value { return room.fans(); }>},
    {"week", ofRoom<[](Room& room) -> Value { return room.week(); }>},
    {"grade", ofRoom<[](Room& room) { return room.grade(); }>},
    {"rank", ofRoom<[](const Room& room) { return room.standing(); }>},
    {"givers", ofRoom<topGivers>},
    {"patrons", ofRoom<patrons>},
    {"reward",
     [](const Request& request) -> Value {
       Record kept = request.kept;
       return int(hasReward(kept.part("mall"), request.rooms));
     }},
    {"newcomer", [](const Request& request) -> Value { return int(isNewcomer(request)); }},
    {"manages",
     [](const Request& request) -> Value { return int(request.named && request.room().managedBy(request.me())); }},
    {"managers", [](const Request& request) { return request.named ? managersOf(request) : Value(); }},
    {"privileges", privilegesOf},
    {"strength", strengthOf},
    {"charm", charmOf},
    {"income", incomeOf},
    {"board", [](const Request& request) { return request.rooms.guide().board(periodOf(request)); }},
    {"standing",
     [](const Request& request) {
       return request.named ? request.rooms.guide().standing(request.room().id(), periodOf(request)) : Value();
     }},
    {"heatToday",
     [](const Request& request) -> Value {
       return request.named ? request.rooms.guide().heat(request.room().id(), {.type = RoomGuide::Day}) : 0;
     }},
    {"rooms", ofGuide<&RoomGuide::rooms>},
    {"cards", ofGuide<&RoomGuide::cards>},
    {"people",
     [](const Request& request) {
       const bool isInside = request.named && request.room().find(request.me());
       return request.rooms.guide().people(isInside ? request.room().id() : "");
     }},
    {"clans",
     [](const Request& request) { return request.rooms.guide().clans(request.named ? request.room().id() : ""); }},
    {"homes", ofGuide<&RoomGuide::homes>},
    {"visits", ofGuide<&RoomGuide::visits>},
    {"left", ofGuide<&RoomGuide::left>},
    {"follows",
     [](const Request& request) {
       return request.rooms.guide().follows(request.rooms.friends(), isNewcomer(request));
     }},
    {"bonds", [](const Request& request) { return request.rooms.bonds().ofPerson(); }},
    {"friendNews", [](const Request& request) { return request.rooms.friends().news(); }},
};

}  // namespace

Rows::Rows(const std::string& folder)
    : m_services(readData(folder + "/services.json")), m_kept(readData(folder + "/kept.json")) {
  for (const Value& file : readFolder(folder + "/answers")) {
    for (const Value& row : file.items()) {
      const std::string path = row["path"].text();
      m_rows.part(path, Value::list()).add(row);
    }
  }
}

Answer Rows::check(std::string_view path, const Value& fields) const {
  Value service;
  std::size_t longest = 0;
  for (const auto& [beginning, needs] : m_services.entries()) {
    if (!path.starts_with(beginning) || beginning.size() < longest) continue;
    service = needs;
    longest = beginning.size();
  }
  if (!service) return refused(404, "没有这个接口：" + std::string(path));
  for (const Value& field : service.items()) {
    if (!fields.has(field.text())) return refused(400, "缺少公共参数：" + field.text());
  }
  return {};
}

Answer Rows::answer(std::string_view path, const Request& request,
                    const std::function<void(const Value& packet)>& push) {
  constexpr double Day = 86'400;
  Record special = Value::map();  // said by rows that go on
  for (const Value& row : m_rows[path].items()) {
    if (!fits(row, request.fields)) continue;
    if (row.has("code")) return refused(static_cast<int>(row["code"].whole()), row["text"].text());
    if (row.has("costs") && isKept(m_kept, row["keep"])) return refused(AlreadySold, "你已经购买过了");
    if (row.has("costs") && !pay(request, row["costs"].num())) return refused(TooFewCoins, "余额不足");
    const Value before = m_kept.clone();
    const Value choosing = Value::map({{"fields", request.fields}, {"kept", before}, {"now", now(request)}});
    keep(m_kept, fill(row["keep"], choosing), request.fields);
    if (!Value::sameContent(before, m_kept)) {
      putIntoBag(m_kept, row["gives"]);
      if (row.has("docks")) putOnDock(request, row["docks"].text());
      for (const Value& worn : row["wears"].items()) wearFor(request, worn["look"], worn["days"].num() * Day);
    }
    if (row.has("checksIn")) checkIn(request);
    if (row.has("lendsCar")) lendCar(request, row["lendsCar"].num());
    Record met = Value::map({{"fields", request.fields}, {"kept", m_kept.clone()}, {"before", before}});
    const Known known = [&](std::string_view name) {
      const auto found = std::ranges::find(Names, name, [](const auto& each) { return each.first; });
      if (!met.has(name) && found != std::end(Names)) met.set(name, found->second(request));
      return met[name];
    };
    for (const Value& packet : row["pushes"].items()) push(fill(packet, known));
    Record data = row.has("data") ? fill(row["data"], known).copy() : Value::map();
    if (row.has("goesOn")) {
      special = data.merge(special);
      continue;
    }
    if (!special.empty()) data.merge(special);
    if (row.has("ranksPeople")) rankPeople(data, request, known("people"));
    if (request.named) data.merge(fill(request.room().rules()["answers"][path], known));
    return {data};
  }
  return {};
}

}  // namespace kx::service
