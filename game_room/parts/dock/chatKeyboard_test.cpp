/*
 * Sends lines and opens the keyboard under different permissions of a recorded mode, and checks
 * requests, toasts and unsent lines. The waits after a step let dialogs, replies and toasts appear
 * before they are looked at.
 */
#include "game_room/parts/dock/chatKeyboard.h"

#include "game_room/core/messages/RecordedRoom.h"
#include "game_room/core/state/RoomChat.h"
#include "game_room/core/state/RoomGifts.h"
#include "game_room/parts/dock/KXWolfRoomCpnKeyboard.h"
#include "platform/views/HostEditText.h"

namespace kx::room {
namespace {

class ChatKeyboard : public RecordedRoom {
 protected:
  // The user is 7 and the room's owner is 9, so a barrage gift has a receiver other than its
  // sender.
  ChatKeyboard() { store.setRoomInfo(parseJson(R"({"model_type": 3, "owner": 9, "user_info": {"kanuid": "7"}})")); }
};

TEST_F(ChatKeyboard, speaksAsTheGameAllows) {
  constexpr std::string_view Audience = "v2/wolf/game/sendBarrage";
  sendNormalMsg(room, {});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("文本为空"));
  // Under this pair nobody may speak, and turning the barrage on doesn't help.
  mode.textPermission = {1, 3};
  sendNormalMsg(room, {.text = "hi", .barrage = true});
  EXPECT_EQ(phone.http.requests.size(), 0u);

  mode.textPermission = {1, 2};
  phone.http.on(Audience, parseJson(R"({"ec":5,"em":"hush"})"));
  // The barrage is on, yet the line goes to the audience without a price, since the rule isn't 0.
  sendNormalMsg(room, {.text = "hi", .barrage = true});
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last(Audience).params["text"], "hi");
  EXPECT_TRUE(phone.shows("hush"));

  store.setHostInfo(parseJson(R"({"kanuid":"7"})"));
  mode.textPermission = {1, 1};
  sendNormalMsg(room, {.text = "hi", .kanuid = "5", .name = "Lu", .barrage = true});
  EXPECT_EQ(phone.http.count("union/poke/sendMsg"), 1) << "a chat line, which pokes whom it mentions";

  // Rule 0 with the barrage on asks for confirmation first, and the 3 has no effect.
  mode.textPermission = {0, 3};
  sendNormalMsg(room, {.text = "hi", .barrage = true});
  phone.advance(0.5);
  phone.tap("确认，今日不再提示");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("参数异常")) << "the mode has no such gift yet";
  store.gifts.specailGiftData = parseJson(R"({"marry_barrage":{"category":"2002","id":"6","price":9}})");
  // No tap is needed now: the answer above was "don't ask again today", so the gift goes out
  // directly.
  sendNormalMsg(room, {.text = "hi", .barrage = true});
  phone.advance(0.5);
  const Value sent = phone.http.last("v1/vgift/service/sendGift").params;
  EXPECT_EQ(sent["remote_id"].text() + " " + sent["gift_id"].text(), "9 6");
  EXPECT_EQ(parseJson(sent["biz_params"].text())["barrage"], "hi");
  EXPECT_TRUE(phone.shows("发送成功"));
}

TEST_F(ChatKeyboard, paysThePriceThatItAskedAbout) {
  store.gifts.specailGiftData = parseJson(R"({"marry_barrage": {"category": "2002", "id": "6", "price": 9},
                                              "couple_barrage": {"category": "2003", "id": "7", "price": 99}})");
  sendNormalMsg(room, {.text = "hi", .barrage = true});
  phone.advance(0.5);
  phone.tap("取消");
  EXPECT_EQ(store.chat.unsent.take().text, "hi") << "who finds it too dear can still say it in the chat";
  sendNormalMsg(room, {.text = "hi", .barrage = true});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("发送弹幕需消耗9缇缇币,是否发送?"));
  // The mode's gift changes while the question about 9 coins still stands. The gift sent must be
  // 6, the one asked about, and not 7 for 99.
  store.setRoomInfo(parseJson(R"({"model_type": 14})"));  // another game begins
  phone.tap("确认，今日不再提示");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last("v1/vgift/service/sendGift").params["gift_id"].text(), "6");
  // The line was sent, so none is left waiting.
  EXPECT_EQ(store.chat.unsent.take().text, "");
}

TEST_F(ChatKeyboard, opensTheKeyboardAsTheGameAllows) {
  const auto open = [this](const UserId& kanuid, const std::string& name) {
    showKeyBoard(room, kanuid, name);
    phone.advance(0.5);
    return phone.find<HostEditText>();
  };
  mode.refusal = "暂时无法发送文本消息";
  // A refusal shows its reason and opens no keyboard.
  EXPECT_FALSE(open("5", "Lu"));
  EXPECT_TRUE(phone.shows(mode.refusal));
  mode.refusal = "";
  ASSERT_TRUE(open("5", "Lu"));
  EXPECT_EQ(phone.find<HostEditText>()->text(), "@Lu:");
  EXPECT_TRUE(phone.findPicture("emoji"));
  destroyKeyboard(room);
  phone.advance(0.5);
  EXPECT_FALSE(phone.find<HostEditText>());

  // For the audience the keyboard still opens, but without its emoji button. The id 7 is the
  // user's own, so the mention is dropped too.
  mode.textPermission = {1, 2};
  ASSERT_TRUE(open("7", "me"));
  EXPECT_EQ(phone.find<HostEditText>()->text(), "") << "nobody mentions himself";
  EXPECT_FALSE(phone.findPicture("emoji"));
}

}  // namespace
}  // namespace kx::room
