/*
 * Lets simulated people spend at awkward moments, and checks that each wish is paid once, no more
 * and no less. The table of ways holds data: the page, the steps to a button, the request it pays
 * by, its price and what the screen then says. Each function of a situation acts out one mishap
 * with people made from such a row, and returns the fault in words, or an empty text if all is
 * well or the mishap can't happen there. The parameterized test runs each row through the table of
 * situations; a row's hooks prepare its room and make the offer come or go.
 */
#include <gmock/gmock.h>

#include <set>

#include "app/Spender.h"
#include "local_service/games/auction/auction.h"
#include "local_service/games/blind_date/blindDate.h"
#include "local_service/games/matchmaking/matchmaking.h"
#include "local_service/room/Game.h"
#include "local_service/room/gifts.h"

namespace kx {
namespace {

constexpr const char *Room = "KXWolfMain.vela", *Hall = "DavoRureHall.vela", *Profile = "NimbusProfilePage.vela",
                     *Attraction = "NimbusAttractionPage.vela";
constexpr std::string_view Gift = "v1/vgift/service/sendGift";

// ---- What happens to people who spend something

std::string paid(const Spender& person, int wishes) {
  // Too few payments are as much a fault as too many: two for one wish read "pays for 2 where 1
  // were wished".
  if (person.bought() == wishes) return "";
  return "pays for " + Value(person.bought()).text() + " where " + std::to_string(wishes) + " were wished";
}

// He has paid once for each wish, knows it, and finds no card that would sell the same again.
std::string end(Spender& person, const WayToSpend& way, int wishes = 1) {
  // The money is judged first, then whether he has read the words that `lookFor` was given, then
  // whether the card is still open. A row without a `card` skips the last. Callers name the words
  // before he buys.
  person.waitForTheEnd();
  if (std::string fault = paid(person, wishes); !fault.empty()) return fault;
  if (!person.hasRead()) return "nobody tells him";
  return !way.card.empty() && person.phone.shows(way.card) ? "the card stays" : "";
}

// One tap is one wish. A further one is another only if the screen has counted each at once: by then he hasn't been
// told how the first ended, or had no time to read it.
std::string tapAgain(Spender& person, const WayToSpend& way) {
  // He taps first and then looks: if the screen shows `afterTwo`, such as "X2", both taps count
  // and two payments are due. Otherwise the second tap must have cost nothing.
  person.buy();
  const int wishes = !way.afterTwo.empty() && person.phone.shows(way.afterTwo) ? 2 : 1;
  const std::string fault = end(person, way, wishes);
  // Even with the right sum, more requests than wishes are a fault: a second one that the service
  // turned away was still sent.
  return fault.empty() && person.asked() > wishes ? "asks twice for one wish" : fault;
}
// `Tenths` is the pause before the second tap in tenths of a second, `Delay` the slowness of the
// line in seconds. With 1 the pause runs straight from the first tap; above that it runs from the
// payment, so 19 on a line of 2 taps 0.1 seconds before the answer.
template <int Tenths, int Delay = 2>
std::string tapsAgain(const WayToSpend& way) {
  Spender person(way, Delay);
  person.lookFor(way.told);
  person.buy();
  if (Tenths > 1) person.waitForPayment();
  person.phone.advance(Tenths / 10.);
  return tapAgain(person, way);
}
std::string tapsWithTheAnswer(const WayToSpend& way) {
  Spender person(way, 2);
  person.lookFor(way.told);
  person.buy();
  // `true` waits for the answer and not just for the payment to set out, so the second tap falls
  // 0.1 seconds after the answer.
  person.waitForPayment(true);
  person.phone.advance(0.1);
  return tapAgain(person, way);
}

std::string opensTheCardAgain(const WayToSpend& way) {
  // An answer that takes 6 seconds leaves him time to go back and walk the road again before it's
  // there.
  Spender person(way, 6);
  person.lookFor(way.told);
  person.buy();
  person.phone.advance(0.6);
  if (way.road.empty() || !person.findButton()) return "";  // the card has gone with the tap
  person.goBack();
  return person.walk() ? tapAgain(person, way) : end(person, way);
}

// In a room each gift is counted, and all see it. On the profile he finds his new name: another one is another wish.
std::string leavesThePage(const WayToSpend& way) {
  if (way.script == Room || way.name == std::string_view("new_name")) return "";
  // After half a second of ten he is gone, long before the answer. Coming back, he buys again if
  // it's still offered, and both purchases together must cost one payment.
  Spender person(way, 10);
  person.buy();
  person.phone.advance(0.5);
  person.leaveAndComeBack();
  if (person.isOffered() && person.walk()) person.buy();
  person.waitForTheEnd();
  return paid(person, 1);
}

// What the page before had asked for is refused while he asks for the same here: he hears of it, and may try again. The
// next capsule holds something else, at another price.
std::string isRefusedOnTheNextPage(const WayToSpend& way) {
  const std::string_view name = way.name;
  if (way.script == Room || name == "new_name" || name == "capsules") return "";
  Spender person(way, 10);
  person.line = Spender::Refuses;
  person.buy();
  person.phone.advance(0.5);
  person.leaveAndComeBack();
  person.lookFor(Spender::Refusal);
  if (!person.isOffered() || !person.walk()) return "";
  person.buy();
  if (!person.waitForWords()) return "nobody tells him why not";
  person.phone.advance(2);
  // If nothing can be bought now, nothing may have been paid so far. Otherwise one more purchase,
  // after the refusal, must bring the sum to exactly one.
  if (!person.walk()) return paid(person, 0);
  person.buy();
  person.waitForTheEnd();
  return paid(person, 1);
}

std::string isRefusedFirst(const WayToSpend& way) {
  Spender person(way, 2);
  person.line = Spender::Refuses;
  person.lookFor(Spender::Refusal);
  person.buy();
  if (!person.waitForWords()) return "nobody tells him why not";
  person.phone.advance(2);
  if (!person.walk()) return paid(person, 0);
  person.lookFor(way.told);
  person.buy();
  return end(person, way);
}

// Who is told to look at his balance sees that he has paid. Others see it anyway, where all is shown anew. Who doesn't
// know it tries again.
std::string getsNoAnswer(const WayToSpend& way) {
  Spender person(way, 2);
  person.line = Spender::LosesAnswer;
  person.lookFor("请先查看");
  person.buy();
  // He knows by the hint to look at his balance, or by the usual words of success. If he sees
  // neither, he buys again, and the two purchases together must still come to one payment.
  const bool knows = person.waitForWords() || (!way.told.empty() && person.phone.shows(way.told));
  if (!knows && person.walk()) person.buy();
  person.waitForTheEnd();
  return paid(person, 1);
}

constexpr Exception Exceptions[] = {{" at 35,760.5", "what to write below a post, each time another hint"}};

// The line goes for two seconds, before or after the service has heard of his wish. Some seconds later his phone shows
// what it would if nothing had been lost: the wish granted, or never made.
template <Spender::Line gap>
std::string losesTheLine(const WayToSpend& way) {
  // `other` is the same person on a phone whose line holds. He buys only if the service heard the
  // wish before the line went, so he shows how the first phone has to look in the end.
  Spender person(way, 0), other(way, 0);
  person.line = gap;
  person.buy();
  if (gap == Spender::GoesAfterwards) other.buy();
  // Both clocks are brought to the same moment, 20 seconds after the purchase, since only the
  // first phone may have spent time on buying.
  const double later = person.phone.host.now() + 20;
  for (Spender* each : {&person, &other}) {
    each->phone.advance(later - each->phone.host.now());
    each->endTyping();
  }
  // If the first phone has left the card, the other goes back too, so that like is compared with
  // like. A button that only the first still has means that the wish could be made again, which is
  // reported before any other difference.
  if (!person.isAtCard()) other.goBack();
  if (person.findButton() && !other.findButton()) return "it is still offered";
  return Look::difference(person.look(), other.look(), Exceptions);
}

std::string tapsTooLate(const WayToSpend& way) {
  if (!way.end) return "";
  Spender person(way, 2);
  // The offer ends and the news of it arrives before he taps, so his tap may cost nothing.
  way.end(person);
  person.hearNews();
  person.tap();
  person.waitForTheEnd();
  return paid(person, 0);
}
// The offer ends while the question about the price is open. If none has come within 3 seconds,
// the case doesn't arise for this way; a yes given after the news must cost nothing.
std::string saysYesTooLate(const WayToSpend& way) {
  if (!way.end) return "";
  Spender person(way, 2, Spender::Asked);
  person.tap();
  person.phone.advance(3);
  if (!person.isAsked()) return "";
  way.end(person);
  person.hearNews();
  person.sayYes();
  person.waitForTheEnd();
  return paid(person, 0);
}

// The answer is there, but the news isn't: only what counts each tap may be had twice, and shows that. Of meteors
// nothing tells but their number, which has risen with the answer.
std::string hearsTheNewsLate(const WayToSpend& way) {
  // Both moments lie after the answer, on a line of 0.1 seconds, and before the news, which is
  // held back for 3. So at the second tap the phone has only the answer to go by.
  for (const double later : {1., 2.4}) {
    Spender person(way, 0.1);
    person.connection.newsDelay = 3;
    person.lookFor(way.told);
    person.buy();
    person.waitForPayment(true);
    person.phone.advance(later);
    person.buy();
    person.phone.advance(0.3);
    // Neither words nor a card: among the ways that is only `meteor`, whose second tap counts as a
    // second wish. Elsewhere two are due only if the screen shows `afterTwo`.
    const bool isNumbered = way.told.empty() && way.card.empty();
    const int wishes = isNumbered || (!way.afterTwo.empty() && person.phone.shows(way.afterTwo)) ? 2 : 1;
    person.waitForTheEnd();
    if (std::string fault = paid(person, wishes); !fault.empty()) return fault;
    if (person.asked() > wishes) return "asks twice for one wish";
  }
  return "";
}

// What offers it has come by itself, while he was about to tap something else there.
std::string comesUnderTheFinger(const WayToSpend& way) {
  Spender first(way, 0, Spender::Silent, Spender::OnHisWay);
  // An offer that doesn't come by itself is a fault only in rows that say how it `comes`; for the
  // others there is nothing to check.
  if (!first.waitUntilItComes()) return way.comes ? "it doesn't come" : "";
  first.phone.advance(1);
  // The first person proves that the offer can be bought once it has stood there for a second;
  // without him, a button that never works would pass the rest.
  first.lookAtButton();
  first.buy();
  first.waitForTheEnd();
  if (std::string fault = paid(first, 1); !fault.empty()) return "who has seen it " + fault;
  // Others tap the very spot where the first one's finger went, but 0.05 to 0.35 seconds after the
  // offer appeared. Such a tap was meant for what lay there before, so it must cost nothing.
  for (const double after : {0.05, 0.2, 0.35}) {
    Spender person(way, 0, Spender::Silent, Spender::OnHisWay);
    person.waitUntilItComes();
    person.phone.advance(after);
    person.phone.tap(first.finger());
    person.waitForTheEnd();
    if (std::string fault = paid(person, 0); !fault.empty()) return fault + ", after " + Value(after).text() + " s";
  }
  return "";
}

// Who has declined a price can still buy.
std::string saysNoFirst(const WayToSpend& way) {
  Spender person(way, 2, Spender::Asked);
  person.tap();
  person.phone.advance(3);
  if (!person.isAsked()) return "";
  person.sayNo();
  person.phone.advance(1);
  // Other situations accept that the way may be closed by now; here that is the fault, because a
  // no must leave the offer standing.
  if (!person.walk()) return "he is offered nothing any more";
  person.lookFor(way.told);
  person.tap();
  person.phone.advance(3);
  person.sayYes();
  return end(person, way);
}

// One bit for each situation, so that groups are sums of bits: `BeforeTheAnswer` is 4 + 8 + 16 =
// 28, and `AnySecondTap` is 1 + 2 + 28 + 32 = 63. A new one takes the next free power of two,
// 262144.
enum Situation : unsigned {
  TwoQuickTaps = 1,
  OnAQuickLine = 2,
  AfterHalfASecond = 4,
  AfterASecond = 8,
  AfterNearlyTwo = 16,
  WithTheAnswer = 32,
  CardOpenedAgain = 64,
  RefusedFirst = 128,
  NoAnswer = 256,
  GoneBeforeTheTap = 512,
  GoneBeforeTheYes = 1024,
  DeclinedFirst = 2048,
  PageOpenedAgain = 4096,
  RefusedOnTheNextPage = 8192,
  NewsLate = 16384,
  UnderTheFinger = 32768,
  LineGoes = 65536,
  LineGoesBefore = 131072,

  BeforeTheAnswer = AfterHalfASecond | AfterASecond | AfterNearlyTwo,
  AnySecondTap = TwoQuickTaps | OnAQuickLine | BeforeTheAnswer | WithTheAnswer
};
// The template arguments fix the timing: `tapsAgain<1>` and `tapsAgain<1, 0>` both tap again after
// 0.1 seconds, but the first has a line of 2 seconds and the second one without delay. A situation
// is run only if it has a row here; its name is what a failure prints.
constexpr struct {
  Situation situation;
  std::string_view name;
  std::string (*faultOf)(const WayToSpend& way);  // "": all is well
} Situations[] = {{TwoQuickTaps, "TwoQuickTaps", tapsAgain<1>},
                  {OnAQuickLine, "OnAQuickLine", tapsAgain<1, 0>},
                  {AfterHalfASecond, "AfterHalfASecond", tapsAgain<5>},
                  {AfterASecond, "AfterASecond", tapsAgain<10>},
                  {AfterNearlyTwo, "AfterNearlyTwo", tapsAgain<19>},
                  {WithTheAnswer, "WithTheAnswer", tapsWithTheAnswer},
                  {NewsLate, "NewsLate", hearsTheNewsLate},
                  {UnderTheFinger, "UnderTheFinger", comesUnderTheFinger},
                  {CardOpenedAgain, "CardOpenedAgain", opensTheCardAgain},
                  {PageOpenedAgain, "PageOpenedAgain", leavesThePage},
                  {RefusedOnTheNextPage, "RefusedOnTheNextPage", isRefusedOnTheNextPage},
                  {RefusedFirst, "RefusedFirst", isRefusedFirst},
                  {NoAnswer, "NoAnswer", getsNoAnswer},
                  {LineGoes, "LineGoes", losesTheLine<Spender::GoesAfterwards>},
                  {LineGoesBefore, "LineGoesBefore", losesTheLine<Spender::GoesBefore>},
                  {GoneBeforeTheTap, "GoneBeforeTheTap", tapsTooLate},
                  {GoneBeforeTheYes, "GoneBeforeTheYes", saysYesTooLate},
                  {DeclinedFirst, "DeclinedFirst", saysNoFirst}};

// ---- How what is sold comes, and goes

void startAuction(Spender& person) {
  takeSteps(person.phone, {"跳过引导"});
  service::auction::start(person.room(), "3", "1", "2", service::giftRecord("303"));
  person.room().game->sync();
  person.phone.advance(6);  // until it has been announced
}
void endAuction(Spender& person) { service::auction::end(person.room()); }

void raiseQueuePrice(Spender& person) {
  const Value cake = parseJson(R"({"eventid": 513, "candidateGiftId": "304", "candidateGiftName": "生日蛋糕",
      "candidateGiftIcon": "gift_cake", "candidateGiftPrice": 52})");
  // The service's rule and the phone's news change together. He stood before a price of 10 and the
  // place now costs 52, so what the button offered is no longer for sale.
  person.room().rules().set("queue_gift", cake);
  person.room().push(cake);
}

void offerGiftsForAWhile(Spender& person) {
  person.room().push(parseJson(R"({"eventid": 575, "timestamp": 1, "type": 1, "index": 1, "remoteid": "2", "gifts": [
      {"bid": "303", "price": 20, "icon": "gift_bear", "expire": 25},
      {"bid": "302", "price": 5, "icon": "gift_lollipop", "expire": 25}]})"));
}
// As long as the `expire` of the gifts above, 25, so the offer has run out when he taps.
void waitTooLong(Spender& person) { person.phone.advance(25); }

void startShow(Spender& person) {
  service::matchmaking::start(person.room(), 0, {}, {});
  person.phone.advance(4);  // until it has been announced
}
void ownProps(Spender& person) {
  // The supply is set before the show starts. Out of 2000 one use leaves 1999 and two leave 1998,
  // which is what the row `prop` looks for on the screen.
  service::matchmaking::propsOf(person.service->settings().person).set(0, 2000);
  startShow(person);
}
void endShow(Spender& person) { service::matchmaking::step(person.room(), 3); }

// He is the one whom three others court.
void becomeChooser(Spender& person) {
  enum { ToChoice = 2, AfterCountdown = 4 };
  // He takes his seat before the show starts, and person 3 is warmed towards him before the steps
  // lead on to the choice; `chooseSomebody` later accepts that same person.
  person.sit(4);
  startShow(person);
  service::matchmaking::warm(person.room(), person.room().find("3"), person.me(), 5000);
  for (const int step : {ToChoice, AfterCountdown}) service::matchmaking::step(person.room(), step);
  person.phone.advance(8);
}
void chooseSomebody(Spender& person) { service::matchmaking::accept(person.room(), person.me(), "3"); }

// Two rows use this as `begin` and as `comes` alike: joining is what makes their buttons appear.
// Person 50 stands up before he sits down.
void joinBlindDate(Spender& person) {
  person.room().stand("50");
  person.sit(6);
  service::blind_date::love(person.room(), person.me(), true);
}
void endBlindDate(Spender& person) { person.room().stand("4"); }

void giveMostOfAll(Spender& person) {
  person.ask(Gift, Value::map({{"gift_id", "307"}, {"num", "13"}, {"remote_id", "2"}}));
  person.phone.advance(12);  // until his new rank has been celebrated
  person.leaveAndComeBack();
}

// The panel is all that he has asked for.
void openGiftsAsTheFirst(Spender& person) {
  giveMostOfAll(person);
  person.phone.tapPicture("gift");
}

void keepCompany(Spender& person) {
  // Changes what the service answers about the room. A page that is already open has its answer,
  // so it is left and opened again; `setGiftOfTheDay` does the same.
  person.room().answer("v2/wolf/room/extraInfo").set("guild_accompany_gift", parseJson(R"({"kanuid": "2", "switch": 1,
      "icon": "gift_bear", "avatar": "portrait_9", "gift_id": "303", "category": 2033, "price": 20})"));
  person.leaveAndComeBack();
}

void loseHost(Spender& person) { person.room().stand("2"); }

void setGiftOfTheDay(Spender& person) {
  person.room().answer("v2/wolf/room/extraInfo").set("activities_web", parseJson(R"([{"activity_id": 20011,
      "show_type": 1, "goto_url": "https://pages.starnight.example/welfare?icon=gift_cake", "giftInfo": {"id": "315",
      "icon": "gift_cake", "activityName": "今日福利", "title": "生日蛋糕", "price": 9, "beforePrice": 52}}])"));
  person.leaveAndComeBack();
}
void openGiftOfTheDay(Spender& person) {
  constexpr Point Entrance{330, 620};
  setGiftOfTheDay(person);
  person.phone.tap(Entrance);
  person.phone.advance(1);
}
void waitForGiftOfTheDay(Spender& person) {
  setGiftOfTheDay(person);
  person.phone.advance(110);
}

void getReady(Spender& person) {
  person.sit(0);
  person.room().game->gather();
  takeSteps(person.phone, {"~1", "游戏准备"});
}
void playWerewolf(Spender& person) {
  getReady(person);
  // The offer comes in these seven seconds. So the row has `getReady` alone as `comes`, to be
  // there when it appears, and this function as `begin`, to find it standing.
  person.phone.advance(7);
}

// He has no card for it. Who says nothing loses his turn.
void speakInWerewolf(Spender& person) {
  Record own = person.service->settings().person;
  own.set("delay_cards", 0);
  getReady(person);
  // He presses the talk button for a second at a time, which keeps his turn until the offer is
  // there. While there is no such button he presses the corner at 0,0, so that the time still
  // passes. After 300 rounds he gives up.
  for (int seconds = 0; seconds < 300 && !person.findButton(); ++seconds) {
    const HostView* speak = person.phone.find("按住说话");
    person.phone.press(speak ? speak->frameInWindow().center() : Point{}, 1);
  }
}

void followLinkToGifts(Spender& person) {
  // The open room is closed first, since the link opens the room anew; its `open_gift_panel`
  // brings up the panel without a tap.
  person.phone.host.navigator.top()->close();
  person.phone.advance(0.5);
  person.phone.open(Room, parseJson(R"({"roomid": "1001", "open_gift_panel": 1})"));
}

// Nobody is offered a gift of the mall before he has given one.
void giveSomething(Spender& person) {
  const Value room = Value::map({{"roomid", "1001"}});
  person.ask("v2/wolf/room/join", room);
  person.ask(Gift, room.copy().set("gift_id", "302").set("num", "1").set("remote_id", "2"));
}

void speakToTheWorld(Spender& person) {  // the first time is free
  // Uses up the free one, so that the row can expect its price of 10 for the next.
  person.ask("v3/wolf/nobility/worldBarrageSend", Value::map({{"text", "早"}}));
  person.phone.advance(8);
}

// ---- The ways. A new one is a row

const WayToSpend Ways[] = {
    {.name = "bid_on_the_board",
     .script = Room,
     .params = R"({"roomid": "1017"})",
     .begin = startAuction,
     .button = "@gift_bear",
     .paysAt = Gift,
     .price = 20,
     .told = "个抱抱熊",
     .afterTwo = "X2",
     .end = endAuction},
    {.name = "bid_above_the_gifts",
     .script = Room,
     .params = R"({"roomid": "1017"})",
     .begin = startAuction,
     .road = {"参与拍卖"},
     .button = "送他",
     .paysAt = Gift,
     .price = 20,
     .told = "个抱抱熊",
     .afterTwo = "X2",
     .end = endAuction},
    {.name = "quick_gift",
     .script = Room,
     .params = R"({"roomid": "1001"})",
     .button = "@rose",
     .paysAt = Gift,
     .price = 10,
     .told = "个玫瑰",
     .afterTwo = "X2"},
    {.name = "gift_panel",
     .script = Room,
     .params = R"({"roomid": "1001"})",
     .road = {"@gift"},
     .button = "赠送",
     .paysAt = "v1/vgift/shelf/send",
     .price = 5,
     .told = "个棒棒糖",
     .afterTwo = "99990",
     .comes = followLinkToGifts},
    {.name = "privileged_gift",
     .script = Room,
     .params = R"({"roomid": "1001"})",
     .begin = giveMostOfAll,
     .road = {"@gift"},
     .button = "送一个看看",
     .paysAt = Gift,
     .price = 520,
     .told = "个金元宝",
     .card = "特权礼物",
     .comes = openGiftsAsTheFirst},
    {.name = "gift_after_a_gift",
     .script = Room,
     .params = R"({"roomid": "1001"})",
     .begin = offerGiftsForAWhile,
     .button = "@gift_bear",
     .paysAt = Gift,
     .price = 20,
     .told = "个抱抱熊",
     .afterTwo = "X2",
     .end = waitTooLong,
     .comes = offerGiftsForAWhile},
    {.name = "treasure",
     .script = Room,
     .params = R"({"roomid": "1011"})",
     .begin = startShow,
     .road = {"@marry_box"},
     .button = "立即送出",
     .paysAt = Gift,
     .price = 52,
     .told = "赠送成功",
     .card = "宝箱可以开出以下奖励",
     .end = endShow},
    {.name = "front_of_the_queue",
     .script = Room,
     .params = R"({"roomid": "1001"})",
     .road = {"连麦"},
     .button = "10缇缇币",
     .paysAt = Gift,
     .price = 10,
     .told = "优先通道",
     .end = raiseQueuePrice},
    {.name = "good_cards_by_voice",
     .script = Room,
     .params = R"({"roomid": "1023"})",
     .begin = becomeChooser,
     .road = {"好人卡"},
     .button = "确定",
     .paysAt = Gift,
     .requests = 3,
     .price = 15,
     .told = "个好人卡",
     .end = chooseSomebody},
    {.name = "good_cards_before_cameras",
     .script = Room,
     .params = R"({"roomid": "1011"})",
     .begin = becomeChooser,
     .road = {"好人卡"},
     .button = "确定",
     .paysAt = Gift,
     .requests = 3,
     .price = 15,
     .told = "个好人卡",
     .end = chooseSomebody},
    {.name = "burst_lamp",
     .script = Room,
     .params = R"({"roomid": "1012"})",
     .begin = joinBlindDate,
     .button = "爆灯",
     .yes = "每次消费提醒",
     .paysAt = Gift,
     .price = 19,
     .told = "个爆灯",
     .end = endBlindDate,
     .comes = joinBlindDate},
    {.name = "good_card_of_the_blind_date",
     .script = Room,
     .params = R"({"roomid": "1012"})",
     .begin = joinBlindDate,
     .button = "你是好人",
     .yes = "每次消费提醒",
     .paysAt = Gift,
     .price = 5,
     .told = "个好人卡",
     .end = endBlindDate,
     .comes = joinBlindDate},
    {.name = "company",
     .script = Room,
     .params = R"({"roomid": "1001"})",
     .begin = keepCompany,
     .button = "@gift_bear",
     .paysAt = Gift,
     .price = 20,
     .told = "个抱抱熊",
     .end = loseHost},
    {.name = "gift_of_the_day",
     .script = Room,
     .params = R"({"roomid": "1001"})",
     .begin = openGiftOfTheDay,
     .button = "9缇缇币",
     .paysAt = Gift,
     .price = 9,
     .told = "个生日蛋糕",
     .card = "今日福利",
     .comes = waitForGiftOfTheDay},
    {.name = "words_that_fly_by",
     .script = Room,
     .params = R"({"roomid": "1001"})",
     .road = {"说点什么", "@barrage_gray", "+你好"},
     .button = "发送",
     .paysAt = Gift,
     .price = 9,
     .told = "发送成功"},
    {.name = "words_to_the_world",
     .script = Room,
     .params = R"({"roomid": "1001"})",
     .begin = speakToTheWorld,
     .road = {"说点什么", "世", "+你好"},
     .button = "发送",
     .paysAt = "v3/wolf/nobility/worldBarrageSend",
     .price = 10,
     .told = "星星 : 你好"},
    {.name = "claws",
     .script = Room,
     .params = R"({"roomid": "1001"})",
     .road = {"@set", "狼爪礼物"},
     .button = "@claw",
     .paysAt = "v2/wolf/host/giveClawV2",
     .purse = Purse::Claws,
     .price = 1,
     .told = "剩余65",
     .afterTwo = "剩余64"},
    {.name = "prop",
     .script = Room,
     .params = R"({"roomid": "1011"})",
     .begin = ownProps,
     .road = {"@props"},
     .button = "幸运珠",
     .paysAt = "v2/wolf/vmarry/usedProps",
     .purse = Purse::Props,
     .price = 1,
     .told = "199",
     .afterTwo = "1998",
     .end = endShow},
    {.name = "role_of_a_werewolf_game",
     .script = Room,
     .params = R"({"roomid": "1101"})",
     .begin = playWerewolf,
     .button = "抢身份(",
     .paysAt = "v2/wolf/game/identityCard",
     .price = 30,
     .told = "你抢到了",
     .comes = getReady},
    {.name = "more_time_to_speak",
     .script = Room,
     .params = R"({"roomid": "1101"})",
     .begin = speakInWerewolf,
     .button = "延时卡(",
     .paysAt = "v2/wolf/game/delayedCard",
     .price = 9,
     .told = "使用延时卡成功"},
    {.name = "traffic_card",
     .script = Room,
     .params = R"({"roomid": "1002"})",
     .road = {"@set", "流量卡"},
     .button = "使用(3)",
     .yes = "确定",
     .paysAt = "v2/wolf/card/use",
     .purse = Purse::FlowCards,
     .price = 1,
     .told = "使用成功"},
    {.name = "bag_for_new_players",
     .script = Hall,
     .params = "{}",
     .begin =
         [](Spender& person) {
           person.ask("v2/wolf/mall/draw");  // the bag is offered after the first reward
           // The reward was drawn by a request and not in the hall, so the hall is opened again to
           // offer the bag.
           person.open(Hall, "{}");
         },
     .road = {"@hall_gift_bag"},
     .button = "立即购买",
     .yes = "确定",
     .paysAt = "v2/wolf/novice/buy",
     .price = 12,
     .told = "已放入您的背包"},
    {.name = "capsules",
     .script = Hall,
     .params = R"({"source": "newplayer"})",
     .begin =
         [](Spender& person) {
           takeSteps(person.phone, {"领取", "~2"});
         },
     .road = {"@hall_capsules", "免费扭一扭", "~10"},
     .button = "收入囊中",
     .yes = "确定",
     .paysAt = "v2/wolf/novice/packingBuy",
     .price = 1,
     .told = "礼包已收入囊中",
     .card = "再扭一次"},
    {.name = "goods_of_the_mall",
     .script = Hall,
     .params = R"({"entry": "scoreMallPage"})",
     .road = {"200"},
     .button = "兑换",
     .paysAt = "v2/wolf/mall/doExchangeV2",
     .purse = Purse::Points,
     .price = 200,
     .told = "兑换成功",
     .card = "取消"},
    {.name = "gift_of_the_mall",
     .script = Hall,
     .params = R"({"entry": "scoreMallPage"})",
     .begin = giveSomething,
     .road = {"300"},
     .button = "兑换",
     .paysAt = "v2/wolf/mall/doExchangeV2",
     .purse = Purse::Points,
     .price = 300,
     .told = "兑换成功",
     .card = "剩余积分"},
    {.name = "new_name",
     .script = Profile,
     .params = R"({"userId": "10001"})",
     .road = {"@nimbus_edit", "继续", "+月月"},
     .button = "保存",
     .paysAt = "v4/nimbus/user/edit",
     .purse = Purse::Meteors,
     .price = 30,
     .card = "保存"},
    {.name = "lit_background",
     .script = Profile,
     .params = R"({"userId": "20001"})",
     .button = "@nimbus_light",
     .yes = "确认",
     .paysAt = "v4/nimbus/photo/polish",
     .purse = Purse::Meteors,
     .price = 10,
     .told = "已发出10颗流星",
     .card = "暂不"},
    {.name = "meteor",
     .script = "NimbusFeedMsgPage.vela",
     .params = "{}",
     .begin = [](Spender& person) { person.open("FeedDetailView.vela", R"({"feedid": "1001"})"); },
     .button = "@nimbus_meteor",
     .paysAt = "v4/nimbus/star/reward",
     .purse = Purse::Meteors,
     .price = 1},
    {.name = "thanks",
     .script = "FeedDetailView.vela",
     .params = R"({"feedid": "1006", "type": 2})",
     .button = "感谢",
     .paysAt = "v4/nimbus/feed/answerThanks",
     .purse = Purse::Meteors,
     .price = 5,
     .told = "已送出 5 颗流星"},
    {.name = "fished_wave",
     .script = Attraction,
     .params = "{}",
     .button = "点击接收电波",
     .paysAt = "v4/nimbus/drift/salvage",
     .purse = Purse::Meteors,
     .price = 10,
     .told = "收到电波"},
    {.name = "private_answer_to_a_wave",
     .script = Attraction,
     .params = "{}",
     .road = {"点击接收电波", "~3", "+糖留到明天"},
     .button = "发送",
     .paysAt = "v4/nimbus/drift/reply",
     .purse = Purse::Words,
     .price = 1,
     .told = "已成功发送至私信",
     .card = "扔回"}};

// What no phone finds out after a lost answer. It has told him where to look.
constexpr Exception LooksHimself[] = {
    {"fished_wave", "each wave comes once, and the service can't know that he hasn't seen it: he looks at his meteors"},
    {"private_answer_to_a_wave", "he looks at his chats, and keeps his words until then"},
};

class Spending : public testing::TestWithParam<WayToSpend> {};

TEST_P(Spending, paysOnceForEachWish) {
  const WayToSpend& way = GetParam();
  for (const auto& [situation, name, faultOf] : Situations) {
    const bool looksHimself = std::ranges::find(LooksHimself, way.name, &Exception::part) != std::end(LooksHimself);
    // Excused only where the line goes after the service has heard the wish. In `LineGoesBefore`
    // and `NoAnswer` these ways must hold like the rest.
    if (situation == LineGoes && looksHimself) continue;
    EXPECT_EQ(faultOf(way), "") << name;
  }
}

// Who taps again and again, and gives the last of a kind, must see what lies there now before he gives that.
TEST(SpendingInARun, givesNothingElse) {
  const auto getsRosesAndALamp = [](Spender& person) { person.ask("v2/wolf/mall/draw"); };
  const auto getsBalloonsOnTheDock = [](Spender& person) {
    person.ask("v2/wolf/novice/buy");
    person.leaveAndComeBack();
    takeSteps(person.phone, {"知道了"});
  };
  const auto getsBeadsAndAPan = [](Spender& person) {
    service::matchmaking::propsOf(person.service->settings().person).set(0, 10);
    startShow(person);
  };
  // `owned` is how many he has of the thing that the button gives first, and so how many requests
  // must go out at least. `thing` is the parameter that names it in a request; props use another
  // one.
  const struct {
    WayToSpend way;
    int owned;
    const char* thing = "gift_id";
  } cases[] = {{{.name = "bag",
                 .script = Room,
                 .params = R"({"roomid": "1001"})",
                 .begin = getsRosesAndALamp,
                 .road = {"@gift", "背包"},
                 .button = "赠送",
                 .paysAt = "v1/vgift/shelf/send",
                 .price = 1},
                5},
               {{.name = "dock",
                 .script = Room,
                 .params = R"({"roomid": "1001"})",
                 .begin = getsBalloonsOnTheDock,
                 .button = "@gift_balloon",
                 .paysAt = Gift,
                 .price = 1},
                2},
               {{.name = "props",
                 .script = Room,
                 .params = R"({"roomid": "1011"})",
                 .begin = getsBeadsAndAPan,
                 .road = {"@props"},
                 .button = "幸运珠",
                 .paysAt = "v2/wolf/vmarry/usedProps",
                 .price = 1},
                10,
                "propsId"}};
  for (const auto& [way, owned, thing] : cases) {
    for (const double line : {0., 0.1, 0.5}) {
      SCOPED_TRACE(way.name + std::string(" on a line of ") + Value(line).text());
      Spender person(way, line);
      // Six taps more than he owns: with 5 he taps 11 times, 0.35 seconds apart. On the line of
      // 0.5 seconds he taps again before the last tap can have been answered.
      for (int taps = 0; taps < owned + 6; ++taps) {
        person.tap();
        person.phone.advance(0.35);
      }
      person.waitForTheEnd();
      // A set, as only the kinds matter: one element means that each request named the same thing,
      // even after the last of it was gone.
      std::set<std::string> gifts;
      for (const SimulatedHttp::Request& request : person.phone.http.requests)
        if (request.path == way.paysAt) gifts.insert(request.params[thing].text());
      EXPECT_EQ(gifts.size(), 1u) << testing::PrintToString(gifts);
      // Without this, a button that stopped working too early would pass. What he gives is his own
      // already, so nothing may count as bought.
      EXPECT_GE(person.asked(), owned);
      EXPECT_EQ(person.bought(), 0);
    }
  }
}

TEST(SpendingOnOneself, isRefusedWhereTheGameForbidsIt) {
  for (const char* room : {R"({"roomid": "1111"})", R"({"roomid": "1123"})"}) {
    const WayToSpend rose{
        .name = "rose", .script = Room, .params = room, .button = "@rose", .paysAt = Gift, .price = 1};
    Spender host(rose, 0);
    host.lookFor("本模式下不支持自己给自己送礼");
    host.tap();
    EXPECT_TRUE(host.waitForWords()) << room;
    EXPECT_EQ(host.bought(), 0) << room;
  }
}

// The host has called him up, and he hasn't heard of it yet.
TEST(SpendingOnAPlaceInTheQueue, isRefusedToWhoeverSits) {
  const WayToSpend front{.name = "front",
                         .script = Room,
                         .params = R"({"roomid": "1001"})",
                         .road = {"连麦"},
                         .button = "10缇缇币",
                         .paysAt = Gift,
                         .price = 10};
  Spender person(front, 1);
  // The seat is taken in the service, and no time is let pass before he buys, so his phone still
  // offers the queue to somebody who sits.
  person.sit(0);
  person.lookFor("您已在麦上");
  person.buy();
  EXPECT_TRUE(person.waitForWords());
  EXPECT_EQ(person.bought(), 0);
}

TEST(SpendingMeteors, needsNoFeedThatHasCountedThem) {
  const WayToSpend way{.name = "meteor",
                       .script = "FeedDetailView.vela",
                       .params = R"({"feedid": "1001"})",
                       .button = "@nimbus_meteor",
                       .paysAt = "v4/nimbus/star/reward",
                       .purse = Purse::Meteors,
                       .price = 1};
  // The feed's detail is opened by itself here. The row `meteor` opens it on top of a list of
  // feeds; here the tap has to work without that list.
  Spender person(way, 0);
  person.buy();
  person.waitForTheEnd();
  EXPECT_EQ(person.bought(), 1);
}

// One test for each row, ended by the row's name, which must therefore be unique and made of
// letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(, Spending, testing::ValuesIn(Ways), [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace kx
