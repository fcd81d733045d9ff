/*
 * Collects chat lines from room events and direct calls, holds them in m_waiting and moves them
 * into the list view in batches on a one-second timer. insertOneMessage starts the timer when it
 * stands still, and drain stops it once a batch comes out short. Because a line may be waiting or
 * already shown, removal has to search both places. Clearing touches the list alone, so lines that
 * still wait arrive afterwards.
 */
#include "game_room/parts/chat/KXWolfRoomComponentChatViewPresenter.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/logs/reportCheckError.h"
#include "foundation/page/PageParams.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/serviceAddress.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/parts/chat/KXWolfRoomComponentChatView.h"
#include "platform/PageHost.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

constexpr int InATick = 20;

}  // namespace

template <class Event>
void KXWolfRoomComponentChatViewPresenter::hear() {
  // The handler uses the queue and the list through this. m_life is declared last in the class and
  // is therefore destroyed first, before either of them.
  m_room.events().on<Event>(m_life, [this](const Event& event) { insertOneMessage(chatLine(event)); });
}

// The list gets the width of its place less the left inset: 300 with the default inset of 10
// leaves 290.
KXWolfRoomComponentChatViewPresenter::KXWolfRoomComponentChatViewPresenter(RoomContext& room, const ChatPlace& place,
                                                                           std::function<void(const ChatCell&)> tapped)
    : m_room(room),
      m_list(
          std::make_unique<KXWolfRoomComponentChatView>(ChatFacts{room, place.width - place.left, std::move(tapped)})),
      m_timer(room.page().loop(), 1) {
  hear<ChatNormalMessage>();
  hear<ChatSystemMessage>();
  hear<ChatEnterRoomMessage>();
  hear<ChatSystemActionMessage>();
  hear<ChatGiftMessage>();
  hear<ChatSystemCustomizeMessage>();
  hear<ChatSystemUserMessage>();
  EventBus& events = room.events();
  // This event needs the room to build its line, so it can't go through hear, which passes the
  // event alone.
  events.on<ChatSystemCustomizeActionMessage>(
      m_life, [this](const auto& message) { insertOneMessage(chatLine(m_room, message)); });
  events.on<ChatSyncMessageDataMessage>(m_life, [this](const auto& changed) { m_list->syncMessageData(changed.line); });
  events.on<RoomNoticeMsg>(m_life, [this](const auto& notice) { roomNoticeMsg(notice.announcements); });
  events.on<ChatSystemIconMessage>(m_life, [this](const auto& message) { iconMessage(message); });
  events.on<RemoveMessagesOfUser>(m_life, [this](const auto& user) {
    removeWritten([&user](const ChatLine& line) { return line.from.kanuid == user.kanuid; });
  });
  events.on<RemoveMessageListById>(m_life, [this](const auto& lines) {
    removeWritten([&lines](const ChatLine& line) { return lines.ids.contains(line.id); });
  });
  // The comma clears the list first and then yields true as the reply to whoever asked.
  events.answer<ClearChatData>(m_life, [this](const auto&) { return (clearAndLoadTableViewData(), true); });
}

// Defaulted here because the header only declares the view's class, and unique_ptr needs the full
// type to delete it.
KXWolfRoomComponentChatViewPresenter::~KXWolfRoomComponentChatViewPresenter() = default;

Ref<HostView> KXWolfRoomComponentChatViewPresenter::getContentView() { return Ref<HostView>(m_list->view()); }

// ---- From the queue to the list

void KXWolfRoomComponentChatViewPresenter::insertOneMessage(ChatLinePtr line, bool special) {
  m_waiting.add(std::move(line), special);
  // A running timer isn't started again, or a steady stream of lines could keep putting off the
  // next batch.
  if (!m_timer.running()) m_timer.start([this] { drain(); });
}

void KXWolfRoomComponentChatViewPresenter::drain() {
  // Before the first layout nothing is taken, and the timer keeps running, so the lines stay
  // queued until a later tick.
  if (!m_list->isLaidOut()) return;
  const ChatLines batch = m_waiting.take(InATick);
  // A short batch means that the queue is empty. With exactly 20 waiting the first tick takes all
  // of them and the next one takes none and stops.
  if (batch.size() < InATick) m_timer.stop();
  m_list->insertMuchMessages(batch);
}

void KXWolfRoomComponentChatViewPresenter::clearAndLoadTableViewData() { m_list->clear(); }
ChatLines KXWolfRoomComponentChatViewPresenter::takeHeadRows() { return m_list->takeNotices(); }
void KXWolfRoomComponentChatViewPresenter::setupTableViewSources(ChatLines headRows) {
  m_list->setupTableViewSources(std::move(headRows));
}

// Of the lines that users have written.
void KXWolfRoomComponentChatViewPresenter::removeWritten(const std::function<bool(const ChatLine&)>& isUnwanted) {
  // Lines of any other kind stay, even when their user or id matches. The predicates hold
  // references, so they are valid only during this call.
  const auto isMeant = [&isUnwanted](const ChatLine& line) { return line.kind == NORMAL_MSG && isUnwanted(line); };
  m_waiting.remove(isMeant);
  m_list->remove(isMeant);
}

// ---- Notices

void KXWolfRoomComponentChatViewPresenter::setupRoomInfoNoticeData(const Value& joinReply) {
  checkColors(m_room.page(), m_room.trace(), joinReply);
  // Empty texts add no row, so a reply may lack any of these fields. The calls below fix the order
  // in which notices appear.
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

// ---- Welfare

void KXWolfRoomComponentChatViewPresenter::iconMessage(const ChatSystemIconMessage& message) {
  ChatLinePtr line = chatLine(message);
  // The link has to be in the line's data before the line is queued, as ownership is moved away
  // right after.
  if (message.link["imSource"].text() == "welfare") line->data.set("gotoUrl", welfareRoomTaskGoto());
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
  // The parameters go in as a JSON string within the JSON, so whoever reads the action has to
  // parse them a second time.
  const Value action =
      Value::map({{"t", "福利中心"}, {"a", "goto_universal_velapage"}, {"a_id", ""}, {"prm", toJson(prm)}});
  return toJson(Value::map(
      {{"m", action}, {"cb_prm", Value::map({{"content_id", ""}, {"source", ""}})}, {"cb_path", ""}, {"cb_url", ""}}));
}

}  // namespace kx::room
