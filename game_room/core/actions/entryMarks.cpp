/*
 * Adds the source and ext that this room's page was opened with to the goto of the next page.
 */
#include "game_room/core/actions/entryMarks.h"

#include "foundation/page/Gotos.h"
#include "foundation/page/PageParams.h"
#include "game_room/core/RoomContext.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

// The words "null" and "nil" are dropped, so that they don't travel on as marks.
std::string ownParam(const RoomContext& room, std::string_view key) {
  std::string text = room.params().text(key);
  return text == "null" || text == "nil" ? "" : text;
}

}  // namespace

std::string withEntryMarks(const RoomContext& room, std::string_view gotoText) {
  return gotos::marked(gotoText, {.source = ownParam(room, "source"), .ext = ownParam(room, "ext")});
}

std::string withBannerMarks(const RoomContext& room, std::string_view gotoText) {
  const Value action = parseJson(gotoText)["m"];
  if (!action.isMap()) return std::string(gotoText);  // a link in brackets has no place for marks
  // The prm of an action is JSON written as text inside the JSON, so it needs a second parse.
  const Value prm = parseJson(action["prm"].text());
  // Rebuilt from "m" alone: other keys beside it don't reach the next page.
  const std::string only = toJson(Value::map({{"m", action}}));
  return gotos::marked(
      only, {.source = ownParam(room, "source"), .ext = ownParam(room, "ext"), .innerSource = prm["source"].text()});
}

}  // namespace kx::room
