/*
 * Runs a ServiceClient against a simulated phone whose HTTP answers a test scripts by path.
 * Handlers append words to the string `heard`, so its content shows who was told, in which order
 * and how often. take() reads and empties it, which limits a check to what came since the last
 * one. The usual order is to script a path, call, possibly end a life or open another page, let
 * time pass with turn() or advance(), and then compare words, request counts and toasts.
 */
#include "foundation/api/ServiceClient.h"

#include <gtest/gtest.h>

#include <array>

#include "foundation/api/Operation.h"
#include "platform/services/HostHttpClient.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

// The least that makes a ServiceClient concrete: no shared parameters and nothing known. trace()
// is const in the interface, hence the mutable counter, which lets a test check how many losses
// were reported.
struct Client : ServiceClient {
  explicit Client(PageHost& page) : ServiceClient(page, page.host().makeHttp()) {}
  Record baseParams() const override { return Value::map(); }
  Value known(std::string_view) const override { return {}; }
  void trace(const Operation&, const Value&, const ApiReply&) const override { ++traces; }
  mutable int traces = 0;
};

struct ServiceClientTest : testing::Test {
  // `to` travels as a parameter, and operations with "to" as their second entry tell questions
  // apart by it. The handler writes "yes " or "no ", with a blank, so that several answers stay
  // readable in one string.
  void call(const Operation& operation, const LifeSign& owner, int to = 1) {
    client.call(operation, {{"to", to}}, owner, [this](const ApiReply& reply) { heard += reply.ok ? "yes " : "no "; });
  }
  std::string take() { return std::exchange(heard, ""); }

  // The order matters: the client is built on a page of the phone, so the phone must exist first.
  // Members are destroyed in reverse, so the lives end before the string their handlers write to,
  // and the client goes before the phone.
  TestHost phone;
  Client client{phone.openEmpty()};
  std::string heard;
  Lifetime life, other;
};

TEST_F(ServiceClientTest, sendsAChangeOnceHoweverOftenItIsTapped) {
  constexpr Operation pay{"pay", "to", Toast::Message, Once};
  // Holding the answer keeps the first request under way while the other taps arrive. Without it
  // they would be new requests and not repetitions.
  phone.http.hold("pay");
  for (int tap = 0; tap < 3; ++tap) call(pay, life);
  call(pay, other);
  EXPECT_EQ(phone.http.count("pay"), 1);
  phone.http.answer("pay", Value::map({{"ec", 0}}));
  phone.turn();
  // Four calls gave one request. The three taps of `life` share one "yes ", and `other` gets the
  // second.
  EXPECT_EQ(take(), "yes yes ") << "each owner hears once";

  // The first request is answered, so the same payment goes out anew, and `to` 2 is a different
  // question: 1 + 1 + 1 = 3.
  call(pay, life);
  call(pay, life, 2);
  EXPECT_EQ(phone.http.count("pay"), 3) << "a later tap counts, and another receiver";
}

TEST_F(ServiceClientTest, tellsWhoKeepsTheResultWhenTheCardHasGone) {
  constexpr Operation pay{"pay", "to", Toast::Message, Once};
  const auto hears = [this](const char* who) { return [this, who](const ApiReply&) { heard += who; }; };
  phone.http.hold("pay");
  Lifetime card, nextCard;
  // This form of call() takes two pairs of owner and handler. Here the room outlives the card, so
  // the room can still be told when the card can't.
  client.call(pay, {{"to", 1}}, life, hears("room "), card, hears("card "));
  // Ends the first card's life while the request is held. The second call joins that request: the
  // room's new handler takes the place of its old one, and the next card is added, which gives
  // "room next card ".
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
  // Both handlers belong to `life` and ask the same question, so the second replaces the first
  // instead of joining it. That is why "first " must not appear.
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
  // Nothing is answered here, so all depends on the order of taps. The second `ready` and the
  // second `cancel` repeat what is under way and are dropped. The last `ready` follows its undoing
  // and counts as new: two of one, one of the other.
  for (const Operation& tap : {ready, ready, cancel, cancel, ready}) call(tap, life);
  EXPECT_EQ(phone.http.count("ready"), 2);
  EXPECT_EQ(phone.http.count("cancel"), 1);
}

// Two letters wait for the same question, whether one may write at all.
TEST_F(ServiceClientTest, sendsEachWishThatWaitsForOneCheck) {
  constexpr Operation may{"may", "", Toast::Message, Once}, write{"write", "to", Toast::Message, Once};
  phone.http.on("write", Value::map({{"ec", 0}}));
  // The first round grants the check and the second refuses it. Request counts run on over both
  // rounds, so `may` rises from 1 to 2 while `write` must stay at 2, as a refused check sends
  // nothing.
  for (const bool isGranted : {true, false}) {
    phone.http.hold("may");
    // Three wishes wait for one held check. The two for receiver 2 are the same question and
    // merge, so the granted round writes twice, for 1 and for 2.
    for (const int to : {1, 2, 2}) {
      const auto hears = [this, to](const ApiReply& reply) { heard += std::to_string(to) + (reply.ok ? "+ " : "- "); };
      client.callChecked({may, {}, write, Value::map({{"to", to}})}, phone.host.life(), nullptr, life, hears);
    }
    phone.http.answer("may", isGranted ? Value::map({{"ec", 0}}) : Value::map({{"errcode", 5}}));
    // A little time instead of a single turn, because the writes start after the check's answer
    // and need answers of their own.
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
    // Asks again under `life`, which replaces its handler from the line above but leaves the
    // phone's own one. So "card " comes once, although it was given twice.
    page->call(like, {}, life, hears("card "));
    // The client goes while its request is held. Its handlers belong to lives that go on, so both
    // must still hear the answer.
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
  // The same refusal runs under two rules: a change marked `Once`, and a plain question with no
  // rules.
  for (const unsigned rules : {unsigned(Once), 0u}) {
    auto page = std::make_unique<Client>(phone.openEmpty());
    phone.toasts.clear();
    phone.http.hold("ask");
    page->call({"ask", "", Toast::Message, rules}, {}, life, [this](const ApiReply&) { heard += "page "; });
    page.reset();
    // Ends the one owner that waited, after the client has gone too. Now no handler can report the
    // refusal, which leaves the toast as the sole way to tell of it.
    life.restart();
    phone.openEmpty();
    phone.http.answer("ask", Value::map({{"errcode", 5}, {"errmsg", "not yours"}}));
    phone.turn();
    EXPECT_EQ(take(), "");
    // Builds a list of one "not yours" for the change and an empty list for the question, so a
    // surplus toast fails the test as well.
    EXPECT_EQ(phone.toasts, std::vector<std::string>(rules == Once ? 1 : 0, "not yours"));
  }
}

TEST_F(ServiceClientTest, saysItAboveThePageThatLiesOnTop) {
  phone.http.hold("ask");
  call({"ask", "to", Toast::Message, Once}, life);
  // Covers the asking page while the answer is held. Its owner still lives and hears "no ", but
  // the toast has to appear on the newly opened page.
  phone.openEmpty();
  phone.http.answer("ask", Value::map({{"errcode", 5}, {"errmsg", "not yours"}}));
  phone.turn();
  EXPECT_EQ(take(), "no ");
  EXPECT_TRUE(phone.shows("not yours"));
}

// Also where each tap is meant, as with meteors, and where a wish is looked at first.
TEST_F(ServiceClientTest, saysAboveOtherPagesThatAWishWasLost) {
  // `give` has no `Once`, so repeated taps would be separate wishes. It is lost directly in the
  // first round; in the second the check before it is lost.
  constexpr Operation give{"give", "", Toast::Message}, may{"may", "", Toast::Message, Once};
  const auto hears = [](const ApiReply&) {};
  for (const bool isChecked : {false, true}) {
    Client page(phone.openEmpty());
    phone.toasts.clear();
    phone.http.fail(isChecked ? "may" : "give");
    // The loss takes a second to arrive, which leaves time to open another page above first.
    phone.http.delay = 1;
    if (isChecked) {
      page.callChecked({may, {}, give, {}}, phone.host.life(), hears, life, hears);
    } else {
      page.call(give, {}, phone.host.life(), hears, life, hears);
    }
    phone.openEmpty();
    phone.advance(2);
    // Two owners wait for the same loss, yet one toast must tell of it, not one for each owner.
    EXPECT_EQ(phone.toasts.size(), 1u) << isChecked;
  }
}

// A push, or another question, knows more than an answer that is still on its way.
TEST_F(ServiceClientTest, leavesOutWhatNewerNewsHaveOvertaken) {
  constexpr Operation apply{"apply", "", Toast::Message, Once};
  const auto hears = [this](const char* who) { return [this, who](const ApiReply&) { heard += who; }; };
  phone.http.hold("apply");
  client.call(apply, {}, life, hears("done "), other, hears("waits "));
  // Restarting a life withdraws its handler from an answer under way. The request itself goes on
  // for `life`, which still hears "done ".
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
    // A toast may appear on a page or among the phone's own ones, depending on its kind. Either
    // place counts, but among the phone's it must be the single one.
    const bool isTold = phone.shows(Failed) || (phone.toasts.size() == 1 && phone.toasts.front() == Failed);
    EXPECT_EQ(isTold, toast != Toast::None) << int(toast);
    phone.advance(3);
  }
}

// A page that was opened again on a slow line pays no second time.
TEST_F(ServiceClientTest, sendsAWishOnceAlsoFromAnotherPage) {
  constexpr Operation pay{"pay", "to", Toast::Message, Once};
  phone.http.hold("pay");
  // A second client on another page, to show that repetitions are recognised across clients: one
  // request, and both owners hear its answer.
  Client next(phone.openEmpty());
  call(pay, life);
  next.call(pay, {{"to", 1}}, other, [this](const ApiReply&) { heard += "next "; });
  phone.http.answer("pay", Value::map({{"ec", 0}}));
  phone.turn();
  EXPECT_EQ(phone.http.count("pay"), 1);
  EXPECT_EQ(take(), "yes next ");
}

TEST_F(ServiceClientTest, tellsOfALostAnswerAndFillsThePageLater) {
  constexpr Operation enter{"enter", "to", Toast::Lost, Needed | Traced};
  const auto ask = [&](int to = 1) {
    client.call(enter, {{"to", to}}, life, [this](const ApiReply& reply) {
      // `isLate` marks an answer that came from a repetition after the loss was already told, so
      // "no " and a following "late yes " belong to one question.
      heard += std::string(reply.isLate ? "late " : "") + (reply.ok ? "yes " : "no ");
    });
  };
  // First round: the loss is told at once, then the question is repeated quietly. After 5.4
  // seconds two requests have gone out, with one toast and one trace for both.
  phone.http.fail("enter");
  ask();
  phone.advance(0.4);
  EXPECT_EQ(take(), "no ") << "at once";
  EXPECT_TRUE(phone.shows("网络请求失败，请稍后重试"));
  phone.advance(5);
  EXPECT_EQ(phone.http.count("enter"), 2);
  EXPECT_FALSE(phone.shows("网络请求失败，请稍后重试")) << "said once";
  EXPECT_EQ(client.traces, 1);
  phone.http.on("enter", Value::map({{"ec", 0}}));
  phone.advance(10);
  EXPECT_EQ(take(), "late yes ");

  phone.http.fail("enter");
  ask();
  phone.advance(1);
  phone.http.on("enter", Value::map({{"errcode", 5}}));
  phone.advance(60);
  EXPECT_EQ(take(), "no late no ") << "a refusal ends it";
  // Three requests belong to the first round: two losses and the late success. The second adds a
  // loss and the refusal, 3 + 2 = 5, and the long wait before shows that a refusal isn't repeated.
  EXPECT_EQ(phone.http.count("enter"), 5);

  phone.http.fail("enter");
  // Five calls ask two different questions. Each call hears its loss, but the repetitions go by
  // question, so two late answers follow, not five.
  for (const int tab : {1, 2, 1, 2, 1}) ask(tab);
  phone.advance(0.4);
  EXPECT_EQ(take(), "no no no no no ");
  phone.http.on("enter", Value::map({{"ec", 0}}));
  phone.advance(20);
  EXPECT_EQ(take(), "late yes late yes ") << "each question once, however often it was asked";

  phone.http.fail("enter");
  ask();
  phone.advance(0.4);
  // From here the repetition stays under way, so the next ask() meets it unanswered. Of the two
  // answers given below one is heard, and without "late ", since it belongs to the new question.
  phone.http.hold("enter");
  phone.advance(6);
  ask();
  EXPECT_EQ(take(), "no ");
  for (int answer = 0; answer < 2; ++answer) {
    phone.http.answer("enter", Value::map({{"ec", 0}}));
    phone.advance(0.1);
  }
  EXPECT_EQ(take(), "yes ") << "who asks anew hears only that answer";

  phone.http.fail("enter");
  ask();
  phone.advance(1);
  // With its owner gone the lost question has nobody to tell, so the count must stand still for
  // the next 100 seconds.
  life.restart();
  const int before = phone.http.count("enter");
  phone.advance(100);
  EXPECT_EQ(phone.http.count("enter"), before) << "nobody waits any more";
}

// A million phones must not keep a service down.
TEST_F(ServiceClientTest, asksEverMoreSeldom) {
  constexpr std::array rows{Operation{"a", "to", Toast::None, Needed}, Operation{"b", "to", Toast::None, Needed},
                            Operation{"c", "to", Toast::None, Needed}};
  const auto sent = [&] { return phone.http.count("a") + phone.http.count("b") + phone.http.count("c"); };
  for (const char* path : {"a", "b", "c"}) phone.http.fail(path);
  for (const Operation& row : rows) call(row, life);
  // Five minutes of failure let the pauses grow before anything is counted.
  phone.advance(300);
  const int before = sent();
  phone.advance(600);
  // At most 20 and at least 10 tries for each of three rows in 600 seconds: on average a pause of
  // 30 to 60 seconds.
  EXPECT_LE(sent() - before, 3 * 20);
  EXPECT_GE(sent() - before, 3 * 10);

  take();
  for (const char* path : {"a", "b"}) phone.http.on(path, Value::map({{"ec", 0}}));
  // An answer to any question shows that the line works, and brings the waiting ones forward. The
  // three "yes " are this call's own and those of `a` and `b`; `c` still fails.
  call({"any", "to"}, life);
  phone.advance(2.2);
  EXPECT_EQ(take(), "yes yes yes ") << "as soon as an answer comes, the others follow";
  const int lost = phone.http.count("c");
  // Thirty good answers within a minute must not drive `c` into thirty tries. Four at most are
  // allowed, so its own losses have to count as well.
  for (int i = 0; i < 30; ++i) call({"any", "to"}, life), phone.advance(2);
  EXPECT_LE(phone.http.count("c") - lost, 4) << "its own service is out of order";
}

TEST_F(ServiceClientTest, forgetsOldLossesWithAnAnswer) {
  constexpr Operation purse{"purse", "to", Toast::None, StaysTrue}, pay{"pay", "", Toast::None, Once};
  const auto has = [this](const char* path) { phone.http.on(path, Value::map({{"ec", 0}})); };
  phone.http.fail("purse");
  has("any");
  call(purse, life);
  // For 20 seconds other questions are answered while `purse` alone fails, which piles up losses
  // of its own. It then recovers, and those losses should no longer count.
  for (int i = 0; i < 10; ++i) call({"any", "to"}, other), phone.advance(2);
  has("purse");
  phone.advance(60);
  take();

  for (const char* path : {"purse", "pay"}) phone.http.fail(path);
  // A lost change makes the client ask for `purse` again, as that row is marked `StaysTrue`, and
  // this is lost too. The change has no handler, so it leaves no word in `heard`.
  client.call(pay, {}, life, nullptr);
  phone.advance(0.2);
  has("purse");
  call({"any", "to"}, other);
  // Just 2.1 seconds for both answers. A pause that still reckoned with the earlier losses
  // wouldn't fit.
  phone.advance(2.1);
  EXPECT_EQ(take(), "yes yes ") << "the line is back";
}

// An answer that is on its way since before a wish doesn't know of it.
TEST_F(ServiceClientTest, dropsALateAnswerThatMayNotKnowOfAWish) {
  constexpr Operation purse{"purse", "to", Toast::None, Needed}, pay{"pay", "to", Toast::None, Once};
  phone.http.fail("purse");
  call(purse, life);
  phone.advance(0.1);
  EXPECT_EQ(take(), "no ");
  phone.http.hold("purse");
  // Long enough for the repetition to go out and be held. It is then older than the payment sent
  // next.
  phone.advance(6);
  ASSERT_EQ(phone.http.count("purse"), 2);
  phone.http.on("pay", Value::map({{"ec", 0}}));
  call(pay, other);
  phone.advance(0.1);
  EXPECT_EQ(take(), "yes ");
  // The answer with 50 left before the payment, so it is dropped and the question goes out a third
  // time. The check at the start of the second round proves the silence; the answer with 30 is
  // then heard.
  for (const int coins : {50, 30}) {
    EXPECT_EQ(take(), "");
    phone.http.answer("purse", Value::map({{"ec", 0}, {"data", Value::map({{"coins", coins}})}}));
    phone.advance(0.1);
  }
  EXPECT_EQ(take(), "yes ");
  EXPECT_EQ(phone.http.count("purse"), 3);
}

// Only its user knows whether he still means it.
TEST_F(ServiceClientTest, sendsNoWishAgainButWhatThePhoneWishesByItself) {
  // Both rows share a path and differ in `Needed` alone, which is what permits a repetition after
  // a loss.
  constexpr Operation like{"like", "remoteid on", Toast::Lost, Once},
      open{"like", "remoteid on", Toast::Lost, Once | Needed};
  const auto wish = [this](const Operation& row, int user, int on) {
    client.call(row, {{"remoteid", user}, {"on", on}}, phone.host.life(),
                [this, on](const ApiReply& reply) { heard += std::to_string(on) + (reply.ok ? "+ " : "- "); });
  };
  // `first` is lost, then the service recovers and `later` runs. The digit heard is the `on` that
  // was sent. In the third case a newer wish for user 1 cancels the repetition, so 1+ is missing;
  // in the last the newer wish concerns user 2, so 1+ still comes.
  const struct {
    const char* name;
    std::function<void()> first, later;
    const char* heard;
    int sent;
  } cases[] = {
      {"a user's", [&] { wish(like, 1, 1); }, [] {}, "1- ", 1},
      {"the phone's own", [&] { wish(open, 1, 1); }, [] {}, "1- 1+ ", 2},
      {"a later one about the same user", [&] { wish(open, 1, 1); }, [&] { wish(like, 1, 0); }, "1- 0+ ", 2},
      {"a later one about another user", [&] { wish(open, 1, 1); }, [&] { wish(like, 2, 0); }, "1- 0+ 1+ ", 3},
  };
  for (const auto& [name, first, later, expected, sent] : cases) {
    SCOPED_TRACE(name);
    // The client serves all cases, so the recorded requests are cleared to let each count start
    // from zero.
    phone.http.requests.clear();
    phone.http.fail("like");
    first();
    phone.advance(1);
    phone.http.on("like", Value::map({{"ec", 0}}));
    later();
    phone.advance(60);
    EXPECT_EQ(take(), expected);
    EXPECT_EQ(phone.http.count("like"), sent);
  }
}

// The service may have done what was wished, although the answer was lost.
TEST_F(ServiceClientTest, asksHowThingsStandWhenAWishWasLost) {
  constexpr Operation purse{"purse", "", Toast::Lost, StaysTrue}, once{"once", "", Toast::Lost, Needed},
      buy{"buy", "", Toast::None, Once}, give{"give", "", Toast::None, Once};
  Client below(phone.openEmpty());
  const auto hears = [this](const char* where) {
    // Writes the place, the coins and a blank. An answer without data gives empty coins, hence the
    // two blanks after "once" below.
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
  // The loss of `buy` leaves the balance in doubt. `purse` is asked again for both pages, as its
  // row is marked `StaysTrue`, while `once` is not.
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

  // Slow answers make the wishes overlap. `buy` is lost after about 0.5 seconds and `purse` asked
  // then; `give` leaves at 0.8, before that answer arrives at about 1.0. The answer is therefore
  // dropped, and a newer one brings the 20.
  phone.http.delay = 0.5;
  client.call(buy, {}, life, [](const ApiReply&) {});
  phone.advance(0.8);
  client.call(give, {}, life, [](const ApiReply&) {});
  phone.advance(0.4);
  EXPECT_EQ(take(), "") << "the answer may not know of the later wish";
  phone.advance(5);
  EXPECT_EQ(take(), "20 below 20 ");

  other.restart();
  // The same owner asks again, so "anew " replaces its "below " handler. `other` has ended, so its
  // bare number is missing too.
  below.call(purse, {}, life, hears("anew "));
  client.call(buy, {}, life, [](const ApiReply&) {});
  phone.advance(20);
  EXPECT_EQ(take(), "anew 20 anew 20 ") << "only who still asks, and as he asked last";
}

}  // namespace
}  // namespace kx
