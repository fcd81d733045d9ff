/*
 * Follows an invitation in the chat through the whole simulated app, from the pushed line to the
 * request or page that results. One test creates a room of one's own from the offer; the other
 * leaves the page while an answer is under way and expects that nothing opens.
 */
#include <gmock/gmock.h>

#include "game_room/pages.h"
#include "local_service/attach.h"
#include "platform/services/HostUserProfile.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"
#include "platform/views/PageWindow.h"
#include "platform/views/TextTarget.h"

namespace kx::room {
namespace {

// An invitation to billiards in the chat leads whoever has no room to one of his own.
void makeRoom(std::string_view nickname, void (*write)(TextTarget& field), std::string_view name) {
  // The nickname is set before the pages open, since the sheet proposes it as the room's name. The
  // callback then edits that text, and name is what should be sent.
  TestHost phone;
  phone.host.user.nickname = nickname;
  phone.host.user.avatar = "portrait_7";
  const auto service = service::serve(phone);
  addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  phone.advance(3);
  service->push("1001",
                Value::map({{"eventid", 549}, {"text", "来打台球"}, {"imSource", "newGame"}, {"jumpType", "1"}}));
  phone.advance(2);
  const auto tap = [&phone](std::string_view text) {
    phone.tap(text);
    phone.advance(1);
  };
  // Success with an empty address is the answer that brings up the offer.
  phone.http.on("v2/wolf/game/play", parseJson(R"({"ec": 0, "data": {"gotoUrl": ""}})"));
  tap("前往");
  EXPECT_TRUE(phone.shows("您暂无房间，是否现在创建？"));
  // A tap beside the card must not close it; otherwise the next tap would find no button.
  phone.tap({187, 60});
  phone.advance(1);
  tap("稍后再说");
  EXPECT_FALSE(phone.shows("房间封面"));
  // Having refused once doesn't prevent the offer from coming again.
  tap("前往");
  tap("创建房间");
  EXPECT_TRUE(phone.shows("房间封面") && phone.shows(nickname));
  phone.tap({300, 655});  // behind the name
  write(*phone.window().typing());
  tap("创建");
  const Value& sent = phone.http.last("v2/wolf/center/create").params;
  EXPECT_EQ(sent["name"].text(), name);
  EXPECT_EQ(sent["mode"].text() + "/" + sent["source"].text(), "106/click_my_room");
  phone.advance(3);
  // The new room shows no more than the beginning of a long name: of ten characters, the first
  // seven are looked for.
  EXPECT_TRUE(phone.shows(firstCharacters(name, 7)));
  EXPECT_THAT(phone.errors, testing::IsEmpty());
}

TEST(ChatActions, offerARoomOfOnesOwn) {
  // Typing continues behind the proposed nickname, so 星星 and 的球桌 make 星星的球桌.
  makeRoom(
      "星星", [](TextTarget& field) { field.type("的球桌"); }, "星星的球桌");
  // Of a long nickname only what he takes away is missing.
  makeRoom(
      "一二三四五六七八九十百", [](TextTarget& field) { field.press(EditKey::Backspace); }, "一二三四五六七八九十");
}

// On a slow line the user has gone on by himself when the answer comes.
TEST(ChatActions, leadNobodyAwayFromWhereHeHasGone) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = false});
  addGameRoomPages(phone.host);
  // The entry carries a goto of its own, and the first goOn() checks that this one isn't followed
  // under another page either.
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}, {"goto", "[a|url|b]"}}));
  // Lays an empty page over the room, waits longer than any answer here takes, expects nothing
  // opened, and comes back.
  const auto goOn = [&phone] {
    phone.openEmpty();
    phone.advance(5);
    EXPECT_THAT(phone.opened, testing::IsEmpty());
    phone.page().close();
    phone.advance(1);
  };
  goOn();
  service->push("1001",
                Value::map({{"eventid", 549}, {"text", "来打台球"}, {"imSource", "newGame"}, {"jumpType", "1"}}));
  phone.advance(2);
  phone.http.on("v2/wolf/game/play", parseJson(R"({"ec": 0, "data": {"gotoUrl": "[a|url|b]"}})"));
  // Two seconds are enough to leave before the answer, and it still falls within the five that
  // goOn() waits.
  phone.http.delay = 2;
  phone.tap("前往");
  goOn();
  // The same tap without leaving opens the page. Exactly one entry shows that the earlier answer
  // was dropped and not merely put off.
  phone.tap("前往");
  phone.advance(5);
  EXPECT_THAT(phone.opened, testing::ElementsAre("[a|url|b]"));
}

}  // namespace
}  // namespace kx::room
