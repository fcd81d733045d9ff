#include "game_room/parts/chat/KXWolfRoomComponentChatViewPresenter.h"

#include <algorithm>
#include <set>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/logs/reportCheckError.h"
#include "foundation/page/PageParams.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/serviceAddress.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/parts/chat/KXWolfRoomComponentChatView.h"
#include "platform/PageHost.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

constexpr int InATick = 20;

}  // namespace

template <class Event>
void KXWolfRoomComponentChatViewPresenter::hear() {
  m_room.events().on<Event>(m_life, [this](const Event& event) { insertOneMessage(chatLine(event)); });
}

KXWolfRoomComponentChatViewPresenter::KXWolfRoomComponentChatViewPresenter(RoomContext& room, const ChatPlace& place,
                                                                           std::function<void(const ChatCell&)> tapped)
    : m_room(room),
      m_list(std::make_unique<KXWolfRoomComponentChatView>(
          ChatFacts{room, place.width - place.left,
                    [tapped = std::move(tapped)](int code, const Value& info) {
                      tapped({code, info});
                    }})),
      m_timer(room.page().loop(), 1) {
  hear<ChatNormalMessage>();
  hear<ChatSystemMessage>();
  hear<ChatEnterRoomMessage>();
  hear<ChatSystemActionMessage>();
  hear<ChatGiftMessage>();
  EventBus& events = room.events();
  events.on<ChatSystemCustomizeActionMessage>(
      m_life, [this](const auto& message) { insertOneMessage(chatLine(m_room, message)); });
  events.on<ChatSyncMessageDataMessage>(m_life, [this](const auto& changed) { m_list->syncMessageData(changed.line); });
  events.on<RoomNoticeMsg>(m_life, [this](const auto& notice) { roomNoticeMsg(notice.push["announcement_list"]); });
  events.on<IMPushMessage>(m_life,
                           [this](const auto& message) { imPushHandler(MessageID(message.eventId), message.push); });
  events.answer<ClearChatData>(m_life, [this](const auto&) { return (clearAndLoadTableViewData(), true); });
}

KXWolfRoomComponentChatViewPresenter::~KXWolfRoomComponentChatViewPresenter() = default;

Ref<HostView> KXWolfRoomComponentChatViewPresenter::getContentView() { return Ref<HostView>(m_list->view()); }

// ---- From the queue to the list

void KXWolfRoomComponentChatViewPresenter::insertOneMessage(ChatLinePtr line, bool special) {
  m_waiting.add(std::move(line), special);
  if (!m_timer.running()) m_timer.start([this] { drain(); });
}

void KXWolfRoomComponentChatViewPresenter::drain() {
  if (!m_list->isLaidOut()) return;
  const ChatLines batch = m_waiting.take(InATick);
  if (batch.size() < InATick) m_timer.stop();
  m_list->insertMuchMessages(batch);
}

void KXWolfRoomComponentChatViewPresenter::clearAndLoadTableViewData() { m_list->clear(); }
ChatLines KXWolfRoomComponentChatViewPresenter::takeHeadRows() { return m_list->takeNotices(); }
void KXWolfRoomComponentChatViewPresenter::setupTableViewSources(ChatLines headRows) {
  m_list->setupTableViewSources(std::move(headRows));
}

void KXWolfRoomComponentChatViewPresenter::remove(const std::function<bool(const ChatLine&)>& unwanted) {
  m_waiting.remove(unwanted);
  m_list->remove(unwanted);
}

// ---- Notices

void KXWolfRoomComponentChatViewPresenter::setupRoomInfoNoticeData(const Value& joinReply) {
  checkColors(m_room.page(), m_room.trace(), joinReply);
  const auto notice = [this](const std::string& text, const std::string& color = "") {
    if (!text.empty()) insertOneMessage(noticeLine(text, color), true);
  };
  const Value first = joinReply["msg_notice"], risk = joinReply["msg_risk"];
  notice(first["text"].text(), first["color"].text());
  notice(joinReply["verify_text"].text());
  notice(risk["text"].text(), risk["color"].text());
  const std::string own = joinReply["room_notice"].text();
  notice("房间公告：" + (own.empty() ? "欢迎来到本房间!" : own));
  roomNoticeMsg(joinReply["announcement_list"]);
}

void KXWolfRoomComponentChatViewPresenter::roomNoticeMsg(const Value& announcements) {
  for (const Value& announcement : announcements.items()) {
    if (!announcement["notice"].text().empty()) insertOneMessage(announcementLine(announcement), true);
  }
}

// ---- Pushes

void KXWolfRoomComponentChatViewPresenter::imPushHandler(MessageID id, const Value& push) {
  switch (id) {
    case MessageID::KX_WOLF_ROOM_CUSTOMIZE_SYSTEM_MESSAGE_EVENTID:
      if (push["type"].num() == 1) insertOneMessage(chatLine(ChatSystemCustomizeMessage{1, push["texts"]}));
      return;
    case MessageID::KX_WOLF_ROOM_SYSTEM_MESSAGE_EVENTID: return systemMessage(push);
    case MessageID::KX_WOLF_ROOM_SYSTEM_ICON_MESSAGE_EVENTID: return iconMessage(push);
    case MessageID::KX_WOLF_ROOM_GIFT_CONTENT_EVENTID: {
      const Value gift = push["vgift_info"];
      return insertOneMessage(
          chatLine(ChatGiftMessage{push["sender"], push["receiver"], gift["name"].text(), gift["gift_num"].text()}));
    }
    case MessageID::KX_WOLF_ROOM_REMOVE_MSG:
      return remove([kanuid = push["kanuid"].text()](const ChatLine& line) {
        return line.kind == NORMAL_MSG && line.from.kanuid == kanuid;
      });
    case MessageID::KX_WOLF_ROOM_MESSAGE_REMOVE_BY_ID: {
      std::set<std::string> ids;
      for (const Value& each : push["msgIds"].items()) ids.insert(each.text());
      ids.erase("");
      return remove([&ids](const ChatLine& line) { return line.kind == NORMAL_MSG && ids.contains(line.id); });
    }
    default: return;
  }
}

void KXWolfRoomComponentChatViewPresenter::systemMessage(const Value& push) {
  const Value room = push["cid"];
  const bool elsewhere = room && room.text() != m_room.store().getRoomId();
  if (!elsewhere && push["kanuid"].text() != m_room.store().self.getKanuId()) insertOneMessage(specialLine(push));
}

void KXWolfRoomComponentChatViewPresenter::iconMessage(const Value& push) {
  if (!push["text"]) return;
  ChatLinePtr line = iconLine(push);
  if (push["imSource"].text() == "welfare") line->data.set("gotoUrl", welfareRoomTaskGoto());
  insertOneMessage(std::move(line));
}

std::string KXWolfRoomComponentChatViewPresenter::welfareRoomTaskGoto() const {
  const std::string& address = serviceAddress(m_room, m_room.settings().scripts);
  const Value prm = Value::map({
      {"source", "index_game_9"},
      {"fold", Value::map({{"compat", 1}, {"color", "#66000000"}, {"clickable", 1}})},
      {"ext", "[]"},
      {"url", address + "KXWolfExtMain.vela?_bid=1000946&showLoading=0&gotoType=2&defaultIndex=1"},
      {"entry", "welfareCenter"},
      {"m_ext", Value::map({{"roomid", m_room.store().getRoomId()}})},
      {"nextpage", Value::list()},
  });
  const Value action =
      Value::map({{"t", "福利中心"}, {"a", "goto_universal_velapage"}, {"a_id", ""}, {"prm", toJson(prm)}});
  return toJson(Value::map(
      {{"m", action}, {"cb_prm", Value::map({{"content_id", ""}, {"source", ""}})}, {"cb_path", ""}, {"cb_url", ""}}));
}

}  // namespace kx::room
