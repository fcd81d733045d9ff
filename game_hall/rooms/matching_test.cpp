/*
 * Drives the hall's match entrances on a simulated phone and checks which addresses are opened.
 * The fixture cans a hall with one game button and two match areas. The tests then can the match
 * replies, tap, and let phone time pass. A reply with flag 1 and an address leads straight on,
 * while flag 2 asks the user first. Setting phone.http.delay keeps a reply on its way, so that a
 * test can act before it arrives.
 */
#include "game_hall/core/HallFixture.h"

namespace kx::hall {
namespace {

using testing::ElementsAre;

class Matching : public HallFixture {
 protected:
  Matching() {
    answer(
        "v2/wolf/center/hall",
        R"({"buttonsV2":[{"mode":105,"name":"谁是卧底"}],"matchArea":[{"keyName":"chat","name":"闲聊"},{"keyName":"game","name":"一起玩"}],"list":[]})");
  }
  // Each tap also lets 0.1 of phone time pass, which counts towards every delay: after two taps, a
  // first reply delayed by 0.5 still has 0.3 to go.
  void tap(std::string_view text) {
    phone.tap(text);
    phone.advance(0.1);
  }
};

TEST_F(Matching, offersTheOwnRoomWhereNobodyPlays) {
  open();
  answer("v2/wolf/game/match", R"({"flag":1,"gotoUrl":"[a|b|theirs]"})");
  tap("谁是卧底");
  answer("v2/wolf/game/match", R"({"flag":2,"gotoUrl":"[a|b|own]"})");
  tap("谁是卧底");
  EXPECT_TRUE(phone.shows("暂无可匹配的房间，是否进入自己的房间"));
  tap("立即进入");
  EXPECT_THAT(phone.opened, ElementsAre("[a|b|theirs]", "[a|b|own]"));
  // Flag 1 without an address ends in the same question. There is nothing to open, so agreeing
  // brings up the sheet for making a room.
  answer("v2/wolf/game/match", R"({"flag":1,"gotoUrl":""})");
  tap("谁是卧底");
  tap("立即进入");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("房间封面"));
}

TEST_F(Matching, leadsAnImpatientFingerOnce) {
  open();
  answer("v2/wolf/game/match", R"({"flag":1,"gotoUrl":"[a|b|theirs]"})");
  phone.http.delay = 0.5;
  tap("谁是卧底");
  tap("谁是卧底");
  EXPECT_TRUE(phone.shows("匹配中"));
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("匹配中"));
  EXPECT_THAT(phone.opened, ElementsAre("[a|b|theirs]"));
}

TEST_F(Matching, leadsWhereTheUserWantedLast) {
  open();
  answer("v2/wolf/game/match", R"({"flag":1,"gotoUrl":"[a|b|game]"})");
  answer("v3/wolf/center/roomMatch", R"({"flag":1,"gotoUrl":"[a|b|chat]"})");
  phone.http.delay = 2;
  tap("谁是卧底");
  phone.advance(0.5);
  tap("闲聊");
  phone.advance(1.5);
  // The first tap is at 0 and the second at 0.6, so the replies are due at 2 and 2.6. It is now
  // 2.2: the overtaken reply has come and must neither open its room nor end the waiting.
  EXPECT_TRUE(phone.shows("匹配中"));
  phone.advance(1);
  EXPECT_THAT(phone.opened, ElementsAre("[a|b|chat]"));
  EXPECT_FALSE(phone.shows("匹配中"));
}

// Whoever waits in vain for a match may choose a room himself.
TEST_F(Matching, leadsNobodyAwayFromWhereHeHasGone) {
  open();
  answer("v2/wolf/game/match", R"({"flag":1,"gotoUrl":"[a|b|theirs]"})");
  answer("v3/wolf/center/roomMatch", R"({"flag":1,"gotoUrl":"[a|b|theirs]"})");
  for (const std::string_view entrance : {"谁是卧底", "闲聊"}) {
    phone.http.delay = 2;
    tap(entrance);
    phone.host.openPage({"a room of his choice", {}, ""});
    phone.advance(3);
    EXPECT_THAT(phone.opened, testing::IsEmpty()) << entrance;
    phone.opened.clear();
    phone.page().close();
    phone.advance(1);
  }
}

TEST_F(Matching, leavesWhoeverMakesHisOwnRoomAlone) {
  answer("v2/wolf/center/hall",
         R"({"profile":{"name":"星星"},"matchArea":[{"keyName":"chat","name":"闲聊"}],"list":[],
             "buttonsV2":[{"mode":105,"name":"谁是卧底"}],"options":[{"mode":101,"name":"六人局"}]})");
  answer("v3/wolf/center/roomMatch", R"({"flag":1,"gotoUrl":"[a|b|theirs]"})");
  answer("v2/wolf/game/match", R"({"flag":1,"gotoUrl":"[a|b|theirs]"})");
  for (const auto& [tab, match, button, sheet] :
       {std::array{"推荐", "闲聊", "创建房间", "房间封面"}, {"游戏", "谁是卧底", "玩游戏", "六人局"}}) {
    open();
    tap(tab);
    phone.advance(1);
    // Slow only from here on, so that the tab is settled first. The button is tapped 0.1 after the
    // match, while the reply is still on its way.
    phone.http.delay = 2;
    tap(match);
    tap(button);
    phone.advance(3);
    EXPECT_TRUE(phone.shows(sheet));
    EXPECT_THAT(phone.opened, testing::IsEmpty()) << match;
    phone.http.delay = 0;
  }
}

TEST_F(Matching, goesOnAsLongAsTheUserWants) {
  open();
  answer("v3/wolf/center/roomMatch", R"({"flag":2,"gotoUrl":"[a|b|c]"})");
  tap("闲聊");
  tap("继续匹配");
  EXPECT_EQ(phone.http.count("v3/wolf/center/roomMatch"), 2);
  tap("稍后再试");
  EXPECT_TRUE(phone.opened.empty());
  phone.http.on("v3/wolf/center/roomMatch", parseJson(R"({"errcode":3,"errmsg":"稍等"})"));
  tap("闲聊");
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("稍等"));
  tap("一起玩");
  EXPECT_TRUE(phone.shows("狼人游戏")) << "a page of its own";
}

}  // namespace
}  // namespace kx::hall
