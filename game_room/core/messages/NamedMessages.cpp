/*
 * Sorts pushes by the name in their "messageID". A name is cut at its underscores: the first three
 * parts choose the listeners, the last or the fourth can send a copy to other pages.
 * preHandleMessage copies and logs a push without deciding its fate, while take answers whether it
 * ends here. The two don't call each other; they share the room and the way a name is cut.
 */
#include "game_room/core/messages/NamedMessages.h"

#include <cassert>
#include <utility>

#include "foundation/logs/TraceLogger.h"
#include "foundation/logs/masked.h"
#include "foundation/page/PageParams.h"
#include "foundation/text/Tables.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/events/ChannelEvents.h"
#include "game_room/core/messages/readPacket.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostHttpClient.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

// These go by name alone, also when they come without one.
enum NamedEvent : int { WorldWord = 602, ForPages1 = 616, ForPages2 = 617 };

// Empty parts are dropped, so extra underscores don't matter: "__room_pk__data_more" gives room,
// pk, data and more.
std::vector<std::string> partsOf(std::string_view name) {
  if (name.empty()) return {};
  std::vector<std::string> parts = split(name, "_");
  std::erase(parts, "");
  return parts;
}

// What handlers are filed under; empty: nothing is.
std::string keyOf(const std::vector<std::string>& parts) {
  return parts.size() < 3 ? "" : parts[0] + '_' + parts[1] + '_' + parts[2];
}

}  // namespace

void NamedMessages::on(std::string_view name, const LifeSign& owner, Handler handler) {
  std::string key = keyOf(partsOf(name));
  assert(!key.empty() && "a shorter name is never found");
  // With NDEBUG the assert is gone, and this return still keeps the empty key out of the map.
  if (key.empty()) return;  // else it would hear all that has no name
  m_listeners[std::move(key)].add(owner, std::move(handler));
}

void NamedMessages::preHandleMessage(int eventId, const Value& push) const {
  const std::string name = push["messageID"].text();
  if (const std::vector<std::string> parts = partsOf(name); !parts.empty()) {
    // Two parts are enough here, unlike for listeners. "dragon_vela" is posted under its own name,
    // a "qp" name under one fixed event, where event_name tells it apart.
    if (parts.back() == "vela") repost(name, ScriptSide, name, push);
    if (parts.back() == "qp") repost(channel::RoomEventForWeb, WebSide, name, push);
  }
  if (m_room.params().isTestEnvironment()) {
    // The push is masked before it goes out, and the reply is dropped because nothing waits for
    // it.
    m_room.api().post("/v2/wolf/data/clientLog",
                      Value::map({{"kanuid", m_room.store().self.getKanuId()},
                                  {"roomid", m_room.store().getRoomId()},
                                  {"category", "room_im_message"},
                                  {"msg", toJson(masked(push))},
                                  {"url", eventId}}),
                      m_room.life(), [](const HttpReply&) {});
  }
  m_room.trace().logIM(push);
}

void NamedMessages::repost(std::string_view event, unsigned side, const std::string& name, const Value& push) const {
  // A push without these fields still yields both in the copy, as "1001" and as empty text.
  const Value id = push["qp_id"], time = push["timestamp"];
  m_room.host().events.post(event, eventMessage(Value::map({{"qp_id", id ? id : "1001"},
                                                            {"timestamp", time ? time : ""},
                                                            {"event_name", name},
                                                            {"event_type", name},
                                                            {"info", toMap(push)},
                                                            {"info_json", toJson(push)}}),
                                                side));
}

bool NamedMessages::deliver(const std::string& key, int eventId, const Value& packet) const {
  const auto found = m_listeners.find(key);
  // A key whose listeners are all gone counts as unknown, so take still goes on to the pages.
  if (found == m_listeners.end() || !found->second.heard()) return false;
  found->second.tell(readPacket(eventId, packet));
  return true;
}

bool NamedMessages::take(int eventId, const Value& packet) const {
  const std::vector<std::string> parts = partsOf(packet["messageID"].text());
  // A name of one or two parts gives the empty key, which finds nothing because on() files nothing
  // under it. Only a 602 without a name is looked up as Room_Word_show; a 602 with a name goes by
  // that name.
  if (deliver(parts.empty() && eventId == WorldWord ? "Room_Word_show" : keyOf(parts), eventId, packet)) return true;

  const bool isForPages = eventId == ForPages1 || eventId == ForPages2,
             notifies = parts.size() > 3 && parts[3] == "notify";
  // Reached only when no listener took the packet. The two reasons add up: 617 with "a_b_c_notify"
  // is posted 1 + 1 = 2 times, 503 with that name once.
  for (int copies = isForPages + notifies; copies > 0; --copies) {
    const Value news = Value::map({{"event_name", eventId}, {"info", toMap(packet)}, {"info_json", toJson(packet)}});
    m_room.host().events.post(channel::PushToPages, eventMessage(news));
  }
  // A 602 ends here even if nobody heard it and nothing was posted.
  return isForPages || notifies || eventId == WorldWord;
}

}  // namespace kx::room
