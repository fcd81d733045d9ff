#include <gmock/gmock.h>

#include "app/openings.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"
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
