/*
 * Answers a request from rows of plain data that the constructor reads once from the folder and
 * groups by path. check() comes first in the flow: it finds the service of the path and the fields
 * it needs. answer() then takes the first row that fits, fills in its words through `Names`,
 * stores what the row keeps, and lays the answers of the named room on top. The kept record is
 * shared between requests, so one answer can shape the next.
 */
#include "local_service/answers/Rows.h"

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <utility>

#include "local_service/answers/operations.h"
#include "local_service/core/fill.h"
#include "local_service/core/readData.h"
#include "local_service/feed/Waves.h"
#include "local_service/room/Room.h"
#include "local_service/town/RoomGuide.h"
#include "local_service/town/Rooms.h"

namespace kx::service {
namespace {

// What the texts of a row can name.
constexpr std::pair<std::string_view, Value (*)(const Request& request)> Names[] = {
    {"fields", [](const Request& request) { return request.fields; }},
    {"kept", [](const Request& request) -> Value { return request.kept.clone(); }},
    {"me", [](const Request& request) -> Value { return request.person; }},
    {"now", [](const Request& request) -> Value { return std::int64_t(request.rooms.unixTime()); }},
    // Seconds
    {"leftToday", [](const Request& request) -> Value { return request.rooms.waves().leftToday(); }},
    {"leftThisWeek", [](const Request& request) -> Value { return request.rooms.waves().leftThisWeek(); }},
    // The room that the request names
    {"room", [](const Request& request) { return request.named ? Value(request.room().info()) : Value(); }},
    {"rules", [](const Request& request) { return request.named ? Value(request.room().rules()) : Value(); }},
    {"grade", [](const Request& request) { return request.named ? request.room().grade() : Value(); }},
    // All that there are, by id
    {"rooms", [](const Request& request) { return request.rooms.guide().rooms(); }},
    {"cards", [](const Request& request) { return request.rooms.guide().cards(); }},
    {"people", peopleFrom},
    // The person's "own" room, and a list of those that he "manages"
    {"homes", [](const Request& request) { return isNewcomer(request) ? Value() : request.rooms.guide().homes(); }},
};

// A row without conditions fits every request, so it serves as the last resort at the end of its
// list. Both sides are compared as text.
bool fits(const Value& row, const Value& fields) {
  const auto wanted = row["if"].entries();
  return std::ranges::all_of(
      wanted, [&fields](const auto& field) { return fields[field.first].text() == field.second.text(); });
}

void keep(Record kept, const Value& choice) {
  const Value value = choice["value"];
  // Text becomes a number only if the number reads exactly the same again: "2" is kept as 2, while
  // "007" stays text.
  const bool isNumber = value.isText() && Value(value.whole()).text() == value.text();
  if (choice) kept.part(choice["in"].text()).set(choice["key"].text(), isNumber ? Value(value.whole()) : value);
}

}  // namespace

Rows::Rows(const std::string& folder)
    : m_services(readData(folder + "/services.json")), m_kept(readData(folder + "/kept.json")) {
  for (const Value& file : readFolder(folder + "/answers")) {
    for (const Value& row : file.items()) {
      const std::string path = row["path"].text();
      // Rows of one path gather in one list in the order of reading, and the first that fits wins.
      // A row with a narrow "if" must therefore stand before a general one.
      m_rows.part(path, Value::list()).add(row);
    }
  }
}

Answer Rows::check(std::string_view path, const Value& fields) const {
  Value service;
  std::size_t longest = 0;
  // The longest beginning wins, whatever the order of the entries: with "v4/" and "v4/nimbus/", a
  // path below the second needs the fields of the second only.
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

Record Rows::answer(std::string_view path, const Request& request) const {
  // A name that `Names` doesn't have gets no entry here, and its lookup finds nothing.
  Record met = Value::map();  // the values of names, each asked for once
  const Known known = [&](std::string_view name) {
    const auto found = std::ranges::find(Names, name, [](const auto& each) { return each.first; });
    if (!met.has(name) && found != std::end(Names)) met.set(name, found->second(request));
    return met[name];
  };
  const auto rows = m_rows[path].items();
  const auto row = std::ranges::find_if(rows, [&request](const Value& each) { return fits(each, request.fields); });
  Record data = Value::map();
  if (row != rows.end()) {
    // The data is filled before the row keeps anything, so it tells the kept values as they were
    // before this request.
    if (row->has("data")) data = fill((*row)["data"], known).copy();
    keep(request.kept, fill((*row)["keep"], known));
  }
  // Merged last, so that the room's entries replace those of the row; they count even where no row
  // fits.
  if (request.named) data.merge(fill(request.room().rules()["answers"][path], known));
  return data;
}

}  // namespace kx::service
