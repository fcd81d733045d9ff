#include "app/nimbus/ChatPage.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <string>
#include <vector>

#include "app/tellOfElsewhere.h"
#include "local_service/attach.h"
#include "nimbus/pages.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostTableView.h"
#include "platform/views/TextTarget.h"

namespace kx {
namespace {

// Whole visits from the feed, in the world of the small service.
class ChatPageTest : public testing::Test {
 protected:
  ChatPageTest() {
    nimbus::addNimbusPages(phone.host);
    addPrivateChats(phone.host);
  }
  void open(std::string_view script, const Value& params = {}) {
    phone.open(script, params);
    phone.advance(1);
  }
  void tap(std::string_view text, double wait = 1) {
    phone.tap(text);
    phone.advance(wait);
  }
  void send(std::string_view text) {
    phone.type(text);
    phone.window().typing()->press(EditKey::Return);
    phone.advance(2);
  }

  TestHost phone;
  std::shared_ptr<service::GameService> service = service::serve(phone);
};

TEST_F(ChatPageTest, aFriendIsRenamedAndAChatIsCleared) {
  open("NimbusPersonMiniCardView.vela", Value::map({{"userId", "20003"}}));
  tap("聊一聊");
  ASSERT_TRUE(phone.shows("程小舟"));
  tap("说点什么…");
  send("hello");
  EXPECT_TRUE(phone.shows("hello"));
  EXPECT_TRUE(phone.shows("嗯，慢慢说")) << "he answers";

  phone.tapPicture("more_gray");
  phone.advance(1);
  tap("备注");
  phone.tapPicture("close_gray");
  phone.type("a b");
  tap("保存");
  EXPECT_TRUE(phone.shows("备注只能用中英文")) << "the service has its rules";
  phone.tapPicture("close_gray");
  phone.type("Boat");
  tap("保存", 2);
  EXPECT_TRUE(phone.shows("聊天设置"));
  EXPECT_TRUE(phone.shows("Boat"));

  tap("清空聊天记录");
  tap("删除");
  phone.back();
  phone.advance(1);
  EXPECT_TRUE(phone.shows("Boat"));
  EXPECT_FALSE(phone.shows("hello"));
  open("NimbusProfilePage.vela", Value::map({{"userId", "20003"}}));
  EXPECT_TRUE(phone.shows("Boat")) << "the service knows it too";
}

TEST_F(ChatPageTest, whatIsAnsweredInPrivateStandsInTheChat) {
  open("NimbusAttractionPage.vela");
  tap("点击接收电波", 5);
  ASSERT_TRUE(phone.shows("收到电波"));
  phone.type("晚安");
  phone.advance(0.5);
  tap("发送", 2);
  const std::string author = phone.http.last("v4/nimbus/drift/reply").params["receiver"].text();
  open("goto_nimbus_session_list");
  ASSERT_TRUE(phone.shows("晚安"));
  tap("晚安");
  EXPECT_TRUE(phone.shows("晚安"));
  const std::size_t words = phone.texts().size();
  phone.advance(25);
  EXPECT_GT(phone.texts().size(), words) << "the other one answers, also while the chat is open";
  tap("说点什么…");
  send("hello");
  phone.back();
  open("goto_nimbus_chat", Value::map({{"remoteId", author}}));
  EXPECT_TRUE(phone.shows("hello"));
  EXPECT_EQ(std::ranges::count(phone.texts(), "晚安"), 1) << "it is heard of once";
  phone.host.nimbus.clearChat(author);
  open("goto_nimbus_session_list");
  EXPECT_FALSE(phone.shows("晚安"));
}

TEST_F(ChatPageTest, aNewcomerHasTalkedToNobody) {
  service::attachHall(*service, phone.host);
  open("NimbusFeedPage.vela");
  const Value said = Value::map({{"feedid", "79"}, {"receiver", "20003"}, {"content", "hello"}});
  service->answer("v4/nimbus/drift/reply", said);
  phone.advance(25);
  open("goto_nimbus_session_list");
  ASSERT_TRUE(phone.shows("程小舟"));
  service->answer("v4/nimbus/drift/reply", said);  // he still thinks about this one
  open("NimbusFeedMsgPage.vela", Value::map({{"topFeedId", "visitor"}}));
  phone.advance(25);
  EXPECT_EQ(phone.host.nimbus.unread(), 0);
  open("goto_nimbus_session_list");
  EXPECT_FALSE(phone.shows("程小舟"));
}

// What is on its way when the user joins anew was said to somebody else.
TEST_F(ChatPageTest, aNewcomerHearsNoLateAnswers) {
  service::attachHall(*service, phone.host);
  const auto joinAnew = [this] { service->answer("v4/nimbus/register/index", Value::map({{"answerIds", "1"}})); };
  open("goto_nimbus_chat", Value::map({{"remoteId", "20003"}}));
  phone.http.delay = 2;
  tap("说点什么…");
  phone.type("hello");
  phone.window().typing()->press(EditKey::Return);
  phone.advance(0.5);
  joinAnew();
  phone.advance(10);
  EXPECT_FALSE(phone.shows("hello"));
  open("goto_nimbus_session_list");
  phone.advance(5);
  EXPECT_FALSE(phone.shows("程小舟"));

  service->answer("v4/nimbus/drift/reply", Value::map({{"receiver", "20004"}, {"content", "hello"}}));
  open("goto_nimbus_session_list");  // asks for it
  joinAnew();
  phone.advance(10);
  EXPECT_FALSE(phone.shows("hello"));
}

TEST_F(ChatPageTest, theBellTellsOfPrivateAnswers) {
  service::attachHall(*service, phone.host);
  open("NimbusFeedPage.vela");
  const int before = phone.host.nimbus.unread();
  service->answer("v4/nimbus/drift/reply", Value::map({{"feedid", "79"}, {"receiver", "20003"}, {"content", "hello"}}));
  phone.advance(25);
  EXPECT_EQ(phone.host.nimbus.unread(), before + 1);
  EXPECT_TRUE(phone.shows(std::to_string(before + 1)));
  open("goto_nimbus_session_list");
  const auto ones = [this] { return std::ranges::count(phone.texts(), "1"); };
  const auto unread = ones();
  tap("程小舟");
  EXPECT_EQ(phone.host.nimbus.unread(), before);
  phone.back();
  phone.advance(1);
  EXPECT_EQ(ones(), unread - 1);

  phone.http.delay = 2;
  for (const std::string_view page : {"goto_nimbus_session_list", "goto_nimbus_chat"}) {
    phone.open(page, Value::map({{"remoteId", "20003"}}));
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows("程小舟")) << "before the service has said it again: " << page;
  }
}

TEST_F(ChatPageTest, whatStandsInAnOpenChatIsRead) {
  open("goto_nimbus_session_list");
  open("goto_nimbus_chat", Value::map({{"remoteId", "20003"}}));
  const int before = phone.host.nimbus.unread();
  tap("说点什么…");
  phone.type("hello");
  phone.window().typing()->press(EditKey::Return);
  phone.advance(0.5);
  open("NimbusPersonMiniCardView.vela", Value::map({{"userId", "20003"}}));
  phone.advance(2);
  EXPECT_EQ(phone.host.nimbus.unread(), before) << "also below a card";
  phone.back(), phone.advance(1);
  tap("说点什么…");
  phone.type("hello");
  phone.window().typing()->press(EditKey::Return);
  phone.advance(0.5);
  open("NimbusProfilePage.vela", Value::map({{"userId", "20003"}}));
  phone.advance(2);
  EXPECT_EQ(phone.host.nimbus.unread(), before + 1) << "but not below a page";
}

TEST_F(ChatPageTest, whoLeavesAtOnceIsAnsweredToo) {
  open("goto_nimbus_session_list");
  open("goto_nimbus_chat", Value::map({{"remoteId", "20003"}}));
  tap("说点什么…");
  phone.type("hello");
  phone.window().typing()->press(EditKey::Return);
  phone.back();  // the keyboard
  phone.back();
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("消息"));
  EXPECT_TRUE(phone.shows("hello"));
  phone.advance(1.5);
  EXPECT_TRUE(phone.shows("嗯，慢慢说")) << "the open list hears of it";
  EXPECT_TRUE(phone.shows("刚刚"));
  tap("程小舟");
  EXPECT_TRUE(phone.shows("hello"));
  EXPECT_TRUE(phone.shows("嗯，慢慢说"));
}

TEST_F(ChatPageTest, theLatestWordsStayInSightWhenThePhoneIsFolded) {
  phone.unfold({800, 1000});
  open("goto_nimbus_chat", Value::map({{"remoteId", "20003"}}));
  for (int line = 1; line <= 9; ++line) {
    tap("说点什么…");
    send("line" + std::to_string(line));
  }
  phone.back();  // the keyboard
  phone.advance(2);
  phone.unfold({375, 667});
  phone.advance(1);
  EXPECT_TRUE(phone.shows("line9"));
}

TEST_F(ChatPageTest, whoeverReadsOlderWordsIsLeftThere) {
  open("goto_nimbus_chat", Value::map({{"remoteId", "20003"}}));
  tap("说点什么…");
  for (int line = 1; line <= 12; ++line) send("line" + std::to_string(line));
  const auto& words = *phone.find<HostTableView>();
  const auto sayAndReadOlder = [&](std::string_view text) {
    phone.type(text);
    phone.window().typing()->press(EditKey::Return);
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows(text)) << "he sees what he says";
    phone.drag({187, 100}, {187, 350});
    phone.advance(0.5);
    ASSERT_FALSE(words.isAtEnd(100));
  };
  sayAndReadOlder("one");
  phone.advance(3);
  EXPECT_FALSE(words.isAtEnd(100)) << "when he is answered";
  phone.back();
  phone.advance(1);
  EXPECT_FALSE(words.isAtEnd(100)) << "when the keyboard goes";
  phone.find<HostEditText>()->showKeyboard();
  phone.advance(1);
  EXPECT_TRUE(words.isAtEnd()) << "whoever writes sees the latest";
  sayAndReadOlder("two");
  sayAndReadOlder("three");
}

TEST_F(ChatPageTest, whoIsNotHeardIsTold) {
  constexpr std::string_view Say = "v4/nimbus/chat/say";
  open("goto_nimbus_session_list");
  for (const std::string_view told : {"网络请求失败，请稍后重试", "slowly"}) {
    for (const bool leaves : {false, true}) {
      SCOPED_TRACE(std::string(told) + (leaves ? ", elsewhere" : ""));
      phone.http.fail(Say);
      if (told == "slowly") phone.http.on(Say, Value::map({{"errcode", 9}, {"errmsg", told}}));
      open("goto_nimbus_chat", Value::map({{"remoteId", "20003"}}));
      phone.find<HostEditText>()->text("").showKeyboard();
      phone.http.delay = 1;
      phone.type("hello");
      phone.window().typing()->press(EditKey::Return);
      if (leaves) phone.back(), phone.back();
      phone.toasts.clear();
      phone.advance(2);
      phone.http.delay = 0;
      EXPECT_THAT(phone.toasts, testing::ElementsAre(told));
      if (leaves) phone.open("goto_nimbus_chat", Value::map({{"remoteId", "20003"}}));
      EXPECT_EQ(phone.find<HostEditText>()->text(), "hello");
      EXPECT_EQ(std::ranges::count(phone.texts(), "hello"), 1) << "the chat doesn't show it as said";
    }
  }
}

TEST_F(ChatPageTest, pinnedChatsStandFirst) {
  for (const std::string_view person : {"20011", "20003"}) {
    open("goto_nimbus_chat", Value::map({{"remoteId", person}}));
    tap("说点什么…");
    send("hello");
  }
  open("goto_nimbus_session_list");
  const auto first = [this] {
    const std::vector<std::string> texts = phone.texts();
    return *std::ranges::find_if(texts, [](const std::string& text) { return text == "半颗糖" || text == "程小舟"; });
  };
  EXPECT_EQ(first(), "程小舟");
  phone.host.nimbus.setPinned("20011", true);
  phone.advance(0.1);
  EXPECT_EQ(first(), "半颗糖");
  open("goto_nimbus_session_list");
  EXPECT_EQ(first(), "半颗糖") << "a new list knows it too";
  phone.host.nimbus.setPinned("20011", false);
  phone.advance(0.1);
  EXPECT_EQ(first(), "程小舟");
}

// His next words would go to her.
TEST_F(ChatPageTest, whoAnswersUnderTheFingerIsNotOpened) {
  for (const std::string_view person : {"20003", "20011"}) {
    open("goto_nimbus_chat", Value::map({{"remoteId", person}}));
    phone.find<HostEditText>()->text("hello").showKeyboard();
    phone.window().typing()->press(EditKey::Return);
  }
  phone.open("goto_nimbus_session_list");
  phone.advance(0.1);
  const Point there = phone.find("半颗糖")->frameInWindow().center();
  ASSERT_LT(there.y, phone.find("程小舟")->frameInWindow().y);
  phone.press(there, 0.8);
  phone.turn();
  ASSERT_TRUE(phone.shows("消息"));
  EXPECT_GT(phone.find("半颗糖")->frameInWindow().y, there.y) << "he was answered later";
  phone.tap(there);
  phone.advance(1);
  EXPECT_FALSE(phone.shows("消息")) << "he has seen it by now";
}

TEST_F(ChatPageTest, aGiftIsThankedForOnce) {
  for (const std::string_view type : {"", "2"}) {
    const Value kind = Value::map({{"type", type}});
    open("NoticeDetailPage.vela", kind);
    EXPECT_FALSE(phone.shows("已感谢")) << "each gift has thanks of its own";
    tap("感谢");
    EXPECT_TRUE(phone.shows("已感谢"));
    open("NoticeDetailPage.vela", kind);
    EXPECT_TRUE(phone.shows("已感谢"));
    EXPECT_EQ(std::ranges::count(phone.texts(), "感谢"), 0);
  }
}

TEST_F(ChatPageTest, whoeverIsRudeIsSilent) {
  open("FeedDetailView.vela", Value::map({{"feedid", "1001"}}));
  phone.find<HostEditText>()->showKeyboard();
  phone.advance(0.5);
  send("闭嘴");
  ASSERT_TRUE(phone.shows("警告提示"));
  tap("确定");
  EXPECT_FALSE(phone.shows("警告提示"));
}

TEST_F(ChatPageTest, aNewcomerFindsTheQuestionsInTheFeed) {
  const auto comeToThem = [this](std::string_view as) {
    open("NimbusFeedMsgPage.vela", Value::map({{"topFeedId", as}}));
    for (int i = 0; i < 2; ++i) phone.drag({187, 600}, {187, 200}, 1);
    phone.advance(1);
  };
  comeToThem("");
  EXPECT_FALSE(phone.shows("你的云穹通行证")) << "members have a name";
  phone.page().close();
  comeToThem("visitor");
  tap("你的云穹通行证", 12);
  for (const std::string_view answer : {"海边", "安静听着", "黄昏", "选好了"}) tap(answer, 0.5);
  phone.advance(6);
  tap("进入小云穹", 2);
  EXPECT_EQ(phone.page().window().scriptUrl().find("NimbusFeedPage") != std::string::npos, true);
  EXPECT_EQ(phone.host.navigator.pages().size(), 2u) << "the questions are gone";
}

// The feed below them makes way for a new one.
TEST_F(ChatPageTest, theQuestionsLeadToAFeedThatIsThere) {
  std::vector<std::string> notes;
  tellOfElsewhere(phone.host, [&](const std::string& note) { notes.push_back(note); });
  open("NimbusFeedPage.vela");
  open("NimbusRegisterPage.vela");
  phone.advance(12);
  for (const std::string_view answer : {"海边", "安静听着", "黄昏", "选好了"}) tap(answer, 0.5);
  phone.advance(6);
  tap("进入小云穹", 2);
  EXPECT_EQ(phone.host.navigator.pages().size(), 1u);
  EXPECT_THAT(notes, testing::IsEmpty());
}

TEST_F(ChatPageTest, theBellTellsOfNoticesAndLeadsToThem) {
  open("NimbusFeedPage.vela");
  EXPECT_TRUE(phone.shows("7"));
  phone.tapPicture("nimbus_bell");
  phone.advance(1);
  tap("流光");
  EXPECT_TRUE(phone.shows("以上为新通知"));
  phone.back();
  phone.advance(1);
  EXPECT_EQ(phone.host.nimbus.unread(), 6) << "what was seen is read";

  constexpr std::string_view Kinds = "v4/nimbus/notify/kinds";
  const Value older = service->answer(Kinds, {});
  phone.http.hold(Kinds);
  phone.host.events.post("event_notice_came");
  phone.advance(0.1);
  open("NoticeDetailPage.vela", Value::map({{"type", "3"}}));
  phone.http.answer(Kinds, older);
  phone.advance(0.1);
  EXPECT_EQ(phone.host.nimbus.unread(), 5) << "also by a slow answer that doesn't know of it yet";
  phone.back();
  phone.advance(1);

  open("goto_nimbus_chat", Value::map({{"remoteId", "20003"}}));
  tap("说点什么…");
  send("hello");
  phone.back();
  phone.advance(1);
  tap("程小舟");
  EXPECT_TRUE(phone.shows("hello")) << "the chat goes on from the list";
}

TEST_F(ChatPageTest, aChatIsOpenOnce) {
  open("goto_nimbus_session_list");
  open("goto_nimbus_chat", Value::map({{"remoteId", "20003"}}));
  tap("说点什么…");
  phone.type("half a line");
  phone.tapPicture("more_gray");
  phone.advance(1);
  tap("个人资料");
  tap("聊一聊");
  ASSERT_TRUE(phone.shows("half a line"));
  phone.back(), phone.advance(1);
  EXPECT_TRUE(phone.shows("消息"));
}

TEST_F(ChatPageTest, aFullFieldSaysSo) {
  open("goto_nimbus_chat", Value::map({{"remoteId", "20003"}}));
  tap("说点什么…");
  phone.type(std::string(199, 'x'));
  EXPECT_THAT(phone.toasts, testing::IsEmpty());
  phone.type("yz");
  EXPECT_THAT(phone.toasts, testing::Contains("已达到最大字数限制"));
}

}  // namespace
}  // namespace kx
