#include <gmock/gmock.h>

#include "app/openings.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HttpForm.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

// Whole visits of somebody who taps again where he has just tapped, and of his back key.
struct HastyVisit {
  explicit HastyVisit(service::ServiceSettings settings = {.crowd = false}, double line = 0)
      : service(service::serve(phone, std::move(settings))) {
    addAllPages(phone);
    phone.http.delay = line;
  }
  void open(std::string_view script, const Value& params = {}) {
    phone.open(script, params);
    phone.advance(3 + 3 * phone.http.delay);
  }
  void tapThrice(Point at, double gap) {
    phone.tap(at);
    for (int more = 2; more > 0; --more) {
      phone.advance(gap);
      phone.tap(at);
    }
    phone.advance(1 + phone.http.delay);
  }
  std::size_t depth() const { return phone.host.navigator.pages().size(); }

  TestHost phone;
  const std::shared_ptr<service::GameService> service;
};

constexpr double Gaps[] = {0.1, 0.3, 0.45, 0.55, 0.7};

TEST(HastyFinger, neitherPaysNorTakesASeat) {
  constexpr std::string_view Gift = "v1/vgift/service/sendGift", Apply = "v2/wolf/mic/apply";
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
  EXPECT_GT(asked("1001", 0, 1.5), 0) << "whoever has read the card means it";
}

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
  const auto isThere = [&] { return seen[0] == '@' ? !!phone.findPicture(seen.substr(1)) : phone.shows(seen); };
  for (int steps = 0; steps < 200 && !isThere(); ++steps) phone.advance(0.05);
}
Point placeOf(const TestHost& phone, std::string_view seen) {
  return (seen[0] == '@' ? phone.findPicture(seen.substr(1)) : phone.find(seen))->frameInWindow().center();
}
Point comes(TestHost& phone, std::string_view seen) {
  waitFor(phone, seen);
  return placeOf(phone, seen);
}

Point suggestion(HastyVisit& visit) {
  const Value post = Value::map({{"feedid", "1001"}, {"feedId", "1001"}});
  const Value texts = visit.service->answer("v4/nimbus/comment/recommend", post)["data"]["texts"];
  visit.phone.http.delay = 1;
  visit.phone.open("FeedDetailView.vela", post);
  return comes(visit.phone, texts[0]["content"].text());
}
// The name of the assistant before them folds up.
Point suggestionBesideIt(HastyVisit& visit) {
  constexpr double Gap = 7;
  const Value post = Value::map({{"feedid", "1001"}, {"feedId", "1001"}});
  const Value texts = visit.service->answer("v4/nimbus/comment/recommend", post)["data"]["texts"];
  visit.phone.open("FeedDetailView.vela", post);
  const auto end = [&] { return visit.phone.find(texts[0]["content"].text())->frameInWindow().right(); };
  const double height = comes(visit.phone, texts[0]["content"].text()).y;
  visit.phone.advance(1);
  const Point there{end() - Gap, height};
  for (int steps = 0; steps < 200 && end() + Gap > there.x; ++steps) visit.phone.advance(0.05);
  return there;
}
Point freeSeat(HastyVisit& visit) {
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  service::Room& room = *visit.service->room("1001");
  const Point guest = placeOf(visit.phone, "@" + room.seats().find("3")["avatar"].text());
  room.stand("3");
  return guest;
}
constexpr int Werewolf = 101, WerewolfAdvanced = 102;
Point seatOfAnotherGame(HastyVisit& visit, int game) {
  constexpr int GameChanged = 521;
  visit.service->room("1001")->info().set("model_type", game);
  visit.service->push("1001", Value::map({{"eventid", GameChanged}, {"mode", game}}));
  return comes(visit.phone, "@add");
}
Point seatOfAnotherGame(HastyVisit& visit) {
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  return seatOfAnotherGame(visit, Werewolf);
}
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
  room.sit(visit.phone.host.user.id, {room.seats().gameFlag(), 3});
  visit.phone.advance(2);
  const Point faces = placeOf(visit.phone, "@emoji");
  room.stand(visit.phone.host.user.id);
  for (int steps = 0; steps < 200 && visit.phone.findPicture("emoji"); ++steps) visit.phone.advance(0.05);
  EXPECT_EQ(placeOf(visit.phone, "@rose").x, faces.x);
  return faces;
}
Point microphoneThatOthersClose(HastyVisit& visit) {
  microphone(visit);
  visit.phone.advance(1);
  visit.service->room("1107")->switchMicrophones({visit.phone.host.user.id}, service::MediaClosed);
  return comes(visit.phone, "@mic_off");
}
// Its writer has deleted the one above it.
Point heartOfAnother(HastyVisit& visit) {
  visit.open("NimbusProfilePage.vela", Value::map({{"userId", "20003"}}));
  visit.phone.http.on("v4/nimbus/user/feedlists", [there = visit.service](const SimulatedHttp::Request& request) {
    Record answer = there->answer(request.path, HttpForm::read(request.body)).clone();
    answer.part("data").part("feeds").part("feeds").removeAt(0);
    return answer;
  });
  visit.phone.host.events.post("event_publish_feed_finish");
  for (int steps = 0; steps < 50 && visit.phone.shows("台灯闪了一下"); ++steps) visit.phone.advance(0.05);
  return placeOf(visit.phone, "@nimbus_like");
}

constexpr char Billiards[] = "1106", MiniGames[] = "1107", NewGame[] = "newGame", SudGame[] = "sudGame";

TEST(HastyFinger, speaksAndJoinsWhereItsUserHasSeenThat) {
  const struct {
    const char* name;
    Point (*comes)(HastyVisit& visit);  // gives its place
    std::string_view sent;              // by a tap there
  } cases[] = {{"a suggested comment", suggestion, "v4/nimbus/comment/add"},
               {"the suggestion beside it", suggestionBesideIt, "v4/nimbus/comment/add"},
               {"a free seat", freeSeat, "v2/wolf/mic/apply"},
               {"a seat of another game", seatOfAnotherGame, "v2/wolf/mic/start"},
               {"a seat at the same place", sameSeatOfAnotherGame, "v2/wolf/mic/start"},
               {"a vote in a show", voteInAShow, "v4/nimbus/radio/room/vote"},
               {"a table", invitation<Billiards, NewGame>, "vas/game/common/join"},
               {"a game", invitation<MiniGames, SudGame>, "v3/wolf/miniGame/joinGameCheck"},
               {"a call from another room", callOfAnother, "v2/wolf/room/join"},
               {"a rose", roseOfTheDock, "v1/vgift/service/sendGift"},
               {"the own microphone", microphone, "v2/wolf/mic/switchManage"},
               {"the own microphone, closed by others", microphoneThatOthersClose, "v2/wolf/mic/switchManage"},
               {"the heart of another post", heartOfAnother, "v4/nimbus/feed/like"}};
  for (const auto& [name, comes, sent] : cases) {
    SCOPED_TRACE(name);
    HastyVisit visit;
    const Point there = comes(visit);
    visit.phone.advance(0.3);  // longer than lists rest whose rows have changed
    const int before = visit.phone.http.count(sent);
    visit.phone.tap(there);
    visit.phone.advance(3);
    EXPECT_EQ(visit.phone.http.count(sent), before);
    visit.phone.tap(there);
    visit.phone.advance(3);
    EXPECT_GT(visit.phone.http.count(sent), before) << "he has seen it by now";
  }
}

TEST(HastyFinger, goesOnePageBackOrOn) {
  for (const double gap : Gaps) {
    HastyVisit visit;
    visit.open("DavoRureHall.vela");
    visit.open("DavoRureHall.vela", Value::map({{"entry", "person_center"}}));
    visit.open("DavoRureHall.vela", Value::map({{"entry", "search_page"}}));
    visit.tapThrice(visit.phone.findPicture("back_dark")->frameInWindow().center(), gap);
    EXPECT_EQ(visit.depth(), 2u) << gap;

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
  HastyVisit visit({.crowd = true});
  TestHost& phone = visit.phone;
  constexpr std::string_view Question = "退出房间";
  const auto closes = [&phone](std::string_view text) {
    EXPECT_TRUE(phone.shows(text));
    phone.back();
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows(text) || phone.shows(Question)) << text;
  };
  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1007"}}));
  closes("恭喜你完成任务");
  closes("七日打卡");
  phone.tap("说点什么...");
  phone.advance(1);
  phone.type("hm");
  closes("hm");
  phone.tapPicture("set");
  phone.advance(1);
  closes("流量卡");
  for (int i = 0; i < 100 && !phone.shows("邀请你与她成为CP"); ++i) phone.advance(1);
  closes("邀请你与她成为CP");
  EXPECT_EQ(phone.http.last("v3/wolf/baby/handleInvite").params["type"].text(), "0") << "she is refused";
  phone.back();
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows(Question));

  visit.open("KXWolfMain.vela", Value::map({{"roomid", "1002"}}));
  phone.tapPicture("arrow_down");
  closes("离座");
}

}  // namespace
}  // namespace kx
