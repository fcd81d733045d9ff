/*
 * Turns actions in the room into server requests and does the work around them: arguments from the
 * store, a copy kept on the phone, toasts and click records. Callers pass a LifeSign along with
 * the callback that hears the answer. followRoom and quitByFollowUser hand over a second callback,
 * tied to the host's life, for what must still happen once the room is gone.
 */
#include "game_room/core/api/roomCalls.h"

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/PageParams.h"
#include "foundation/text/Tables.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/api/UnionRows.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/SeatedUsers.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/TextStore.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

// The preference key under which requestRelation keeps the last `relation_tip` as JSON text.
constexpr std::string_view RelationTips = "wolf_relation_config_data";

}  // namespace

// An empty password goes out as an empty Value, not as empty text. The room id and the
// `inner_source` parameter are read here, so both must be set before the call.
void joinRoom(RoomContext& room, const Operation& way, std::string_view password, const Value& followId,
              const LifeSign& owner, ApiDone done) {
  room.api().call(way,
                  {{"roomid", room.store().getRoomId()},
                   {"inner_source", room.params().text("inner_source")},
                   {"password", password.empty() ? Value() : Value(password)},
                   {"guide_kanuid", followId}},
                  owner, std::move(done));
}

// `done` runs twice, the first time before this function returns, so the caller must be ready for
// it by then and must bear being called again.
void requestRelation(RoomContext& room, const LifeSign& owner, ApiDone done) {
  TextStore& preferences = room.host().preferences;
  const Value kept = parseJson(preferences.get(RelationTips, "{}"));
  // Reported as ok even when nothing was kept, since the fallback "{}" parses to a map without
  // entries. This has to come before the request below, which moves `done` away.
  done({.ok = true, .data = Value::map({{"relation_tip", toTable(kept)}})});
  room.api().call(op::myRelation, {}, owner, [&preferences, done = std::move(done)](const ApiReply& reply) {
    const Value data = reply.reply["data"];
    // A failed or empty answer leaves the kept copy alone. A good answer whose `relation_tip`
    // isn't a map overwrites it with "{}", so old relations don't come back at the next call.
    if (reply.ok && data)
      preferences.set(RelationTips, data["relation_tip"].isMap() ? toJson(data["relation_tip"]) : "{}");
    // Failures are passed on too, after the caller has already had the kept data.
    done(reply);
  });
}

// Whoever has left the room by then hears of it all the same.
void followRoom(RoomContext& room, bool follow, const LifeSign& owner, ApiDone done) {
  // A reply can arrive as ok and still carry an `errcode` in its data. This turns such a reply
  // into a failed one, with the data as its error. It works on its own copy, so both callbacks
  // below have to apply it for themselves.
  const auto read = [](ApiReply reply) {
    if (reply.data["errcode"].num() != 0) reply.ok = false, reply.error = reply.data;
    return reply;
  };
  const Host& host = room.host();
  // Runs under the host's life and so may outlive the room. `room` is captured by reference and
  // may be used only after `isThere` has confirmed that it still exists; the toast needs nothing
  // but the host.
  const auto keep = [&room, &host, isThere = LifeSign(room.life()), read, follow](const ApiReply& reply) {
    if (!read(reply).ok) return;
    // Without a `status` in the answer the wish itself counts: `follow` true reads as 1 and gives
    // followed, false reads as 0 and gives not followed. A status of 2 also means not followed.
    const bool isFollowed = reply.data["status"].num(follow) == 1;
    if (isThere.on()) return room.store().setRoomFavorite(isFollowed ? 1 : 0);
    if (isFollowed) host.navigator.toast("关注成功");
  };
  // `keep` goes with the host's life, `done` with the owner's, so a page that closes loses its own
  // callback while the store or the toast is still served.
  room.api().call(follow ? op::noticeRoom : op::unfollowRoom, {{"status", follow ? 1 : 2}}, host.life(), keep, owner,
                  [read, done = std::move(done)](const ApiReply& reply) { done(read(reply)); });
}

void quitByFollowUser(RoomContext& room, std::string_view remoteIds, FollowTap tap, const LifeSign& owner,
                      ApiDone done) {
  const Host& host = room.host();
  const auto tell = [&host](const ApiReply& reply) {  // he may have left the room by then
    if (reply.ok) host.navigator.toast("关注成功");
  };
  room.api().call(op::quitByFollowUser, {{"remoteIds", remoteIds}}, host.life(), tell, owner, std::move(done));
  // Recorded as soon as the request is handed over, whatever the server answers: it counts the
  // tap, not the success.
  recordClick(host, {.requireId = "18631",
                     .page = "wolf.subgame_room",
                     .action = "content.finish_game_follow_popup",
                     .args = Value::map({{"room_id", room.store().getRoomId()},
                                         {"gameid", room.store().gameId},
                                         {"button_text", tap == FollowTap::One ? "关注" : "一键关注"}})});
}

void setSelection(RoomContext& room, unsigned role, const Value& selection, const Value& status, const LifeSign& owner,
                  ApiDone done) {
  // Without either bit no request is sent and `done` never runs, so a caller must not wait for it.
  if (!(role & (Questioner | Answerer))) return;
  // Questioner wins if both bits are set: role 3 sends `askSelection`.
  room.api().call(role & Questioner ? op::askSelection : op::answerSelection,
                  {{"selected", selection}, {"type", status}}, owner, std::move(done));
}

void dowryCompose(RoomContext& room, const Value& giftId, int count, const Value& bagGifts, const LifeSign& owner,
                  ApiDone done) {
  // The gifts are rebuilt as a list of plain maps because the request carries them as a single
  // JSON text.
  Record bags = Value::list();
  for (const Value& gift : bagGifts.items()) bags.add(toMap(gift));
  room.api().call(op::dowryCompose, {{"giftid", giftId}, {"count", count}, {"bags", toJson(bags)}}, owner,
                  std::move(done));
}

// The seat is looked up when this is called, so it belongs in the callback of the application.
// Called earlier, it would miss a seat won in the meantime.
void sayApplied(const RoomContext& room, std::string_view words, double seconds) {
  if (!room.store().seated.sitsInGame(room.store().self.getKanuId())) room.toast(words, seconds);
}

void micChangeStatus(RoomContext& room, const Value& remoteId, int status, const LifeSign& owner, ApiDone done) {
  // The own id is swapped for the empty text here, so callers can pass any user's id, their own
  // included.
  const bool isSelf = sameId(remoteId, room.store().self.getKanuId());
  room.api().call(op::micChangeStatus, {{"remoteid", isSelf ? Value("") : remoteId}, {"status", status}}, owner,
                  std::move(done));
}

void interactionList(RoomContext& room, std::string_view key, const LifeSign& owner,
                     std::function<void(const Value&)> done) {
  // The key is copied into a string because the view may point to text that is gone when the
  // answer arrives.
  room.api().call(op::dynamicConfig, {{"keys", key}}, owner,
                  [key = std::string(key), done = std::move(done)](const ApiReply& reply) {
                    // The list is JSON text inside the JSON answer, so it is parsed a second time.
                    const Value list = parseJson(reply.reply["data"][key].text());
                    // A good answer without a list gives an empty one, but after a failed answer
                    // `done` doesn't run at all.
                    if (reply.ok) done(list.isList() ? toTable(list) : Value::list());
                  });
}

void sendInteraction(RoomContext& room, const Value& entry) {
  // An empty entry has no tool type to send.
  if (entry.empty()) return;
  // Nobody waits for the answer. The whole entry travels as text in `ext`, next to its type.
  room.api().call(op::sendInteractiveTool, {{"toolType", entry["type"].whole()}, {"ext", toJson(toMap(entry))}});
}

}  // namespace kx::room
