#include "local_service/Rows.h"

#include "local_service/Friends.h"
#include "local_service/Room.h"
#include "local_service/Rooms.h"
#include "local_service/Waves.h"
#include "local_service/fill.h"
#include "local_service/heat.h"
#include "local_service/readData.h"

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
  for (const Value& row : m_rows[path].items()) {
    if (!fits(row, request.fields)) continue;
    if (row.has("code")) return refused(static_cast<int>(row["code"].whole()), row["text"].text());
    const Value before = m_kept.clone();
    keep(m_kept, fill(row["keep"], Value::map({{"fields", request.fields}})), request.fields);
    constexpr std::int64_t Day = 86400;
    const auto now = std::int64_t(request.rooms.unixTime());
    const Value known = Value::map({{"me", request.person},
                                    {"member", request.rooms.waves().me()},
                                    {"stars", request.rooms.waves().users()},
                                    {"fields", request.fields},
                                    {"kept", m_kept.clone()},
                                    {"before", before},
                                    {"now", now},
                                    {"leftToday", Day - now % Day},
                                    {"manages", int(request.named && request.room().managedBy(request.me()))},
                                    {"managers", request.named ? managersOf(request) : Value()},
                                    {"week", request.named ? request.room().week() : Value()},
                                    {"rank", request.named ? hourRank(request.room()) : Value()},
                                    {"givers", request.named ? topGivers(request.room()) : Value()},
                                    {"board", request.rooms.board()},
                                    {"homes", request.rooms.homes()},
                                    {"follows", request.rooms.follows()},
                                    {"friendNews", request.rooms.friends().news()},
                                    {"room", request.named ? request.room().info() : Value()}});
    for (const Value& packet : row["pushes"].items()) push(fill(packet, known));
    Record data = row.has("data") ? fill(row["data"], known).copy() : Value::map();
    if (request.named) data.merge(fill(request.room().rules()["answers"][path], known));
    return {data};
  }
  return {};
}

}  // namespace kx::service
