/*
 * Taps quickly and repeatedly on a simulated phone with a simulated service behind it, and checks
 * that a tap doesn't count for something its user can't have seen yet, while what he has seen
 * still takes it. Most scenes are functions that bring a HastyVisit to the moment at which
 * something new appears and return its place. The tests tap there soon and once more later, and
 * compare what was sent. The later tap proves that the place was right, so silence after the first
 * one means that it was held back.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <functional>

#include "app/openings.h"
#include "desktop/gifts/offerGifts.h"
#include "local_service/attach.h"
#include "local_service/games/blind_date/blindDate.h"
#include "local_service/games/couple_show/coupleShow.h"
#include "local_service/room/Room.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HttpForm.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"
#include "platform/time/Loop.h"
#include "platform/values/Json.h"
#include "platform/views/LastTap.h"
#include "platform/views/ViewBackend.h"

namespace kx {
namespace {

// Whole visits of somebody who taps again where he has just tapped, and of his back key.
struct HastyVisit {
  // `line` becomes the delay of the phone's requests. The crowd is left out unless a test asks for
  // it, so that nobody else acts in the rooms while counts are compared.
  explicit HastyVisit(service::ServiceSettings settings = {.crowd = false}, double line = 0)
      : service(service::serve(phone, std::move(settings))) {
    addAllPages(phone);
    phone.http.delay = line;
  }
  // Waits 3 s and three delays more, which leaves room for requests that follow one another: a
  // line of 0.6 makes 4.8 s. Scenes that must catch the moment of arrival call phone.open
  // themselves and watch from there.
  void open(std::string_view script, const Value& params = {}) {
    phone.open(script, params);
    phone.advance(3 + 3 * phone.http.delay);
  }
  // Taps at 0, gap and 2 * gap, at the same point whatever lies there by then. The last pause
  // includes the delay of the line, so that what the third tap has started can still show its
  // effect.
  void tapThrice(Point at, double gap) {
    phone.tap(at);
    for (int more = 2; more > 0; --more) {
      phone.advance(gap);
      phone.tap(at);
    }
    phone.advance(1 + phone.http.delay);
  }
  std::size_t depth() const { return phone.host.navigator.pages().size(); }

  // Declared before the service, since members are built in this order and the service is attached
  // to the phone. On the way out the service's pointer goes first.
  TestHost phone;
  const std::shared_ptr<service::GameService> service;
};

// Seconds between taps of one who hasn't read what came up. Three taps then take between 0.2 and
// 1.4 s in all.
constexpr double Gaps[] = {0.1, 0.3, 0.45, 0.55, 0.7};

// The first tap opens something at the button and the next two land on whatever has come up there.
// Neither a gift nor an application may go out, in any of 80 combinations: eight rooms, two lines,
// five gaps.
TEST(HastyFinger, neitherPaysNorTakesASeat) {
  constexpr std::string_view Gift = "v1/vgift/service/sendGift", Apply = "v2/wolf/mic/apply";
  // Builds a new phone and service for each call, so the counts start from nothing and belong to
  // this one combination.
  const auto asked = [](const char* room, double line, double gap) {
    HastyVisit visit({.crowd = false}, line);
    visit.open("KXWolfMain.vela", Value::map({{"roomid", room}}));
    visit.tapThrice(visit.phone.find("连麦")->frameInWindow().center(), gap);
    return visit.phone.http.count(Gift) + visit.phone.http.count(Apply);
  };
  for (const char* room : {"1001", "1008", "1009", "1011", "1012", "1014", "1018", "1023"}) {
    for (const double line : {0., 0.6}) {
      for (const double gap : Gaps) EXPECT_EQ(asked(room, line, gap), 0) << room << ", " << gap << " s, line " << line;
    }
  }
  // The counterpart: with 1.5 s between the taps something must be sent. Without it the zeros
  // above would also hold if the taps met no button at all.
  EXPECT_GT(asked("1001", 0, 1.5), 0) << "whoever has read the card means it";
}

// The first tap on the fold moves a suggestion to where the finger is. At the quick gaps nothing
// is published; with 2 s between them the three taps publish exactly one comment.
TEST(HastyFinger, publishesNoSuggestion) {
  const auto published = [](double gap) {
    HastyVisit visit;
    visit.open("FeedDetailView.vela", Value::map({{"feedid", "1001"}}));
    visit.tapThrice(visit.phone.findPicture("nimbus_fold")->frameInWindow().center(), gap);
    return visit.phone.http.count("v4/nimbus/comment/add");
  };
  for (const double gap : Gaps) EXPECT_EQ(published(gap), 0) << gap;
  EXPECT_EQ(published(2), 1) << "what has moved there was read";
}

// ---- What has come under the finger by itself

void waitFor(TestHost& phone, std::string_view seen) {
  // A leading '@' asks for a picture by name, anything else for a text, so `seen` must not be
  // empty. Looks every 0.05 s for at most 200 steps, which is 10 s, and returns without a word
  // when the time is up; placeOf reports it then.
  const auto isThere = [&] { return seen[0] == '@' ? !!phone.findPicture(seen.substr(1)) : phone.shows(seen); };
  for (int steps = 0; steps < 200 && !isThere(); ++steps) phone.advance(0.05);
}
// The centre in window coordinates. If nothing is found, the failure is recorded but the test runs
// on with a default point, so later expectations may fail in its wake.
Point placeOf(const TestHost& phone, std::string_view seen) {
  if (const HostView* view = seen[0] == '@' ? phone.findPicture(seen.substr(1)) : phone.find(seen))
    return view->frameInWindow().center();
  ADD_FAILURE() << seen << " isn't there";
  return {};
}
// Gives the place as soon as the thing is there, at most one step of 0.05 s late. That is the
// earliest moment at which a finger could hit it.
Point comes(TestHost& phone, std::string_view seen) {
  waitFor(phone, seen);
  return placeOf(phone, seen);
}

// Asks the service directly for the suggestions, to know the text before the page shows it. The
// delay is set after that and before the page opens, so the suggestion arrives while the scene is
// already watching.
Point suggestion(HastyVisit& visit) {
  const Value post = Value::map({{"feedid", "1001"}, {"feedId", "1001"}});
  const Value texts = visit.service->answer("v4/nimbus/comment/recommend", post)["data"]["texts"];
  visit.phone.http.delay = 1;
  visit.phone.open("FeedDetailView.vela", post);
  return comes(visit.phone, texts[0]["content"].text());
}
// The name of the assistant before them folds up.
Point suggestionBesideIt(HastyVisit& visit) {
  // The point lies 7 points inside the right end of the first suggestion. The loop runs until that
  // end has moved at least 14 to the left: from 200 the point is 193, and it stops at 186 or less.
  // The point is then 7 points beyond the end, where the neighbour has moved in.
  constexpr double Gap = 7;
  const Value post = Value::map({{"feedid", "1001"}, {"feedId", "1001"}});
  const Value texts = visit.service->answer("v4/nimbus/comment/recommend", post)["data"]["texts"];
  visit.phone.open("FeedDetailView.vela", post);
  // Looks the view up anew at each call, because its place changes while the name folds up.
  const auto end = [&] { return visit.phone.find(texts[0]["content"].text())->frameInWindow().right(); };
  const double height = comes(visit.phone, texts[0]["content"].text()).y;
  visit.phone.advance(1);
  const Point there{end() - Gap, height};
  for (int steps = 0; steps < 200 && end() + Gap > there.x; ++steps) visit.phone.advance(0.05);
  return there;
}
// The guest's place has to be taken while his portrait is still there. Once he stands up, the same
// point is a free seat.
Point freeSeat(HastyVisit& visit) {
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  service::Room& room = *visit.service->room("1001");
  const Point guest = placeOf(visit.phone, "@" + room.seats().find("3")["avatar"].text());
  room.stand("3");
  return guest;
}
// He looks at a queue that costs nothing when the host sets a gift for its front.
Point frontOfTheQueue(HastyVisit& visit) {
  constexpr int GiftChanged = 513;
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  Record rules = visit.service->room("1001")->rules();
  // Kept before it is removed, since it is needed twice: to go back into the rules and as the body
  // of the event.
  const Value gift = rules["queue_gift"];
  rules.remove("queue_gift");
  visit.phone.tap("连麦");
  visit.phone.advance(4);
  // Makes sure that the queue really cost nothing when he looked. Otherwise the button found below
  // might be an old one that he has had 4 s to read.
  EXPECT_FALSE(visit.phone.shows("送礼插队"));
  rules.set("queue_gift", gift);
  visit.service->push("1001", gift.copy().set("eventid", GiftChanged));
  return comes(visit.phone, "送礼插队");
}
constexpr int Werewolf = 101, WerewolfAdvanced = 102;
// Changes the game in the room's own data before the event goes out, so that the service and the
// phone agree on it.
Point seatOfAnotherGame(HastyVisit& visit, int game) {
  constexpr int GameChanged = 521;
  visit.service->room("1001")->info().set("model_type", game);
  visit.service->push("1001", Value::map({{"eventid", GameChanged}, {"mode", game}}));
  return comes(visit.phone, "@add");
}
// The form with one argument is what the table of cases takes: the type of its function pointer
// picks this overload.
Point seatOfAnotherGame(HastyVisit& visit) {
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  return seatOfAnotherGame(visit, Werewolf);
}
// Changes the game twice, with 2 s in between in which the first seat could be seen. The seat must
// stand at the very same point, or the case would merely repeat the one before it.
Point sameSeatOfAnotherGame(HastyVisit& visit) {
  const Point before = seatOfAnotherGame(visit);
  visit.phone.advance(2);
  const Point now = seatOfAnotherGame(visit, WerewolfAdvanced);
  EXPECT_EQ(now, before);
  return now;
}
Point voteInAShow(HastyVisit& visit) {
  visit.open("goto_nimbus_radio_room", Value::map({{"roomId", "fm1001"}}));
  return comes(visit.phone, "归途有风");
}
// Room and game are template arguments, so that each pair gives a plain function without captures
// that fits the table of cases.
template <const char* Room, const char* Game>
Point invitation(HastyVisit& visit) {
  visit.open("KXWolfMain.vela", Value::map({{"roomid", Room}}));
  visit.service->push(Room, Value::map({{"eventid", 549}, {"text", "来玩吗"}, {"icon", "gift"}, {"imSource", Game}}));
  return comes(visit.phone, "加入");
}
Point callOfAnother(HastyVisit& visit) {
  visit.open("DavoRureHall.vela");
  visit.phone.back();  // closes who is recommended
  return comes(visit.phone, "唱歌的都进来");
}
// Takes the place of the gift button before the user sits down, then waits for the microphone. The
// point returned is the old one, where his finger was going when the dock changed under it.
Point microphone(HastyVisit& visit) {
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1107"}}));
  const Point gift = placeOf(visit.phone, "@gift");
  service::Room& room = *visit.service->room("1107");
  room.sit(visit.phone.host.user.id, {room.seats().gameFlag(), 3});
  waitFor(visit.phone, "@mic_on");
  return gift;
}
// Once he has no seat any more, it lies where he reached for his faces.
Point roseOfTheDock(HastyVisit& visit) {
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  service::Room& room = *visit.service->room("1001");
  // Seated first, because the button for faces is what he reaches for. After he has stood up, the
  // loop waits until it is gone, for 10 s at most.
  room.sit(visit.phone.host.user.id, {room.seats().gameFlag(), 3});
  visit.phone.advance(2);
  const Point faces = placeOf(visit.phone, "@emoji");
  room.stand(visit.phone.host.user.id);
  for (int steps = 0; steps < 200 && visit.phone.findPicture("emoji"); ++steps) visit.phone.advance(0.05);
  // The two buttons must share their x, or the tap would miss the rose and the case would prove
  // nothing.
  EXPECT_EQ(placeOf(visit.phone, "@rose").x, faces.x);
  return faces;
}
// Empties the host's place before guest 3 takes it. It also serves as the change in the middle of
// a press in a later test.
void changeHost(service::Room& room) {
  room.stand(room.host());
  room.sit("3", {service::SeatPlace::Host});
}
// The last ones were for the host before.
Point nextRoseOfARun(HastyVisit& visit) {
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  const Point rose = placeOf(visit.phone, "@rose");
  // Three roses within 1.5 s make a run, which "X3" confirms. They are already sent when the test
  // takes its first count, so they don't disturb the comparison.
  for (int taps = 0; taps < 3; ++taps) visit.phone.tap(rose), visit.phone.advance(0.5);
  EXPECT_TRUE(visit.phone.shows("X3"));
  changeHost(*visit.service->room("1001"));
  return rose;
}
// Uses the scene above for its setup alone and drops the point it returns. The microphone is then
// closed from the room's side, and the button with the new picture is the one to hit.
Point microphoneThatOthersClose(HastyVisit& visit) {
  microphone(visit);
  visit.phone.advance(1);
  visit.service->room("1107")->switchMicrophones({visit.phone.host.user.id}, service::MediaClosed);
  return comes(visit.phone, "@mic_off");
}
// Half of it could be read.
Point callThatFadesIn(HastyVisit& visit) {
  const Point there = callOfAnother(visit);
  visit.phone.advance(0.25);
  return there;
}

// ---- Cards, as soon as they stand

Point standsIn(TestHost& phone, std::string_view seen, std::string_view button) {
  // A card is recognised by one text and tapped at another. The button's place is read after the
  // 0.25 s of sliding, since it would still be moving before.
  constexpr double SlideTime = 0.25;
  waitFor(phone, seen);
  phone.advance(SlideTime);
  return placeOf(phone, button);
}
// The card of somebody else has gone with his time.
Point nextInvitationToBeACouple(HastyVisit& visit) {
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  // Two invitations go out together, the first with 2 s to run and the second with 30. Waiting for
  // the second name therefore means waiting until the first has run out.
  for (const auto& [id, name, seconds] : {std::tuple{"2", "知夏", 2}, {"5", "小满", 30}}) {
    visit.service->push("1001", Value::map({{"eventid", 585},
                                            {"kanuid", id},
                                            {"name", name},
                                            {"sex", "F"},
                                            {"giftName", "星星"},
                                            {"giftValue", 520},
                                            {"countDown", seconds}}));
  }
  return standsIn(visit.phone, "小满邀请你", "接受");
}
Point sevenDays(HastyVisit& visit) {
  // Has to be set before the room opens. The room is opened through the phone itself, so that the
  // card is met as it comes and not seconds later.
  visit.phone.host.preferences.set("WolfGameNearbyRewardPopup", "1");  // it isn't his first day
  visit.phone.open("KXWolfMain.vela", Value::map({{"roomid", "1007"}}));
  return standsIn(visit.phone, "七日打卡", "立即打卡领取");
}
Point battleOfClans(HastyVisit& visit) {
  visit.phone.open("KXWolfMain.vela", Value::map({{"roomid", "1010"}}));
  return comes(visit.phone, "去看看");
}

Point battleOfClansInTheHall(HastyVisit& visit) {
  visit.open("DavoRureHall.vela");
  visit.phone.back();  // closes who is recommended
  visit.phone.advance(1);
  visit.phone.tap("交友");
  visit.phone.advance(2);
  visit.phone.drag({187, 400}, {187, 750});
  return comes(visit.phone, "去看看");
}

// ---- Choices of games, on the heads of those who play

void sit(HastyVisit& visit, const char* room) {
  // Puts the user on the first seat of the room's game, number 0, and gives the phone a second to
  // show it. The game scenes below rely on this, as their choices are for players.
  visit.open("KXWolfMain.vela", Value::map({{"roomid", room}}));
  service::Room& there = *visit.service->room(room);
  there.sit(visit.phone.host.user.id, {there.seats().gameFlag(), 0});
  visit.phone.advance(1);
}
Point nightOfTheSeer(HastyVisit& visit) {
  sit(visit, "1104");
  visit.service->push("1104", parseJson(R"({"eventid": 10000, "msgId": 99, "phaseType": 5, "phaseTime": 20,
      "countDown": 10, "selfRole": 3, "targetSeatList": [{"seatId": 3, "type": 1}]})"));
  return comes(visit.phone, "查验");
}
// It lies below the card that tells of it, which goes by itself.
Point voteBelowACard(HastyVisit& visit) {
  sit(visit, "1104");
  visit.service->push("1104", parseJson(R"({"eventid": 10000, "msgId": 99, "phaseType": 9, "phaseTime": 20,
      "countDown": 20, "selfRole": 2, "targetSeatList": [{"seatId": 3, "type": 1}]})"));
  // Waits for the card first and for its end afterwards. Without the first wait the loop would
  // stop at once, before the card has come. Its words also contain those of the button, so the
  // button is looked up when they have gone.
  waitFor(visit.phone, "开始投票");
  for (int steps = 0; steps < 200 && visit.phone.shows("开始投票"); ++steps) visit.phone.advance(0.05);
  return placeOf(visit.phone, "投票");
}
// Builds the event for one stage from the seats as they are now: the user may vote, and the player
// on seat 1 can be voted for. The user must be seated already, as his place is read without a
// check; both callers see to that through sit.
Value stageOfUndercover(HastyVisit& visit, int stage) {
  service::Seats& seats = visit.service->room("1105")->seats();
  const std::string me = visit.phone.host.user.id;
  const Value other = seats.at({seats.gameFlag(), 1});
  return Value::map(
      {{"eventid", 1600},
       {"stageType", stage},
       {"round", 1},
       {"countDown", 30},
       {"stageTime", 30},
       {"seatInfos",
        Value::list({Value::map({{"kanuid", me},
                                 {"seatId", seats.placeOf(me)->seat},
                                 {"roleType", 2},
                                 {"canVote", 1},
                                 {"voteStatus", 2}}),
                     Value::map({{"kanuid", other["kanuid"]}, {"seatId", other["position"]}, {"beVote", 1}})})}});
}
Point voteOnWhoIsUndercover(HastyVisit& visit) {
  constexpr int Voting = 3;
  sit(visit, "1105");
  visit.service->push("1105", stageOfUndercover(visit, Voting));
  return comes(visit.phone, "投票");
}
Point lastGuess(HastyVisit& visit) {
  constexpr int GuessWord = 7;
  sit(visit, "1105");
  visit.service->push("1105", stageOfUndercover(visit, GuessWord));
  return comes(visit.phone, "放弃");
}
Point choiceInAShow(HastyVisit& visit) {
  sit(visit, "1014");
  // Moves the show on by two stages, to the one in which the user has somebody to choose.
  for (int stage = 0; stage < 2; ++stage) service::couple_show::goOn(*visit.service->room("1014"));
  return comes(visit.phone, "选他");
}

// The host wants to see who it is.
Point guestWithALamp(HastyVisit& visit) {
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1112"}}));
  service::Room& room = *visit.service->room("1112");
  // The user has to be the host, since this offer is made to him once guest 3 has switched the
  // lamp on.
  room.sit(visit.phone.host.user.id, {service::SeatPlace::Host});
  visit.phone.advance(1);
  service::blind_date::light(room, "3", service::blind_date::On);
  return comes(visit.phone, "告白");
}

// ---- Rows and entries that lead away

void openBoardOfRooms(HastyVisit& visit) {
  visit.open("DavoRureHall.vela", Value::map({{"entry", "rank_page"}}));
  // Slowed after the page has opened, so that only the board of rooms comes late: its rows appear
  // a second or so after the tap that asked for them.
  visit.phone.http.delay = 1;
  visit.phone.tap("房间榜");
  waitFor(visit.phone, "人气火爆");
}
Point bestRoom(HastyVisit& visit) {
  openBoardOfRooms(visit);
  // The point lies 30 below the crown's centre, on the entry that the crown belongs to.
  return placeOf(visit.phone, "@crown_1") + Point{0, 30};
}
Point roomBelowTheBest(HastyVisit& visit) {
  openBoardOfRooms(visit);
  return placeOf(visit.phone, "正在游戏");
}
Point roomOnTheBoardOfARoom(HastyVisit& visit) {
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  visit.phone.http.delay = 1;
  visit.phone.tap("小时榜");
  return comes(visit.phone, "群星殿");
}
Point activity(HastyVisit& visit) {
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  // The last word of the address, "lantern", is what the test later looks for among the pages
  // opened.
  visit.service->push("1001", parseJson(R"({"eventid": 607, "info": {"open": 1, "activity_id": 77, "icon": "flag",
      "goto_url": "[花灯节|url|https://pages.starnight.example/lantern]"}})"));
  return comes(visit.phone, "@flag");
}
Point friendWhoWasCalled(HastyVisit& visit) {
  visit.open("DavoRureHall.vela", Value::map({{"entry", "friendship_callList"}}));
  visit.phone.http.delay = 1;
  visit.phone.tap("点击召唤");
  return comes(visit.phone, "去找");
}

// Its writer has deleted the one above it.
Point heartOfAnother(HastyVisit& visit) {
  visit.open("NimbusProfilePage.vela", Value::map({{"userId", "20003"}}));
  // Replaces the service's answer about the posts with one that lacks the first. The copy made by
  // clone is what gets cut. The handler holds its own shared pointer, so the service stays alive
  // as long as the phone may ask.
  visit.phone.http.on("v4/nimbus/user/feedlists", [there = visit.service](const SimulatedHttp::Request& request) {
    Record answer = there->answer(request.path, HttpForm::read(request.body)).clone();
    answer.part("data").part("feeds").part("feeds").removeAt(0);
    return answer;
  });
  // Makes the page load its posts again. The loop then waits up to 2.5 s for the deleted one to
  // go, after which the heart found belongs to the next post.
  visit.phone.host.events.post("event_publish_feed_finish");
  for (int steps = 0; steps < 50 && visit.phone.shows("台灯闪了一下"); ++steps) visit.phone.advance(0.05);
  return placeOf(visit.phone, "@nimbus_like");
}

// Named arrays, since a string literal can't be a template argument for a pointer.
constexpr char Billiards[] = "1106", MiniGames[] = "1107", NewGame[] = "newGame", SudGame[] = "sudGame";

// Requests, commands to the room, pages of the app and words on the screen.
int countOf(const TestHost& phone, std::string_view what) {
  // Adds up four kinds of traces, so that one word per case is enough: "goto_chat" is found among
  // the pages opened, "msg" among the commands. A text on the screen counts as 0 or 1. The sum can
  // start above zero, which is why the test compares it before and after.
  const auto leadsThere = [what](const std::string& way) { return way.find(what) != std::string::npos; };
  return phone.http.count(what) + phone.sockets.count(what) + phone.shows(what) +
         int(std::ranges::count_if(phone.opened, leadsThere));
}

// Each case taps the same point twice. The first tap comes 0.3 s after the thing has appeared and
// must change nothing within 3 s; the second must be heard. A new visit per case keeps seats,
// rules and counts from leaking into the next.
TEST(HastyFinger, speaksAndJoinsWhereItsUserHasSeenThat) {
  const struct {
    const char* name;
    Point (*comes)(HastyVisit& visit);  // gives its place
    std::string_view sent;              // by a tap there
  } cases[] = {{"a suggested comment", suggestion, "v4/nimbus/comment/add"},
               {"the suggestion beside it", suggestionBesideIt, "v4/nimbus/comment/add"},
               {"a free seat", freeSeat, "v2/wolf/mic/apply"},
               {"the front of the queue", frontOfTheQueue, "v1/vgift/service/sendGift"},
               {"a seat of another game", seatOfAnotherGame, "v2/wolf/mic/start"},
               {"a seat at the same place", sameSeatOfAnotherGame, "v2/wolf/mic/start"},
               {"a vote in a show", voteInAShow, "v4/nimbus/radio/room/vote"},
               {"a table", invitation<Billiards, NewGame>, "vas/game/common/join"},
               {"a game", invitation<MiniGames, SudGame>, "v3/wolf/miniGame/joinGameCheck"},
               {"a call from another room", callOfAnother, "v2/wolf/room/join"},
               {"a call that fades in", callThatFadesIn, "v2/wolf/room/join"},
               {"the next invitation to be a couple", nextInvitationToBeACouple, "v3/wolf/baby/handleInvite"},
               {"the gifts of seven days", sevenDays, "v2/wolf/room/clockIn"},
               {"a battle of clans", battleOfClans, "clan_battle"},
               {"a battle of clans in the hall", battleOfClansInTheHall, "family_war"},
               {"the last guess", lastGuess, "v3/wolf/spy/guessingWord"},
               {"the seer's night", nightOfTheSeer, "msg"},
               {"a vote below a card that has just gone", voteBelowACard, "msg"},
               {"a vote on who is undercover", voteOnWhoIsUndercover, "msg"},
               {"whom to choose in a show", choiceInAShow, "v2/wolf/couple/select"},
               {"a guest with a lamp", guestWithALamp, "v2/wolf/dating/court"},
               {"the best room on a board", bestRoom, "v2/wolf/room/join"},
               {"another one there", roomBelowTheBest, "v2/wolf/room/join"},
               {"a room on the board of a room", roomOnTheBoardOfARoom, "v2/wolf/room/join"},
               {"an activity", activity, "lantern"},
               {"a friend who was just called", friendWhoWasCalled, "goto_chat"},
               {"a rose", roseOfTheDock, "v1/vgift/service/sendGift"},
               {"a rose for the next host", nextRoseOfARun, "v1/vgift/service/sendGift"},
               {"the own microphone", microphone, "v2/wolf/mic/switchManage"},
               {"the own microphone, closed by others", microphoneThatOthersClose, "v2/wolf/mic/switchManage"},
               {"the heart of another post", heartOfAnother, "v4/nimbus/feed/like"}};
  // Inside the loop `comes` is the scene of the case and hides the helper of that name.
  for (const auto& [name, comes, sent] : cases) {
    SCOPED_TRACE(name);
    HastyVisit visit;
    const Point there = comes(visit);
    visit.phone.advance(0.3);  // longer than lists rest whose rows have changed
    const int before = countOf(visit.phone, sent);
    visit.phone.tap(there);
    visit.phone.advance(3);
    EXPECT_EQ(countOf(visit.phone, sent), before);
    visit.phone.tap(there);
    visit.phone.advance(3);
    EXPECT_GT(countOf(visit.phone, sent), before) << "he has seen it by now";
  }
}

// Others have sent it, though he has tapped something just before.
TEST(HastyFinger, refusesNobodyWhoHasJustAsked) {
  const struct {
    const char *name, *push;
    std::string_view seen, refuses, sent;
  } cases[] = {
      {"a couple",
       R"({"eventid": 585, "kanuid": "5", "name": "小满", "sex": "F", "giftName": "星星", "giftValue": 520,
                    "countDown": 30})",
       "小满邀请你", "拒绝(", "v3/wolf/baby/handleInvite"},
      {"a seat", R"({"eventid": 547, "flag": 6, "flagRole": 1})", "接受上麦", "再等一下", "v2/wolf/mic/refuseInvite"}};
  for (const auto& [name, push, seen, refuses, sent] : cases) {
    for (const auto& [isKey, isBelow] : {std::pair{false, false}, {true, false}, {false, true}, {true, true}}) {
      SCOPED_TRACE(std::string(name) + (isKey ? ", back key" : ", tap") + (isBelow ? ", below a page" : ""));
      HastyVisit visit;
      TestHost& phone = visit.phone;
      visit.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
      if (isBelow) visit.open("NimbusProfilePage.vela", Value::map({{"userId", "10001"}}));
      // His tap just before the push is unrelated to the card, which must not take it for an
      // answer or lose its own waiting time by it.
      if (!isBelow) phone.tap(Point{187, 600});
      phone.advance(0.05);
      visit.service->push("1001", parseJson(push));
      // Under another page the card has been there for a second, but he sees it from the moment he
      // returns, so the time counts from then.
      if (isBelow) phone.advance(1), phone.back();
      waitFor(phone, seen);
      phone.advance(0.25);
      const Point there = placeOf(phone, refuses);
      // The back key refuses as the button does, so it has to be held back in the same way.
      isKey ? phone.back() : phone.tap(there);
      phone.advance(1);
      EXPECT_EQ(phone.http.count(sent), 0);
      isKey ? phone.back() : phone.tap(there);
      phone.advance(1);
      EXPECT_EQ(phone.http.count(sent), 1) << "he has seen it by now";
    }
  }
}

// The next one's card comes at once, and his second press of the key was for the first.
TEST(HastyFinger, refusesOneAfterAnother) {
  HastyVisit visit;
  TestHost& phone = visit.phone;
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  // Two invitations that differ in nothing but their id wait one behind the other.
  for (const char* id : {"5", "6"})
    visit.service->push(
        "1001",
        parseJson(R"({"eventid": 585, "name": "小满", "giftName": "星星", "countDown": 30})").set("kanuid", id));
  waitFor(phone, "拒绝(");
  phone.advance(1);
  visit.open("NimbusProfilePage.vela", Value::map({{"userId", "10001"}}));
  // The first press closes the page above. The second follows after 0.2 s, too early to be meant
  // for the card beneath it.
  for (const double after : {0.2, 1.}) phone.back(), phone.advance(after);
  EXPECT_EQ(phone.http.count("v3/wolf/baby/handleInvite"), 0) << "both were for the page above";
  // Each pair is the pause after a press and the refusals by then. The first press refuses one.
  // The second follows 0.3 s later, when the next card has just come, and the count stays at 1.
  // The third has waited a full second and makes it 2.
  for (const auto& [after, refused] : {std::pair{0.3, 1}, {1., 1}, {1., 2}}) {
    phone.back();
    phone.advance(after);
    EXPECT_EQ(phone.http.count("v3/wolf/baby/handleInvite"), refused);
  }
}

// What has changed by the time at which his finger lifts is not what he has pressed.
TEST(HastyFinger, doesNothingThatHasComeUnderIt) {
  // Both offers show the same picture and differ in the gift and in who pays, so the button looks
  // alike before and after the change.
  const auto offer = [](service::Room& room, const char* gift, int isOwned) {
    const Value offered =
        Value::map({{"type", 1}, {"id", gift}, {"icon", "gift_cake"}, {"num", 1}, {"is_package", isOwned}});
    room.push(Value::map({{"eventid", 554}, {"gift", offered}}));
  };
  const struct {
    const char *name, *room;
    std::function<void(service::Room&room)> begins, changes;
    std::string_view pressed, sent;
  } cases[] = {
      {"a guest before a camera gets up", "1019", [](service::Room&) {}, [](service::Room& room) { room.stand("3"); },
       "@portrait_2", "v2/wolf/mic/start"},
      {"the own cake becomes one for coins", "1001", [&](service::Room& room) { offer(room, "304", 1); },
       [&](service::Room& room) { offer(room, "315", 0); }, "@gift_cake", "v1/vgift/service/sendGift"},
      {"a rose for the next host", "1001", [](service::Room&) {}, changeHost, "@rose", "v1/vgift/service/sendGift"}};
  for (const auto& [name, id, begins, changes, pressed, sent] : cases) {
    SCOPED_TRACE(name);
    HastyVisit visit;
    visit.open("KXWolfMain.vela", Value::map({{"roomid", id}}));
    service::Room& room = *visit.service->room(id);
    begins(room);
    visit.phone.advance(2);
    const Point there = placeOf(visit.phone, pressed);
    // The change comes 0.1 s into a press of 0.3 s: the finger goes down on the old thing and
    // lifts from the new one. The callback refers to locals of this round, which is fine because
    // it has run before the press ends.
    visit.phone.host.loop.after(0.1, visit.phone.host.life(), [&] { changes(room); });
    visit.phone.press(there, 0.3);
    visit.phone.advance(2);
    EXPECT_EQ(visit.phone.http.count(sent), 0);
    // A plain tap on the same point must now be heard, which shows that the press before failed
    // for the change and not for the place.
    visit.phone.tap(there);
    visit.phone.advance(2);
    EXPECT_GT(visit.phone.http.count(sent), 0) << "he has seen it by now";
  }
}

// All cards are built anew, and nobody hears that the finger lifts.
TEST(HastyFinger, movesTheFeedAfterThePhoneWasFoldedUnderIt) {
  HastyVisit visit;
  TestHost& phone = visit.phone;
  visit.open("NimbusFeedMsgPage.vela");
  // The new size arrives halfway through a press of 2 s, so the view that was pressed is gone when
  // the finger lifts.
  phone.host.loop.after(1, phone.host.life(), [&] { phone.host.navigator.resize({800, 1000}); });
  phone.press(placeOf(phone, "@nimbus_meteor"), 2);
  phone.advance(1);
  const Point before = placeOf(phone, "@nimbus_meteor");
  // An upward drag of 50 points must still move the feed. It wouldn't if the page went on waiting
  // for the end of the earlier press.
  phone.drag({400, 600}, {400, 550});
  EXPECT_LT(placeOf(phone, "@nimbus_meteor").y, before.y);
}

// ---- What one sees takes each tap

TEST(HastyFinger, hitsTheButtonBesideWhichItHasMissed) {
  // A near miss must not hold back the tap that corrects it. `opens` names what to tap first, and
  // an empty one means that the button is already on the page.
  const struct {
    const char *name, *script, *params;
    std::string_view opens, button, heard;
  } cases[] = {{"a tab", "DavoRureHall.vela", "{}", "@close_gray", "游戏", "飞行棋"},
               {"a seat", "KXWolfMain.vela", R"({"roomid": "1001"})", "", "@seat_apply", "v2/wolf/mic/apply"},
               {"a room to follow", "KXWolfMain.vela", R"({"roomid": "1001"})", "", "关注", "v2/wolf/room/noticeRoom"},
               {"a price", "KXWolfMain.vela", R"({"roomid": "1001"})", "连麦", "10缇缇币", "v1/vgift/service/sendGift"},
               {"a new name", "NimbusProfilePage.vela", R"({"userId": "10001"})", "", "@nimbus_edit", "更换昵称"}};
  for (const auto& [name, script, params, opens, button, heard] : cases) {
    SCOPED_TRACE(name);
    HastyVisit visit;
    visit.open(script, parseJson(params));
    if (!opens.empty()) visit.phone.tap(placeOf(visit.phone, opens));
    visit.phone.advance(4);
    const Point there = placeOf(visit.phone, button);
    // Measures the view that takes the tap, which can be larger than the text or picture found.
    // With its lower edge at 300, the taps go to 305 and 295.
    const Rect area = ViewBackend::takerAt(visit.phone.window(), there)->frameInWindow();
    visit.phone.tap(Point{there.x, area.bottom() + 5});
    // Just 0.3 s pass between the miss and the hit, so the miss must not count as a tap that
    // changed anything.
    visit.phone.advance(0.3);
    EXPECT_EQ(countOf(visit.phone, heard), 0);
    visit.phone.tap(Point{there.x, area.bottom() - 5});
    visit.phone.advance(1);
    EXPECT_GT(countOf(visit.phone, heard), 0);
  }
}

// Taps at 0, 0.33, 0.66 and so on while less than `seconds` have passed: 19 taps for 6 s, 28 for 9
// s.
void tapOn(TestHost& phone, Point at, double seconds) {
  constexpr double Gap = 0.33;
  for (double passed = 0; passed < seconds; passed += Gap) {
    phone.tap(at);
    phone.advance(Gap);
  }
}

// What he wants lies under the button that has opened it.
TEST(HastyFinger, isHeardWhenItGoesOn) {
  // The other side of the first test: three quick taps pay nothing, but one who keeps tapping for
  // 6 s must get through. A guard that every new tap prolonged without end would fail here.
  for (const auto& [button, gift] :
       {std::pair{"@gift", "v1/vgift/shelf/send"}, {"连麦", "v1/vgift/service/sendGift"}}) {
    HastyVisit visit;
    offerGifts(visit.phone.host, "http://gifts/");
    visit.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
    tapOn(visit.phone, placeOf(visit.phone, button), 6);
    EXPECT_GT(visit.phone.http.count(gift), 0) << button;
  }
}

// Whoever is let in leaves his place to the next one.
TEST(HastyFinger, letsInOneGuestAfterAnother) {
  HastyVisit visit;
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1002"}}));
  service::Room& room = *visit.service->room("1002");
  // The user must be the host, as it is he who lets guests in from the queue.
  room.sit(visit.phone.host.user.id, {service::SeatPlace::Host});
  // A guest enters the room before he applies. Each gets a second, so the phone has shown one
  // before the next comes.
  const auto apply = [&](const char* id) {
    room.enter(Value::map({{"kanuid", id}, {"name", id}}));
    room.apply(id, 0);
    visit.phone.advance(1);
  };
  apply("4");
  visit.phone.tap("人排队");
  visit.phone.advance(1);
  const Point yes = placeOf(visit.phone, "通过");
  // These three come after the place of the button was read, so the row of guest 4 is the one
  // being tapped first and the others move up into it.
  for (const char* id : {"5", "6", "7"}) apply(id);
  tapOn(visit.phone, yes, 9);
  // At least three of the four must be invited in 9 s, so the wait after each change has to end
  // while the taps go on.
  EXPECT_GE(visit.phone.http.count("v2/wolf/mic/invite"), 3);
}

// He has seen them before he opened the page above.
TEST(HastyFinger, opensTheNextOneAsSoonAsItIsBack) {
  HastyVisit visit;
  visit.open("DavoRureHall.vela", Value::map({{"entry", "rank_page"}}));
  // Taps 30 points below a crown and returns how many pages lie open 2 s later; 2 means that the
  // room has opened over the board.
  const auto open = [&visit](std::string_view crown) {
    visit.phone.tap(placeOf(visit.phone, crown) + Point{0, 30});
    visit.phone.advance(2);
    return visit.depth();
  };
  // An assertion, because the steps below close the top page and would otherwise close the board
  // itself.
  ASSERT_EQ(open("@crown_1"), 2u);
  // Stands in for a tap on the arrow, since the page is closed directly here and the phone would
  // know of no tap. The next entry is tapped 0.2 s after that and must open all the same.
  visit.phone.host.lastTap.acted();  // with the page's own arrow
  visit.phone.host.navigator.top()->close();
  visit.phone.advance(0.2);
  EXPECT_EQ(open("@crown_2"), 2u);
}

// Only the calls beside it change.
TEST(HastyFinger, opensAllCallsWhileOneComes) {
  HastyVisit visit;
  callOfAnother(visit);
  const std::size_t before = visit.depth();
  // A call has just come in on this page, but the button stood there before it and must open its
  // page at once.
  visit.phone.tap(placeOf(visit.phone, "更多"));
  visit.phone.advance(1);
  EXPECT_EQ(visit.depth(), before + 1);
}

// Who goes back has seen the page below before, so he needs less time for its arrow.
TEST(HastyFinger, goesOnePageBackOrOn) {
  // Three pages lie open. With gaps below LastTap::OnItsWay the two extra taps belong to the
  // first, and one page closes, which leaves 2. With longer gaps the second tap closes another,
  // and the hall alone remains.
  for (const double gap : Gaps) {
    HastyVisit visit;
    visit.open("DavoRureHall.vela");
    visit.open("DavoRureHall.vela", Value::map({{"entry", "person_center"}}));
    visit.open("DavoRureHall.vela", Value::map({{"entry", "search_page"}}));
    visit.tapThrice(visit.phone.findPicture("back_dark")->frameInWindow().center(), gap);
    EXPECT_EQ(visit.depth(), gap < LastTap::OnItsWay ? 2u : 1u) << gap;

    // The way forward is stricter: at every gap one page opens, and the extra taps that land on it
    // must open nothing more.
    HastyVisit hall;
    hall.open("DavoRureHall.vela");
    hall.phone.back();  // closes who is recommended
    hall.phone.advance(1);
    hall.tapThrice(hall.phone.find("更多")->frameInWindow().center(), gap);
    EXPECT_EQ(hall.depth(), 2u) << gap;
  }
}

// A card, a sheet, a menu or the keyboard goes before anybody is asked whether to leave.
TEST(BackKey, closesWhatLiesOnTop) {
  // With the crowd, because one of the cards below is an invitation that somebody else in the room
  // has to send.
  HastyVisit visit({.crowd = true});
  TestHost& phone = visit.phone;
  constexpr std::string_view Question = "退出房间";
  // Expects the text to be there, presses back once, and expects both the text and the question
  // about leaving to be absent half a second later. One press may thus close one layer and do
  // nothing else.
  const auto closes = [&phone](std::string_view text) {
    EXPECT_TRUE(phone.shows(text));
    phone.back();
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows(text) || phone.shows(Question)) << text;
  };
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1007"}}));
  // The order is that in which the cards lie: the finished task covers the seven days.
  closes("恭喜你完成任务");
  closes("七日打卡");
  phone.tap("说点什么...");
  phone.advance(1);
  // The typed letters give the check something to look for that vanishes with the input.
  phone.type("hm");
  closes("hm");
  phone.tapPicture("set");
  phone.advance(1);
  closes("流量卡");
  // Waits up to 100 s, second by second, as the invitation comes when the crowd sends it.
  for (int i = 0; i < 100 && !phone.shows("邀请你与她成为CP"); ++i) phone.advance(1);
  closes("邀请你与她成为CP");
  EXPECT_EQ(phone.http.last("v3/wolf/baby/handleInvite").params["type"].text(), "0") << "she is refused";
  // Nothing lies on top any more, so the same key now has to ask about leaving.
  phone.back();
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows(Question));

  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1002"}}));
  phone.tapPicture("arrow_down");
  closes("离座");
}

}  // namespace
}  // namespace kx
