#include "foundation/api/ServiceClient.h"

#include <gmock/gmock.h>

#include "foundation/api/Operation.h"
#include "platform/services/HostHttpClient.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

struct Client : ServiceClient {
  explicit Client(PageHost& page) : ServiceClient(page, page.host().makeHttp()) {}
  Record baseParams() const override { return Value::map(); }
  Value known(std::string_view) const override { return {}; }
  void trace(const Operation&, const Value&, const ApiReply&) const override { ++traces; }
  mutable int traces = 0;
};

struct ServiceClientTest : testing::Test {
  void call(const Operation& operation, const LifeSign& owner, int to = 1) {
    client.call(operation, {{"to", to}}, owner, [this](const ApiReply& reply) { heard += reply.ok ? "yes " : "no "; });
  }
  std::string take() { return std::exchange(heard, ""); }

  TestHost phone;
  Client client{phone.openEmpty()};
  std::string heard;
  Lifetime life, other;
};

TEST_F(ServiceClientTest, sendsAChangeOnceHoweverOftenItIsTapped) {
  constexpr Operation pay{"pay", "to", Toast::Message, Once};
  phone.http.hold("pay");
  for (int tap = 0; tap < 3; ++tap) call(pay, life);
  call(pay, other);
  EXPECT_EQ(phone.http.count("pay"), 1);
  phone.http.answer("pay", Value::map({{"ec", 0}}));
  phone.turn();
  EXPECT_EQ(take(), "yes yes ") << "each owner hears once";

  call(pay, life);
  call(pay, life, 2);
  EXPECT_EQ(phone.http.count("pay"), 3) << "a later tap counts, and another receiver";
}

TEST_F(ServiceClientTest, tellsWhoKeepsTheResultWhenTheCardHasGone) {
  constexpr Operation pay{"pay", "to", Toast::Message, Once};
  const auto hears = [this](const char* who) { return [this, who](const ApiReply&) { heard += who; }; };
  phone.http.hold("pay");
  Lifetime card, nextCard;
  client.call(pay, {{"to", 1}}, life, hears("room "), card, hears("card "));
  card.restart();
  client.call(pay, {{"to", 1}}, life, hears("room "), nextCard, hears("next card "));
  phone.http.answer("pay", Value::map({{"ec", 0}}));
  phone.turn();
  EXPECT_EQ(phone.http.count("pay"), 1);
  EXPECT_EQ(take(), "room next card ");
}

// A card was closed and opened again, and both wait under the life of their page.
TEST_F(ServiceClientTest, answersTheLatestTapOfAnOwner) {
  constexpr Operation pay{"pay", "", Toast::Message, Once};
  phone.http.hold("pay");
  for (const char* card : {"first ", "second "})
    client.call(pay, {}, life, [this, card](const ApiReply&) { heard += card; });
  phone.http.answer("pay", Value::map({{"ec", 0}}));
  phone.turn();
  EXPECT_EQ(phone.http.count("pay"), 1);
  EXPECT_EQ(take(), "second ");
}

// The game shows each change before the answer to it has come.
TEST_F(ServiceClientTest, sendsAWishAgainAfterItsUndoing) {
  constexpr Operation ready{"ready", "to", Toast::Message, Once},
      cancel = undoing(ready, {"cancel", "to", Toast::Message, Once});
  for (const char* path : {"ready", "cancel"}) phone.http.hold(path);
  for (const Operation& tap : {ready, ready, cancel, cancel, ready}) call(tap, life);
  EXPECT_EQ(phone.http.count("ready"), 2);
  EXPECT_EQ(phone.http.count("cancel"), 1);
}

// Two letters wait for the same question, whether one may write at all.
TEST_F(ServiceClientTest, sendsEachWishThatWaitsForOneCheck) {
  constexpr Operation may{"may", "", Toast::Message, AskOnce}, write{"write", "to", Toast::Message, Once};
  phone.http.on("write", Value::map({{"ec", 0}}));
  for (const bool isGranted : {true, false}) {
    phone.http.hold("may");
    for (const int to : {1, 2, 2}) {
      const auto hears = [this, to](const ApiReply& reply) { heard += std::to_string(to) + (reply.ok ? "+ " : "- "); };
      client.callChecked({may, {}, write, Value::map({{"to", to}})}, phone.host.life(), nullptr, life, hears);
    }
    phone.http.answer("may", isGranted ? Value::map({{"ec", 0}}) : Value::map({{"errcode", 5}}));
    phone.advance(0.1);
    EXPECT_EQ(take(), isGranted ? "1+ 2+ " : "1- 2- ");
    EXPECT_EQ(phone.http.count("may"), isGranted ? 1 : 2);
    EXPECT_EQ(phone.http.count("write"), 2);
  }
}

TEST_F(ServiceClientTest, tellsThePhoneWhenThePageHasGone) {
  constexpr Operation like{"like", "", Toast::Message, Once};
  const auto hears = [this](const char* who) { return [this, who](const ApiReply&) { heard += who; }; };
  for (const bool isRefused : {false, true}) {
    auto page = std::make_unique<Client>(phone.openEmpty());
    phone.http.hold("like");
    page->call(like, {}, phone.host.life(), hears("feed "), life, hears("card "));
    page->call(like, {}, life, hears("card "));
    page.reset();
    phone.http.answer("like",
                      isRefused ? Value::map({{"errcode", 5}, {"errmsg", "not yours"}}) : Value::map({{"ec", 0}}));
    phone.turn();
    EXPECT_EQ(take(), "feed card ");
    EXPECT_EQ(phone.shows("not yours"), isRefused) << "on the page that lies on top now";
  }
}

// Who has left believes that his wish was granted. Of what a page only wanted to show he needs no word.
TEST_F(ServiceClientTest, saysWhyAWishWasRefusedWhereverPeopleAre) {
  for (const unsigned rules : {unsigned(Once), unsigned(AskOnce), 0u}) {
    auto page = std::make_unique<Client>(phone.openEmpty());
    phone.toasts.clear();
    phone.http.hold("ask");
    page->call({"ask", "", Toast::Message, rules}, {}, life, [this](const ApiReply&) { heard += "page "; });
    page.reset();
    life.restart();
    phone.openEmpty();
    phone.http.answer("ask", Value::map({{"errcode", 5}, {"errmsg", "not yours"}}));
    phone.turn();
    EXPECT_EQ(take(), "");
    EXPECT_EQ(phone.toasts, std::vector<std::string>(rules == Once ? 1 : 0, "not yours"));
  }
}

TEST_F(ServiceClientTest, saysItAboveThePageThatLiesOnTop) {
  phone.http.hold("ask");
  call({"ask", "to", Toast::Message, Once}, life);
  phone.openEmpty();
  phone.http.answer("ask", Value::map({{"errcode", 5}, {"errmsg", "not yours"}}));
  phone.turn();
  EXPECT_EQ(take(), "no ");
  EXPECT_TRUE(phone.shows("not yours"));
}

// Also where each tap is meant, as with meteors, and where a wish is looked at first.
TEST_F(ServiceClientTest, saysAboveOtherPagesThatAWishWasLost) {
  constexpr Operation give{"give", "", Toast::Message}, may{"may", "", Toast::Message, AskOnce};
  const auto hears = [](const ApiReply&) {};
  for (const bool isChecked : {false, true}) {
    Client page(phone.openEmpty());
    phone.toasts.clear();
    phone.http.fail(isChecked ? "may" : "give");
    phone.http.delay = 1;
    if (isChecked) {
      page.callChecked({may, {}, give, {}}, phone.host.life(), hears, life, hears);
    } else {
      page.call(give, {}, phone.host.life(), hears, life, hears);
    }
    phone.openEmpty();
    phone.advance(2);
    EXPECT_EQ(phone.toasts.size(), 1u) << isChecked;
  }
}

// A push, or another question, knows more than an answer that is still on its way.
TEST_F(ServiceClientTest, leavesOutWhatNewerNewsHaveOvertaken) {
  constexpr Operation apply{"apply", "", Toast::Message, Once};
  const auto hears = [this](const char* who) { return [this, who](const ApiReply&) { heard += who; }; };
  phone.http.hold("apply");
  client.call(apply, {}, life, hears("done "), other, hears("waits "));
  other.restart();
  phone.http.answer("apply", Value::map({{"ec", 0}}));
  phone.turn();
  EXPECT_EQ(take(), "done ");
}

TEST_F(ServiceClientTest, saysThatNoAnswerCame) {
  constexpr std::string_view Failed = "网络请求失败，请稍后重试";
  for (const Toast toast : {Toast::None, Toast::Lost, Toast::Standard, Toast::Message, Toast::EmFirst, Toast::Host}) {
    phone.toasts.clear();
    phone.http.fail("ask");
    call({"ask", "to", toast}, life);
    phone.advance(0.4);
    const bool isTold = phone.shows(Failed) || (phone.toasts.size() == 1 && phone.toasts.front() == Failed);
    EXPECT_EQ(isTold, toast != Toast::None) << int(toast);
    phone.advance(3);
  }
}

TEST_F(ServiceClientTest, letsPeopleLoadAnEmptyPageAgain) {
  constexpr Operation show{"show", "to", Toast::Lost, Fills};
  phone.http.fail("show");
  call(show, life);
  phone.advance(0.4);
  EXPECT_EQ(take(), "") << "the page still waits";
  phone.tap("重新加载");
  phone.advance(0.4);
  ASSERT_TRUE(phone.shows("重新加载"));
  EXPECT_FALSE(phone.host.system.lightStatusBar) << "nobody could read it on white";
  phone.http.on("show", Value::map({{"ec", 0}}));
  phone.tap("重新加载");
  phone.advance(0.4);
  EXPECT_EQ(take(), "yes ");
  EXPECT_FALSE(phone.shows("重新加载"));
  EXPECT_TRUE(phone.host.system.lightStatusBar) << "as the page wants it";

  phone.http.fail("show");
  call(show, life);
  phone.advance(0.4);
  EXPECT_EQ(take(), "no ") << "it is not empty any more";
}

// The page came into view a second time, and asked anew, before the first answer.
TEST_F(ServiceClientTest, isNotFilledByAnAnswerThatNobodyTakes) {
  constexpr Operation show{"show", "to", Toast::Lost, Fills};
  Lifetime question;
  phone.http.hold("show");
  call(show, question);
  question.restart();
  phone.http.fail("show");
  phone.http.delay = 1;
  call(show, question);
  phone.http.answer("show", Value::map({{"ec", 0}}));
  phone.advance(2);
  EXPECT_TRUE(phone.shows("重新加载"));
}

TEST_F(ServiceClientTest, fillsAPageThatAsksAgainByItself) {
  for (const unsigned rules : {unsigned(Fills), Fills | Needed}) {
    const std::string path = "show" + std::to_string(rules);
    const Operation show{path, "to", Toast::Lost, rules};
    phone.http.fail(path);
    call(show, life);
    phone.advance(0.4);
    ASSERT_TRUE(phone.shows("重新加载"));
    phone.http.on(path, Value::map({{"ec", 0}}));
    call(show, life);
    phone.advance(0.4);
    EXPECT_FALSE(phone.shows("重新加载"));
    EXPECT_THAT(take(), testing::StartsWith("yes "));
  }
}

// Two lists of a page ask by the same row. One is filled, and only then the other one's answer is known to be lost.
TEST_F(ServiceClientTest, fillsAllPartsOfAPage) {
  constexpr Operation show{"show", "to", Toast::Lost, Fills};
  phone.http.fail("show");
  phone.http.delay = 2;
  call(show, life, 1);
  phone.http.on("show", Value::map({{"ec", 0}}));
  phone.http.delay = 0.1;
  call(show, other, 2);
  phone.advance(1);
  EXPECT_EQ(take(), "yes ");
  phone.advance(2);
  EXPECT_EQ(take(), "yes ");
}

TEST_F(ServiceClientTest, givesALostRequestNoAnswerOfAnother) {
  constexpr Operation board{"board", "to", Toast::Lost, Fills};
  phone.http.fail("board");
  call(board, life, 1);
  phone.advance(0.4);
  phone.http.hold("board");
  call(board, life, 2);
  phone.http.answer("board", Value::map({{"ec", 0}}));
  phone.turn();
  EXPECT_EQ(take(), "yes ") << "only who asked for this day";
  EXPECT_EQ(phone.http.count("board"), 3) << "the lost one is asked again";
}

TEST_F(ServiceClientTest, asksAgainForWhatAPageLivesOn) {
  constexpr Operation enter{"enter", "to", Toast::Lost, Needed | Traced};
  const auto ask = [&](int to = 1) {
    client.call(enter, {{"to", to}}, life, [this](const ApiReply& reply) {
      heard += std::string(reply.isLate ? "late " : "") + (reply.ok ? "yes " : "no ");
    });
  };
  phone.http.fail("enter");
  ask();
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("网络请求失败，请稍后重试"));
  phone.advance(5);
  EXPECT_EQ(phone.http.count("enter"), 2);
  EXPECT_FALSE(phone.shows("网络请求失败，请稍后重试")) << "said once";
  EXPECT_EQ(client.traces, 1);
  phone.http.on("enter", Value::map({{"ec", 0}}));
  EXPECT_EQ(take(), "");
  phone.advance(5);
  EXPECT_EQ(take(), "late yes ");

  phone.http.fail("enter");
  ask();
  phone.advance(1);
  phone.http.on("enter", Value::map({{"ec", 0}}));
  ask();
  phone.advance(1);
  EXPECT_EQ(take(), "yes ") << "who asks again himself needn't wait";
  phone.advance(20);
  EXPECT_EQ(phone.http.count("enter"), 5);

  phone.http.on("enter", Value::map({{"errcode", 5}}));
  ask();
  phone.advance(20);
  EXPECT_EQ(take(), "no ") << "a refusal stays one";
  EXPECT_EQ(phone.http.count("enter"), 6);

  phone.http.fail("enter");
  ask();
  phone.advance(1);
  life.restart();
  ask(2);
  phone.advance(1);
  life.restart();
  phone.advance(20);
  EXPECT_EQ(phone.http.count("enter"), 8) << "nobody waits any more";
  EXPECT_EQ(take(), "");
}

// The page looks silently how things stand, and then its user asks the same.
TEST_F(ServiceClientTest, tellsWhoeverAsksAsHisRowSays) {
  constexpr Operation look{"settings", "to", Toast::None, Needed}, open{"settings", "to", Toast::Lost, AskOnce};
  phone.http.fail("settings");
  call(look, other);
  phone.advance(1);
  call(open, life);
  phone.advance(0.4);
  EXPECT_EQ(take(), "no ");
  EXPECT_TRUE(phone.shows("网络请求失败，请稍后重试"));
}

// An answer that is on its way since before a wish doesn't know of it.
TEST_F(ServiceClientTest, asksAnewAfterAWish) {
  constexpr Operation purse{"purse", "to", Toast::Lost, Needed}, pay{"pay", "to", Toast::Lost, Once};
  phone.http.hold("purse");
  call(purse, life);
  call(purse, life);
  phone.advance(1);
  phone.http.fail("pay");
  client.call(pay, {{"to", 1}}, other, [&](const ApiReply&) { call(purse, life); });
  phone.advance(1);
  EXPECT_EQ(phone.http.count("purse"), 2);
  for (const int coins : {50, 30}) {
    EXPECT_EQ(take(), "");
    phone.http.answer("purse", Value::map({{"ec", 0}, {"data", Value::map({{"coins", coins}})}}));
    phone.turn();
  }
  EXPECT_EQ(take(), "yes ");
}

// What is sent until its answer comes names how things shall be. The last word counts.
TEST_F(ServiceClientTest, takesNoLaterWishBack) {
  constexpr Operation like{"like", "feedid on", Toast::None, Once | Needed},
      hide = undoing(like, {"hide", "feedid", Toast::None, Once});
  const auto ends = [this](const char* which) {
    return [this, which](const ApiReply& reply) { heard += which + std::string(reply.ok ? "+ " : "- "); };
  };
  Client other(phone.openEmpty());
  const struct {
    const char* name;
    std::function<void()> later;
    const char* heard;
    int likes;
  } cases[] = {
      {"nothing", [] {}, "first+ ", 2},
      {"the same again",
       [&] {
         client.call(like, {{"feedid", 1}, {"on", 1}}, phone.host.life(), ends("again"));
       },
       "again+ ", 2},
      {"another post",
       [&] {
         client.call(like, {{"feedid", 2}, {"on", 0}}, phone.host.life(), ends("second"));
       },
       "second+ first+ ", 3},
      {"the reverse",
       [&] {
         client.call(like, {{"feedid", 1}, {"on", 0}}, phone.host.life(), ends("back"));
       },
       "back+ ", 2},
      {"on another page",
       [&] {
         other.call(like, {{"feedid", 1}, {"on", 0}}, phone.host.life(), ends("back"));
       },
       "back+ ", 2},
      {"by the undoing row",
       [&] {
         client.call(hide, {{"feedid", 1}}, phone.host.life(), ends("hidden"));
       },
       "hidden+ ", 1},
  };
  for (const auto& [name, later, expected, likes] : cases) {
    SCOPED_TRACE(name);
    phone.http.requests.clear();
    phone.http.fail("like");
    client.call(like, {{"feedid", 1}, {"on", 1}}, phone.host.life(), ends("first"));
    phone.advance(1);
    for (const char* path : {"like", "hide"}) phone.http.on(path, Value::map({{"ec", 0}}));
    later();
    phone.advance(20);
    EXPECT_EQ(take(), expected);
    EXPECT_EQ(phone.http.count("like"), likes);
  }
  phone.http.requests.clear();
  phone.http.fail("like");
  client.call(like, {{"feedid", 1}, {"on", 1}});
  phone.advance(1);
  phone.http.on("like", Value::map({{"ec", 0}}));
  client.call(like, {{"feedid", 1}, {"on", 0}});
  phone.advance(20);
  EXPECT_EQ(phone.http.count("like"), 2) << "also where nobody waits for an answer";
}

TEST_F(ServiceClientTest, sendsAWishAgainAlsoWhenItsPageHasGone) {
  constexpr Operation like{"like", "to", Toast::Lost, Once | Needed};
  for (const double closesAfter : {0., 2.}) {
    phone.http.fail("like");
    phone.http.delay = 0.5;
    PageHost& page = phone.openEmpty();
    Client(page).call(like, {{"to", 1}}, phone.host.life(), [this](const ApiReply& reply) { heard += "yes "; });
    phone.advance(closesAfter);
    page.close();
    phone.advance(6);
    EXPECT_EQ(phone.toasts.size(), 1u) << "said once";
    phone.toasts.clear();
    phone.http.on("like", Value::map({{"ec", 0}}));
    phone.advance(6);
    EXPECT_EQ(take(), "yes ");
  }
}

TEST_F(ServiceClientTest, triesOnceMoreBeforeItTellsOfAFailure) {
  constexpr Operation join{"join", "to", Toast::Lost, TwoTries};
  phone.http.fail("join");
  call(join, life);
  phone.advance(4);
  EXPECT_EQ(take(), "");
  EXPECT_FALSE(phone.shows("网络请求失败，请稍后重试"));
  phone.advance(1.5);
  EXPECT_EQ(take(), "no ");
  EXPECT_TRUE(phone.shows("网络请求失败，请稍后重试"));
  phone.advance(20);
  EXPECT_EQ(phone.http.count("join"), 2);
}

// The service may have done what was wished, although the answer was lost.
TEST_F(ServiceClientTest, asksHowThingsStandWhenAWishWasLost) {
  constexpr Operation purse{"purse", "", Toast::Lost, StaysTrue}, once{"once", "", Toast::Lost, Needed},
      buy{"buy", "", Toast::None, Once}, give{"give", "", Toast::None, Once};
  Client below(phone.openEmpty());
  const auto hears = [this](const char* where) {
    return [this, where](const ApiReply& reply) { heard += where + reply.data["coins"].text() + ' '; };
  };
  const auto has = [this](int coins) {
    phone.http.on("purse", Value::map({{"ec", 0}, {"data", Value::map({{"coins", coins}})}}));
  };
  has(50);
  phone.http.on("once", Value::map({{"ec", 0}}));
  phone.http.on("give", Value::map({{"ec", 0}}));
  below.call(purse, {}, life, hears("below "));
  client.call(purse, {}, other, hears(""));
  client.call(once, {}, life, hears("once "));
  phone.advance(1);
  EXPECT_EQ(take(), "below 50 50 once  ");

  has(30);
  phone.http.fail("buy");
  client.call(buy, {}, life, [](const ApiReply&) {});
  phone.advance(1);
  EXPECT_EQ(take(), "30 below 30 ") << "on all pages";
  phone.advance(20);
  EXPECT_EQ(take(), "");

  phone.http.fail("purse");
  client.call(buy, {}, life, [](const ApiReply&) {});
  phone.advance(1);
  has(20);
  phone.advance(5);
  EXPECT_EQ(take(), "20 below 20 ") << "until an answer comes";
  EXPECT_FALSE(phone.shows("网络请求失败，请稍后重试")) << "nobody has asked";

  phone.http.delay = 0.5;
  client.call(buy, {}, life, [](const ApiReply&) {});
  phone.advance(0.8);
  client.call(give, {}, life, [](const ApiReply&) {});
  phone.advance(3);
  EXPECT_EQ(take(), "") << "the answer may not know of the later wish";
  phone.advance(5);
  EXPECT_EQ(take(), "20 below 20 ");

  other.restart();
  below.call(purse, {}, life, hears("anew "));
  client.call(buy, {}, life, [](const ApiReply&) {});
  phone.advance(20);
  EXPECT_EQ(take(), "anew 20 anew 20 ") << "only who still asks, and as he asked last";
}

}  // namespace
}  // namespace kx
