#include <gtest/gtest.h>

#include "game_room/pages.h"
#include "local_service/GameService.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/simulated/TestHost.h"

namespace kx::room {
namespace {

// A visit whose line can go. The people in the room do only what a case says.
struct Visit {
  explicit Visit(const char* id) : room(*service->room(id)), me(phone.host.user.id) { addGameRoomPages(phone.host); }

  void enter() {
    phone.open("KXWolfMain.vela", Value::map({{"roomid", room.id()}}));
    phone.advance(3);
  }
  void loseLine() {
    phone.sockets.reachable = false;
    phone.sockets.breakOff();
  }
  void findLine() {
    phone.sockets.reachable = true;
    phone.advance(6);
  }
  // His question reaches the server, which never answers.
  void loseAnswers(std::string_view path) {
    phone.http.on(path, [](const SimulatedHttp::Request&) { return Value(); });
  }
  void getAnswers(std::string_view path) {
    phone.http.on(
        path, [this](const SimulatedHttp::Request& request) { return service->answer(request.path, request.params); });
  }

  TestHost phone;
  std::shared_ptr<service::GameService> service = service::serve(phone);
  service::Room& room;
  const std::string me;
};

struct Break {
  std::string_view name;
  const char* room;
  void (*before)(Visit& visit);  // until the line goes
  std::string_view shown;        // then, and for good if nobody looked again
  void (*during)(Visit& visit);  // what he can't hear of
  std::string_view expected;     // afterwards, in its place
};

constexpr std::string_view Queue = "v2/wolf/list/pending";

constexpr Break Breaks[] = {
    {.name = "theHostsSeatThatHeGotAndLost",
     .room = "1001",
     .before =
         [](Visit& visit) {
           visit.room.info().part("manager_lists").add(visit.me);
           visit.room.stand(visit.room.host());
           visit.enter();
           visit.phone.tap(visit.phone.find("主持")->frameInWindow().center() - Point{0, 25});
           visit.loseLine();
         },
     .shown = "上座中",
     .during = [](Visit& visit) { visit.room.stand(visit.me); },
     .expected = "空"},
    {.name = "aQueueThatHeHasLeft",
     .room = "1001",
     .before =
         [](Visit& visit) {
           visit.room.stand(visit.room.host());  // who would let him up
           visit.enter();
           visit.room.apply(visit.me, 0);
           visit.phone.advance(1);
           visit.loseAnswers(Queue);
           visit.phone.tap("人排队");
           visit.phone.advance(1);
           visit.phone.back();
           visit.loseLine();
         },
     .shown = "已申请",
     .during =
         [](Visit& visit) {
           visit.room.cancel(visit.me);
           visit.getAnswers(Queue);
         },
     .expected = "seat_apply"},
    {.name = "aSeatToWhichHeWasCalled",
     .room = "1001",
     .before =
         [](Visit& visit) {
           visit.enter();
           visit.room.apply(visit.me, 0);
           visit.phone.advance(1);
           visit.loseLine();
         },
     .shown = "已申请",
     .during = [](Visit& visit) { visit.phone.advance(5); },
     .expected = "换座"},
    {.name = "aSeatToWhichHeWasCalledBesideTheSmallWindow",
     .room = "1001",
     .before =
         [](Visit& visit) {
           visit.enter();
           visit.room.apply(visit.me, 0);
         },
     .shown = "已申请",
     .during =
         [](Visit& visit) {
           visit.phone.host.events.post("NTF_KX_ROOM_REMOVE_PAGE", eventMessage(Value::map({{"event_type", 1}})));
           visit.phone.advance(10);
           visit.phone.host.navigator.open(visit.phone.lastCall("wolf.showFloatV2")["gotoUrl"].text());
         },
     .expected = "换座"},
};

class AfterABreak : public testing::TestWithParam<Break> {};

TEST_P(AfterABreak, showsWhatHolds) {
  const Break& line = GetParam();
  Visit visit(line.room);
  const auto shows = [&visit](std::string_view what) { return visit.phone.painting().find(what) != std::string::npos; };
  line.before(visit);
  visit.phone.advance(1);
  EXPECT_TRUE(shows(line.shown));
  line.during(visit);
  visit.phone.advance(1);
  visit.findLine();
  EXPECT_FALSE(shows(line.shown));
  EXPECT_TRUE(shows(line.expected));
}

INSTANTIATE_TEST_SUITE_P(, AfterABreak, testing::ValuesIn(Breaks),
                         [](const auto& test) { return std::string(test.param.name); });

}  // namespace
}  // namespace kx::room
