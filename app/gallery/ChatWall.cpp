/*
 * Shows a room's chat filled with fixed sample lines, so that its different kinds can be seen
 * together. The constructor sets up the room, places the chat's view and its notices, then adds
 * the lines in three groups. Most lines are posted as messages on the room's event bus; the last
 * few are built by helpers and inserted into the chat directly.
 */
#include "app/gallery/ChatWall.h"

#include "app/gallery/look.h"
#include "foundation/events/EventBus.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "platform/PageHost.h"
#include "platform/values/Json.h"

namespace kx::gallery {

using namespace room;

// m_room is built from m_settings and m_chat from m_room, so the header has to declare them in
// that order.
ChatWall::ChatWall(HostView& in, PageHost& page)
    : m_room(page, m_settings), m_chat(m_room, {.width = 260}, [](const ChatCell&) {}) {
  m_room.store().setRoomInfo(parseJson(R"({"roomid": "1001", "model_type": 15})"));
  HostView& place = in.add<HostView>().left(Side).top(0).bottom(0).width(260);
  place.insert(m_chat.getContentView());
  m_chat.setupRoomInfoNoticeData(
      parseJson(R"({"room_notice": "今晚八点一起听歌", "msg_notice": {"text": "星沙提醒你：文明聊天，快乐交友"}})"));
  people();
  room();
  game();
}

void ChatWall::people() {
  ChatNormalMessage line{.id = "1", .text = "晚上好呀，今天想听什么？我先来点一首"};
  // owner refers to line.from, so the settings below change the line itself and must come before
  // it is posted.
  ChatSender& owner = line.from = {{.kanuid = "3", .name = "星河入梦", .avatar = "sun"}};
  owner.role = 2;
  owner.fortuneIcon = "coin";
  owner.nobleLevel = 105;
  owner.family = Value::map({{"text", "摘星楼"}, {"icon", "family"}, {"bgColor", "#F31C79"}, {"textColor", "#FFFFFF"}});
  m_room.events().post(line);
  ChatNormalMessage tail{.id = "2", .text = "随便，都好听"};
  tail.from = {{.kanuid = "4", .name = "青禾", .avatar = "moon"}};
  tail.from.role = 1;
  tail.from.tail = {.text = "来自同城", .icon = "place"};
  m_room.events().post(tail);
  // Has no text of its own: what it shows has to come from textType and textExtra.
  ChatNormalMessage dice{.id = "3", .textType = 2, .textExtra = parseJson(R"({"tool_type": 1, "dice_num": 5})")};
  dice.from = {{.kanuid = "5", .name = "面具先生", .avatar = "masked_avatar", .maskState = 1}};
  m_room.events().post(dice);
}

void ChatWall::room() {
  EventBus& events = m_room.events();
  events.post(ChatEnterRoomMessage{
      .guest = {{.kanuid = "6", .name = "知夏", .sex = "F"}}, .friendName = "云野", .friendType = 2});
  // The same message without a friend, so that both forms appear.
  events.post(ChatEnterRoomMessage{.guest = {{.kanuid = "7", .name = "九月"}}});
  events.post(ChatGiftMessage{.sender = {.kanuid = "4", .name = "青禾", .avatar = "moon"},
                              .receiver = {.name = "星河入梦"},
                              .giftName = "玫瑰",
                              .count = "9"});
  events.post(ChatSystemMessage{.text = "房间热度升到了第 3 名"});
  events.post(ChatSystemActionMessage{.text = "完成今日任务可领积分",
                                      .action = parseJson(R"({"msg_action_text": "去看看", "msg_action_type": 1})")});
  events.post(
      ChatSystemCustomizeActionMessage{.id = "8",
                                       .text = "云野 向你发出牵手邀请",
                                       .type = 2,
                                       .textColor = "#FFFFFFFF",
                                       .backgroundColor = "#FAC13BCC",
                                       .action = parseJson(R"({"msg_action_text": "同意", "msg_action_type": 2})")});
}

void ChatWall::game() {
  m_room.events().post(ChatSystemIconMessage{.text = "云野 邀请你一起打台球",
                                             .link = Value::map({{"icon", "moon"}, {"imSource", "newGame"}})});
  // From here on the lines skip the event bus and go straight into the chat.
  m_chat.insertOneMessage(judgeLine(StyledText("天黑请闭眼")));
  // Two entries at the extremes: seat 3 with five records, which makes a long row, and a seatid of
  // 0 with just one.
  m_chat.insertOneMessage(voteLine(parseJson(
      R"([{"seatInfo": {"seatid": 3, "sex": "F"}, "record": [{"seatid": 1}, {"seatid": 2}, {"seatid": 4, "sex": "F"}, {"seatid": 5}, {"seatid": 6}]},
                                                {"seatInfo": {"seatid": 0}, "record": [{"seatid": 3}]}])")));
  // One string holds the whole log: line breaks part the nights and days from their events, and
  // seat numbers stand in brackets.
  m_chat.insertOneMessage(logLine("第1夜\n狼人杀死了[3]\n第1天\n[5]被投票出局"));
}

}  // namespace kx::gallery
