/*
 * Uses the gift panel and the gift player as a user would, on a simulated host, and checks
 * requests, coins, texts and the order of starts and ends. The fixture gives a list and a good
 * answer to each gift, which tests replace, hold back or let fail. Time passes through
 * phone.advance, so slides, repeats and late answers come at chosen moments. A test's name reads
 * on from the fixture's as a sentence.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "desktop/gifts/offerGifts.h"
#include "platform/services/HostGiftPanel.h"
#include "platform/services/HostGiftPlayer.h"
#include "platform/services/HostUserProfile.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class Gifts : public testing::Test {
 protected:
  Gifts() {
    offerGifts(phone.host, "http://gifts/");
    // The list names no tab, so its gifts land among those for coins. Its balance of 90 is the
    // starting point for the sums in the tests.
    phone.http.on("v1/vgift/shelf/list", parseJson(R"({"ec": 0, "data": {"balance": 90, "gift_list": [{"list": [
      {"id": "1", "name": "Rose", "icon": "rose", "price": 1}, {"id": "2", "name": "Bear", "icon": "bear", "price": 20}]}]}})"));
    phone.http.on(Send, parseJson(R"({"ec": 0, "data": {"balance": 70}})"));
  }
  Value sent(std::string_view field) const { return phone.http.last(Send).params[field]; }

  static constexpr std::string_view Send = "v1/vgift/shelf/send";
  TestHost phone;
  // Declared after phone, which must exist before a page can be opened on it.
  HostView& page = phone.openEmpty().window();
};

TEST_F(Gifts, goToThoseWhoAreChosen) {
  const auto panel = phone.host.makeWolfGiftPanel(page, 2033, false);
  panel->seats = [] { return parseJson(R"([{"kanuid": "3", "name": "Ann"}, {"kanuid": "4", "name": "Bob"}])"); };
  panel->sendParams = [] { return Value::map({{"roomId", "100"}}); };
  bool hides = false;
  panel->onWillHide(phone.host.life(), [&] { hides = true; });
  panel->show({.id = "3", .room = "100", .mic = true});
  // Twice the time the board takes to slide in, so taps meet it at rest.
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("90"));
  phone.tap("Bear");
  phone.tap("赠送");
  // Three fields in one text: gift 2, receiver 3 and room 100, the last from the page's
  // sendParams.
  EXPECT_EQ(sent("gift_id").text() + sent("remote_id").text() + sent("roomId").text(), "23100");
  EXPECT_TRUE(phone.shows("70"));
  EXPECT_EQ(phone.host.user.balance, 70);

  const std::string run = sent("repeat_id").text();
  phone.tap("赠送");
  // The same gift to the same person again keeps the id of its run and counts to 2.
  EXPECT_EQ(sent("repeat_id").text() + "x" + sent("repeat_times").text(), run + "x2");
  // The sum stays away for one person, whose price is on the card.
  EXPECT_FALSE(phone.shows("人共"));
  phone.tap("全麦");
  // A Bear costs 20, so two people make 40; further down, two Roses at 1 make 2.
  EXPECT_TRUE(phone.shows("2人共40缇缇币"));
  phone.tap("赠送");
  EXPECT_EQ(sent("remote_id"), "3,4");
  EXPECT_EQ(sent("repeat_times").num(), 1) << "to others it is another run";
  phone.tap("Rose");
  EXPECT_TRUE(phone.shows("2人共2缇缇币"));
  // From here a gift is refused with the number for too few coins, which an open panel answers
  // with a question.
  phone.http.on(Send, parseJson(R"({"errcode": 508, "errmsg": "no coins"})"));
  phone.tap("赠送");
  EXPECT_TRUE(phone.shows("缇缇币不足，是否充值？"));
  phone.tap("确认");
  // The refused price has been given back, so 70 is shown again. A tap on it opens the same place
  // as the question did, hence two entries.
  phone.tap("70");
  EXPECT_THAT(phone.opened, ElementsAre(HasSubstr("充值"), HasSubstr("充值")));

  phone.back();
  phone.advance(0.5);
  EXPECT_TRUE(hides);
  EXPECT_FALSE(phone.shows("Bear"));
}

// It may have been paid: he is told to look at his balance, and sees the right one.
TEST_F(Gifts, whoseAnswerIsLostAreTakenForPaid) {
  const auto panel = phone.host.makeWolfGiftPanel(page, 2033, false);
  panel->show({.id = "3", .room = "100"});
  phone.advance(0.5);
  phone.tap("Bear");
  // No answer at all is different from a refusal: the price stays spent, and 90 less 20 shows 70.
  phone.http.fail(Send);
  // Held back so that the 70 can be seen before the list, asked for again because of the lost
  // gift, brings the server's own 64.
  phone.http.hold("v1/vgift/shelf/list");
  phone.tap("赠送");
  EXPECT_THAT(phone.toasts, ElementsAre("网络异常，重新赠送前请先查看余额"));
  EXPECT_TRUE(phone.shows("70"));
  phone.http.answer("v1/vgift/shelf/list", parseJson(R"({"ec": 0, "data": {"balance": 64}})"));
  phone.turn();
  EXPECT_TRUE(phone.shows("64"));
}

// Without words about a balance: nothing was bought.
TEST_F(Gifts, areAskedForUntilTheyCome) {
  constexpr const char* List = "v1/vgift/shelf/list";
  phone.http.fail(List);
  const auto panel = phone.host.makeWolfGiftPanel(page, 2033, false);
  panel->show({.id = "3", .room = "100"});
  // Less than the five seconds until the list is asked for again, and the first failure has shown
  // no message.
  phone.advance(1);
  EXPECT_THAT(phone.toasts, ElementsAre());
  phone.http.on(List,
                parseJson(R"({"ec": 0, "data": {"gift_list": [{"tab_id": 1, "list": [{"id": 7, "name": "Owl"}]}]}})"));
  // Now the wait of five seconds is over, and the second request gets the gifts. The id is a
  // number here and a text elsewhere.
  phone.advance(5);
  EXPECT_TRUE(phone.shows("Owl"));
  phone.http.fail(List);
  panel->show({.id = "3", .room = "100"});
  // Closing must stop the repeats. In the 20 seconds below an open panel would have asked several
  // more times.
  phone.back();
  const int asked = phone.http.count(List);
  phone.advance(20);
  EXPECT_EQ(phone.http.count(List), asked) << "nobody looks at it any more";
}

// Who has sent it believes that it was given. That the list of gifts is missing matters to nobody by then.
TEST_F(Gifts, areToldToBeRefusedWhereverOneIs) {
  for (const bool isGiven : {true, false}) {
    phone.toasts.clear();
    const std::string_view path = isGiven ? Send : "v1/vgift/shelf/list";
    // The list must be held before the panel opens, but a gift is held later: it needs the list to
    // have come, else nothing is chosen to be sent.
    if (!isGiven) phone.http.hold(path);
    const auto panel = phone.host.makeWolfGiftPanel(page, 2033, false);
    panel->show({.id = "3", .room = "100"});
    phone.advance(0.5);
    if (isGiven) phone.http.hold(path), phone.tap("赠送");
    // The panel is closed before the answer comes, so even too few coins are told in words and not
    // by the question.
    phone.back();
    phone.advance(0.5);
    phone.http.answer(path, parseJson(R"({"errcode": 508, "errmsg": "no coins"})"));
    phone.turn();
    // A vector with isGiven as its length: one message for the gift, none for the list.
    EXPECT_EQ(phone.toasts, std::vector<std::string>(isGiven, "no coins"));
  }
}

// However often an impatient finger has tapped. The question goes with the shelf.
TEST_F(Gifts, askOnceForMoreCoins) {
  const auto panel = phone.host.makeWolfGiftPanel(page, 2033, false);
  const auto questions = [&] { return std::ranges::count(phone.texts(), "缇缇币不足，是否充值？"); };
  panel->show({.id = "3", .room = "100"});
  phone.advance(0.5);
  phone.http.on(Send, parseJson(R"({"errcode": 508, "errmsg": "no coins"})"));
  // Taps at 0 and 1 seconds are answered at 2 and 3, so the second refusal comes while the first
  // question is on the screen.
  phone.http.delay = 2;
  for (int time = 0; time < 2; ++time) phone.tap("赠送"), phone.advance(1);
  // At 2.5 seconds the first refusal alone has come; another second brings the next, which must
  // leave the same view in place.
  phone.advance(0.5);
  const HostView* first = phone.find("缇缇币不足，是否充值？");
  ASSERT_TRUE(first);
  phone.advance(1);
  EXPECT_EQ(phone.find("缇缇币不足，是否充值？"), first) << "it stays below the finger";
  EXPECT_EQ(questions(), 1);
  panel->hide();
  phone.advance(0.5);
  EXPECT_EQ(questions(), 0);
}

TEST_F(Gifts, forEverybodyAreNotForOneself) {
  // The user sits on a seat himself, so "everybody" has to leave out one of the three.
  phone.host.user.id = "9";
  const auto panel = phone.host.makeWolfGiftPanel(page, 2033, false);
  panel->seats = [] {
    return parseJson(
        R"([{"kanuid": "9", "name": "Me"}, {"kanuid": "3", "name": "Ann"}, {"kanuid": "4", "name": "Bob"}])");
  };
  panel->show({.id = "9", .room = "100", .mic = true});
  phone.advance(0.5);
  phone.tap("赠送");
  EXPECT_EQ(sent("remote_id"), "9") << "chosen by hand";
  // The first tap replaces the proposed 9, the second adds Ann, and the third takes Bob back. Ids
  // are sent in the order of the row, not of the taps.
  for (const auto& [tapped, receivers] : {std::pair{"Bob", "4"}, {"Ann", "3,4"}, {"Bob", "3"}}) {
    phone.tap(tapped);
    phone.tap("赠送");
    EXPECT_EQ(sent("remote_id"), receivers) << "after " << tapped;
  }
  // From Ann alone a tap takes both. The next leaves the first of them, and the one after that
  // takes both again. The user's 9 is in none.
  for (const char* receivers : {"3,4", "3", "3,4"}) {
    phone.tap("全麦");
    phone.tap("赠送");
    EXPECT_EQ(sent("remote_id"), receivers);
  }
}

// By a second tap at the same place, as fast as he likes.
TEST_F(Gifts, goToNobodyWhomOneHasTakenBack) {
  const auto panel = phone.host.makeWolfGiftPanel(page, 2033, false);
  panel->seats = [] { return parseJson(R"([{"kanuid": "3", "name": "Ann"}, {"kanuid": "4", "name": "Bob"}])"); };
  panel->show({.id = "3", .room = "100", .mic = true});
  phone.advance(1);
  // Confirms the proposed one by hand. The choice stays, but the next tap on a face now adds to it
  // and doesn't replace it.
  phone.tap("Ann");
  for (const auto& [place, receivers] : {std::pair{"全麦", "3"}, {"Bob", "3"}}) {
    // The point is measured once and tapped twice, so the test would fail if the places moved
    // between the taps.
    const Point there = phone.find(place)->frameInWindow().center();
    for (int time = 0; time < 2; ++time) phone.tap(there), phone.advance(0.3);
    phone.tap("赠送");
    EXPECT_EQ(sent("remote_id"), receivers) << place;
  }
}

TEST_F(Gifts, forEverybodyAreForThoseOnTheMicrophone) {
  const auto panel = phone.host.makeWolfGiftPanel(page, 2033, false);
  panel->seats = [] { return parseJson(R"([{"kanuid": "3", "name": "Ann"}, {"kanuid": "4", "name": "Bob"}])"); };
  const auto leaveOnly = [&](const char* seated) { panel->updateSeats(parseJson(seated)); };
  const auto receivers = [&] {
    phone.tap("赠送");
    return sent("remote_id").text();
  };
  // Cat has no seat and is put first in the row, chosen but not part of everybody.
  panel->show({.id = "7", .room = "100", .name = "Cat", .mic = true});
  phone.advance(0.5);
  EXPECT_EQ(receivers(), "7") << "a guest without a seat";
  phone.tap("全麦");
  EXPECT_EQ(receivers(), "3,4");
  phone.tap("Cat");
  // Cat joins the two, and being first in the row she is first in the request.
  EXPECT_EQ(receivers(), "7,3,4");
  // Bob was chosen through the sign for everybody and goes with his seat. Cat never had one, but
  // she was tapped and stays.
  leaveOnly(R"([{"kanuid": "3"}])");
  EXPECT_EQ(receivers(), "7,3") << "he was only one of all";
  EXPECT_FALSE(phone.shows("Bob"));
  phone.tap("Cat");
  // Cat has just been taken back, so Ann is the last one and the tap can't remove her. It does
  // mark her as meant, which keeps her when the seats empty.
  phone.tap("Ann");
  leaveOnly("[]");
  EXPECT_EQ(receivers(), "3") << "she was chosen by hand";

  panel->hide();
  phone.advance(0.5);
  panel->show({.id = "3", .room = "100", .mic = true});
  phone.advance(0.5);
  phone.tap("全麦");
  // Both were chosen through the sign this time, so nobody is left. The tap then brings a message
  // and no request.
  leaveOnly("[]");
  const int requests = phone.http.count(Send);
  receivers();
  EXPECT_EQ(phone.http.count(Send), requests);
  EXPECT_THAT(phone.toasts, ElementsAre("请选择赠送对象"));
}

// The faces beside him stay where they are.
TEST_F(Gifts, goToNobodyElseWhereSomebodyHasLeft) {
  const auto panel = phone.host.makeWolfGiftPanel(page, 2033, false);
  const auto open = [&](const char* seated, const char* chosen) {
    panel->seats = [seated] { return parseJson(seated); };
    panel->show({.id = chosen, .room = "100", .name = chosen, .mic = true});
    phone.advance(1);
  };
  const auto placeOf = [&](std::string_view name) { return phone.find(name)->frameInWindow().center(); };
  open(R"([{"kanuid": "3", "name": "Ann"}, {"kanuid": "4", "name": "Bob"}, {"kanuid": "5", "name": "Cat"}])", "3");
  // Measured while all three sit. Later taps go to this point, where Bob's place must stay empty.
  const Point everybody = placeOf("全麦"), bob = placeOf("Bob");
  // First Bob is gone, then Ann too. Ann stays chosen as the one the page proposed, and a tap
  // where Bob was must change nothing.
  for (const char* seated : {R"([{"kanuid": "3"}, {"kanuid": "5"}])", R"([{"kanuid": "5"}])"}) {
    panel->updateSeats(parseJson(seated));
    phone.advance(1);
    EXPECT_FALSE(phone.shows("Bob"));
    phone.tap(bob);
    phone.tap("赠送");
    EXPECT_EQ(sent("remote_id").text(), "3") << seated;
  }
  EXPECT_FALSE(phone.shows("全麦")) << "one alone isn't everybody";
  panel->hide();
  phone.advance(1);
  // One person sits and the guest doesn't, so the sign for everybody is missing from the start and
  // the guest's place comes first.
  open(R"([{"kanuid": "5", "name": "Cat"}])", "7");
  EXPECT_EQ(placeOf("7").x, everybody.x) << "a panel without it leaves no gap";
}

TEST_F(Gifts, outOfTheBagCostNothing) {
  phone.http.on("v1/vgift/shelf/list", parseJson(R"({"ec": 0, "data": {"balance": 90, "gift_list": [
    {"tab_id": 1, "list": [{"id": "1", "name": "Rose", "price": 1}]},
    {"tab_id": -1, "list": [{"id": "2", "name": "Bear", "price": 20, "num": 3}]}]}})"));
  const auto panel = phone.host.makeWolfGiftPanel(page, 2033, false);
  panel->show({.id = "3", .room = "100"});
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("Bear"));
  phone.tap("背包");
  EXPECT_TRUE(phone.shows("Bear") && phone.shows("x3") && !phone.shows("Rose"));
  // Two at once, whose answers overtake each other.
  phone.http.hold(Send);
  for (int gift = 0; gift < 2; ++gift) phone.tap("赠送");
  // Gift 2 followed by the mark for the bag, 1.
  EXPECT_EQ(sent("gift_id").text() + sent("is_package").text(), "21");
  // The answers arrive the wrong way round: 1 left, then 2. The smaller number has to stand.
  for (const int left : {1, 2})
    phone.http.answer(Send, Value::map({{"ec", 0}, {"data", Value::map({{"left", left}})}}));
  phone.turn();
  EXPECT_TRUE(phone.shows("x1"));
  // None left takes the gift out of the bag. Nothing is chosen then, so the next tap must send no
  // request.
  phone.http.on(Send, parseJson(R"({"ec": 0, "data": {"left": 0}})"));
  phone.tap("赠送");
  EXPECT_TRUE(phone.shows("背包里还没有礼物"));
  const int requests = phone.http.count(Send);
  phone.tap("赠送");
  EXPECT_EQ(phone.http.count(Send), requests);
  phone.tap("礼物");
  phone.tap("赠送");
  // Back among the gifts for coins Rose is chosen by herself, and the mark for the bag is absent.
  EXPECT_EQ(sent("gift_id").text() + sent("is_package").text(), "1");
}

TEST_F(Gifts, thatOnlySomeMayGiveHaveATabOfTheirOwn) {
  // Once with an empty list and once with a gift: the tab has to be hidden in the first case and
  // shown in the second.
  for (const char* gifts : {"[]", R"([{"id": "9", "name": "Ingot", "price": 520}])"}) {
    const bool hasSome = std::string_view(gifts) != "[]";
    phone.http.on("v1/vgift/shelf/list", parseJson(R"({"ec": 0, "data": {"gift_list": [
      {"tab_id": 1, "list": [{"id": "1", "name": "Rose", "price": 1}]}, {"tab_id": -2, "list": )" +
                                                   std::string(gifts) + "}]}}"));
    const auto panel = phone.host.makeWolfGiftPanel(page, 2033, false);
    panel->show({.id = "3", .room = "100"});
    phone.advance(0.5);
    EXPECT_EQ(phone.shows("特权"), hasSome);
    if (!hasSome) continue;
    phone.tap("特权");
    EXPECT_TRUE(phone.shows("Ingot") && !phone.shows("Rose"));
    phone.tap("赠送");
    // No mark follows the 9, as these gifts are paid with coins like those of the first tab.
    EXPECT_EQ(sent("gift_id").text() + sent("is_package").text(), "9");
  }
}

TEST_F(Gifts, areShownOneAfterTheOther) {
  const auto player = phone.host.makeGiftPlayer(page, 7, 90);
  std::vector<std::string> log;
  player->onStart(phone.host.life(), [&](const std::string& gift) { log.push_back("+" + gift); });
  player->onEnd(phone.host.life(), [&](const std::string& gift) { log.push_back("-" + gift); });
  const auto give = [&](int number, int times) {
    // With a plain number as extraInfo the messages told at start and end are simply "1" and "2".
    player->play(Value::map({{"extraInfo", number}, {"gift_text1", "Ann"}, {"repeatId", "r"}, {"repeatTimes", times}}));
  };
  give(1, 1);
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("Ann"));
  give(2, 2);
  player->playMulti(Value::map({{"a", 3}}));
  // Gift 1 makes way at 0.5 seconds because others wait. At 0.8 its run goes on with 2 on the same
  // line.
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("×2"));
  EXPECT_THAT(log, ElementsAre("+1", "-1", "+2"));
  player->clear();
  phone.advance(3);
  // The skipped gift starts and ends at once, before the end of gift 2, which was playing and
  // keeps its time.
  EXPECT_THAT(log, ElementsAre("+1", "-1", "+2", R"(+{"a":3})", R"(-{"a":3})", "-2"));
  EXPECT_FALSE(phone.shows("Ann"));
}

TEST_F(Gifts, withAFilmAreHurriedByNobody) {
  const auto player = phone.host.makeGiftPlayer(page, 7, 90);
  std::string log;
  player->onStart(phone.host.life(), [&](const std::string& gift) { log += "+" + gift; });
  player->onEnd(phone.host.life(), [&](const std::string& gift) { log += "-" + gift; });
  const Value ann = Value::map({{"avatar", "ann"}}), film = Value::map({{"video", "http://c/a.mp4"}});
  // Ann gives to herself, and both film and head are asked for.
  player->play(
      Value::map({{"extraInfo", 1}, {"gift_effect", film}, {"headLevel", 2}, {"sender", ann}, {"receiver", ann}}));
  player->play(Value::map({{"extraInfo", 2}, {"gift_effect", Value::map({{"video", "http://c/lost.mp4"}})}}));
  // Longer than the half second after which a gift without a film would have made way for the
  // next.
  phone.advance(0.8);
  EXPECT_EQ(log, "+1");
  EXPECT_NE(phone.findPicture("ann"), nullptr);
  phone.advance(2);
  // The second film fails, yet its start and end are both told and the player moves on.
  EXPECT_EQ(log, "+1-1+2-2") << "one that is lost holds nobody up";
  EXPECT_EQ(phone.findPicture("ann"), nullptr);
}

}  // namespace
}  // namespace kx
