/*
 * Drives the keyboard bar on a simulated phone, whose clock moves only when a test advances it and
 * whose server answers are set beforehand or held back. Lines that reach the room are collected in
 * sent, while world words are seen in the requests. Reopening makes a new keyboard on the same
 * store, which is how unsent lines pass from one to the next. The last two tests are about the
 * emoji panel.
 */
#include "game_room/parts/dock/KXWolfRoomCpnKeyboard.h"

#include <gmock/gmock.h>

#include "game_room/core/state/RoomChat.h"
#include "game_room/core/state/StoreFixture.h"
#include "game_room/parts/dock/EmojiPanel.h"
#include "platform/services/HostUserProfile.h"
#include "platform/values/Json.h"
#include "platform/views/HostEditText.h"

namespace kx::room {
namespace {

using testing::ElementsAre;

class KeyboardTest : public StoreFixture {
 protected:
  // Advances one second, enough for the short delay before the keyboard shows. A line for the room
  // is noted as "hi|3|Milan", with "|flies" added for a barrage.
  void open(KeyboardPlace place = {}) {
    keyboard = std::make_unique<KXWolfRoomCpnKeyboard>(
        room, phone.window(), std::move(place),
        [this](const Draft& draft) {
          sent.push_back(draft.text + "|" + draft.kanuid + "|" + draft.name + (draft.barrage ? "|flies" : ""));
        },
        nullptr);
    phone.advance(1);
  }
  std::string written() const { return phone.find<HostEditText>()->text(); }

  std::vector<std::string> sent;
  std::unique_ptr<KXWolfRoomCpnKeyboard> keyboard;
};

TEST_F(KeyboardTest, mentionsWithAnUntouchedPrefix) {
  open({.kanuid = "3", .name = "Milan"});
  EXPECT_EQ(written(), "@Mil:");
  phone.tap("发送");
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("发送内容不能为空"));
  // The empty attempt has started the rest of 0.3 seconds; without this wait the next tap on send
  // would be ignored.
  phone.advance(0.5);
  phone.type("hi");
  phone.tap("发送"), phone.tap("发送");
  EXPECT_THAT(sent, ElementsAre("hi|3|Milan")) << "a double tap sends once";
  // Hiding after 0.25 and removing 0.5 later make 0.75 seconds at most.
  phone.advance(1);
  EXPECT_FALSE(keyboard->isOpen());

  const std::string prefix = "@Mil:";
  // Without the colon the prefix is no longer whole, so the mention is lost.
  EXPECT_EQ(splitMention("@Milhi", prefix, "3", "Milan").kanuid, "");
  EXPECT_EQ(splitMention("hi", "@:", "", "").text, "hi");
}

// A tap beside the bar and the back key both keep the line together with its mention, and
// reopening without a mention brings both back. Once sent, it is offered no more.
TEST_F(KeyboardTest, offersWhatWasLeftUnsent) {
  open({.kanuid = "3", .name = "Milan"});
  phone.type("later");
  phone.tap(Point{100, 100});
  phone.advance(1);
  EXPECT_FALSE(keyboard->isOpen());
  open();
  EXPECT_EQ(written(), "@Mil:later");
  phone.type("!");
  phone.window().backKey();
  phone.advance(1);
  EXPECT_FALSE(keyboard->isOpen());
  open();
  EXPECT_EQ(written(), "@Mil:later!");
  phone.tap("发送");
  phone.advance(1);
  open();
  EXPECT_EQ(written(), "");
  EXPECT_THAT(sent, ElementsAre("later!|3|Milan"));
}

// The line kept last is offered first, so "begun" comes before "lost". Anna's mention without text
// must push neither aside; it is offered only at the end, when no line with text is left.
TEST_F(KeyboardTest, offersEachLineThatNobodyHasHeard) {
  store.chat.unsent.keep({"lost", "3", "Milan"});
  store.chat.unsent.keep({"begun"});
  const auto turnToAnna = [this] {
    open({.kanuid = "4", .name = "Anna"});
    phone.tap(Point{100, 100});  // and writes her nothing
    phone.advance(1);
  };
  turnToAnna();
  for (const char* text : {"begun", "@Mil:lost"}) {
    open();
    EXPECT_EQ(written(), text);
    phone.tap("发送");
    phone.advance(1);
  }
  EXPECT_THAT(sent, ElementsAre("begun||", "lost|3|Milan"));
  turnToAnna();
  open();
  EXPECT_EQ(written(), "@Ann:");
}

TEST_F(KeyboardTest, asksWhatAWorldWordCosts) {
  phone.http.on("v3/wolf/nobility/worldBarrageCheck",
                parseJson(R"({"ec": 0, "data": {"canUse": true, "free": 0, "amount": 10}})"));
  phone.http.on("v3/wolf/nobility/worldBarrageSend", parseJson(R"({"ec": 0, "data": {"balance": 12}})"));
  open();
  phone.type("all");
  phone.tap("世");
  phone.turn();
  // Changing the mode leaves the typed text alone.
  EXPECT_EQ(written(), "all");
  phone.tap("发送");
  phone.advance(0.5);
  // No word is free, so the price of 10 has to be confirmed before anything is sent.
  EXPECT_EQ(phone.http.count("v3/wolf/nobility/worldBarrageSend"), 0);
  phone.tap("确认，今日不再提示");
  phone.advance(1);
  EXPECT_EQ(phone.http.last("v3/wolf/nobility/worldBarrageSend").params["text"].text(), "all");
  EXPECT_TRUE(sent.empty());
  EXPECT_EQ(phone.host.user.balance, 12) << "the phone knows what is left";

  phone.http.fail("v3/wolf/nobility/worldBarrageSend");
  phone.http.on("v2/wolf/user/getBalance", parseJson(R"({"ec": 0, "data": {"balance": 2}})"));
  // A new keyboard starts in chat mode, so the world has to be chosen again. The confirmation
  // above covers the rest of the day, and no second one is tapped here.
  open();
  phone.tap("世");
  phone.turn();
  phone.type("again");
  phone.tap("发送");
  phone.advance(1);
  EXPECT_EQ(phone.host.user.balance, 2) << "also after a lost answer";
}

TEST_F(KeyboardTest, whoeverTurnsBackWritesToTheRoom) {
  constexpr const char* Check = "v3/wolf/nobility/worldBarrageCheck";
  phone.http.hold(Check);
  open();
  phone.type("all");
  phone.tap("世");
  phone.advance(1);
  phone.tap("普");
  phone.advance(1);
  // The late answer allows world words, but the tap back to chat has cancelled the question, so
  // the line goes to the room.
  phone.http.answer(Check, parseJson(R"({"ec": 0, "data": {"canUse": true, "free": 3, "amount": 10}})"));
  phone.advance(0.5);
  phone.tap("发送");
  phone.advance(1);
  EXPECT_EQ(phone.http.count("v3/wolf/nobility/worldBarrageSend"), 0);
  EXPECT_THAT(sent, ElementsAre("all||"));
}

TEST_F(KeyboardTest, refusesWorldWordsOnlyWhileSomebodyWrites) {
  constexpr const char* Check = "v3/wolf/nobility/worldBarrageCheck";
  phone.http.hold(Check);
  // The same refusal comes once to an open bar, where it shows a toast, and once after leaving,
  // where it must stay silent.
  for (const bool leaves : {false, true}) {
    open();
    phone.tap("世");
    if (leaves) phone.tap(Point{100, 100});
    phone.advance(2);
    EXPECT_EQ(keyboard->isOpen(), !leaves);
    phone.http.answer(Check, parseJson(R"({"ec": 0, "data": {"canUse": false}})"));
    phone.advance(0.3);
    EXPECT_EQ(phone.shows("抱歉，您权限不足"), !leaves);
    // Gives the first round's toast time to go before the second round checks that there is none.
    phone.advance(2);
  }
}

TEST(EmojiPanelXLayoutConfig, fitsTheWindow) {
  EmojiPanelXLayoutConfig look;
  // Items are twice as high as wide, and the panel holds two item heights plus 88: 198 + 88 = 286,
  // and for the wider window 222.664 + 88 = 310.664.
  EXPECT_EQ(look.item(), (Size{49.5, 99}));
  EXPECT_EQ(look.panelHeight(), 286);
  look.contentWidth = 412;
  EXPECT_EQ(look.item(), (Size{55.666, 111.332}));
  EXPECT_NEAR(look.panelHeight(), 310.664, 1e-9);
}

TEST_F(KeyboardTest, showsInteractionsInTabs) {
  const Value tabs = parseJson(
      R"([{"tab_name": "one", "tab_list": [{"name": "wave", "type": 4}]}, {"tab_name": "none", "tab_list": []}])");
  Value chosen;
  ASSERT_TRUE(openEmojiPanelX(room, phone.window(), tabs, [&](const Value& item) { chosen = item; }, {}));
  // An empty list opens nothing and leaves the first panel in place.
  EXPECT_FALSE(openEmojiPanelX(room, phone.window(), tabs[1]["tab_list"], [](const Value&) {}, {}));
  phone.advance(1);
  // A tab without items is left out.
  EXPECT_FALSE(phone.shows("none"));
  phone.tap("wave");
  EXPECT_EQ(chosen["type"].num(), 4);
  phone.advance(1);
  // Choosing an item also closes the panel.
  EXPECT_FALSE(phone.shows("one"));
}

}  // namespace
}  // namespace kx::room
