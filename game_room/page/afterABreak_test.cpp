/*
 * Checks that a room shows the truth again after the phone has missed something, and that a
 * half-written line survives just where it should. CutOffVisit joins a simulated phone to a local
 * game service, so a case can change the room on the server while the phone hears nothing. The
 * first test runs a table of such cases: each brings the room to a state, changes it unheard, and
 * then expects the old text gone and the new one painted. The second types words, closes the page
 * in different ways and looks for them on the next visit.
 */
#include <gtest/gtest.h>

#include "game_room/core/actions/RoomJumps.h"
#include "game_room/pages.h"
#include "local_service/GameService.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/simulated/TestHost.h"

namespace kx::room {
namespace {

constexpr std::string_view RoomForTwo = "1013", ItsShow = "1012";  // a room for two, and the one beside which it lies

constexpr const char* WaysIn[] = {"v2/wolf/room/hasPwd", "v2/wolf/room/join", "v2/wolf/cabin/join"};
constexpr std::string_view Spinner = "80x80 (0,0,0,0.78)";  // as it is painted

// A visit whose line can go. The people in the room do only what a case says.
struct CutOffVisit {
  // The id has to name a room that the service knows, as the result is dereferenced at once. The
  // pages are added before anything can be opened.
  explicit CutOffVisit(std::string_view id) : room(*service->room(id)), me(phone.host.user.id) {
    addGameRoomPages(phone.host);
  }

  void enter() { enter(room.id()); }
  void enter(std::string_view id, const Value& more = {}) {
    Record params = Value::map({{"roomid", id}}).merge(more);
    // A room for two lies beside another one, so the link also has to say by which entry he comes
    // and which room is the parent.
    if (id == RoomForTwo) params.set("entry", "loveSmallRoom").set("parentRoomId", ItsShow);
    phone.open("KXWolfMain.vela", params);
    phone.advance(3);
  }
  // By a link that names another room, where the friend was before.
  void followFriendTo(std::string_view id) {
    // The answer is set before the page opens, so that it is there when the page asks where the
    // friend is. An empty id stands for a friend who is in no room.
    phone.http.on("v2/wolf/room/currentInfo", Value::map({{"ec", 0}, {"data", Value::map({{"roomid", id}})}}));
    enter("1002", Value::map({{"enter_type", FollowsSomebody}, {"follow_kanuid", "5"}}));
  }
  void write() {
    // The label depends on the room the visit was made for, not on the one entered last, so a case
    // that goes to a second room needs one with the same label.
    phone.tap(room.isHut() ? "发个弹幕吧" : "说点什么");
    phone.advance(1);
  }
  void loseLine() {
    // Unreachable first, so that an attempt to reconnect right after the break fails too. Only the
    // sockets are cut: questions over http still get their answers unless a case takes those away
    // as well.
    phone.sockets.reachable = false;
    phone.sockets.breakOff();
  }
  void findLine() {
    // The wait gives the phone time to connect again and to ask for what it missed.
    phone.sockets.reachable = true;
    phone.advance(6);
  }
  void minimise() {
    // The menu needs a moment before its entry can be tapped. No time passes after the tap, so a
    // caller that needs the small window to be up has to advance by itself.
    phone.tapPicture("set");
    phone.advance(1);
    phone.tap("小窗");
  }
  // Takes the link that the page gave to the small window, so it works only after minimise() and
  // once that call has been made.
  void comeBack() { phone.host.navigator.open(phone.lastCall("wolf.showFloatV2")["gotoUrl"].text()); }
  // His question reaches the server, which never answers.
  void loseAnswers(std::string_view path) {
    phone.http.on(path, [](const SimulatedHttp::Request&) { return Value(); });
  }
  void getAnswers(std::string_view path) {
    // Puts the game service back behind the path, whether loseAnswers() or a failure stood there
    // before.
    phone.http.on(
        path, [this](const SimulatedHttp::Request& request) { return service->answer(request.path, request.params); });
  }
  void sitDown() {
    // He applies straight at the server, without a tap. The wait covers the call to the seat and
    // his taking it, which needs a host in the room to let him up.
    room.apply(me, 0);
    phone.advance(10);
  }
  void sitInSmallWindow() {
    enter();
    sitDown();
    minimise();
    phone.advance(1);
  }
  void loseAnswersAtTheDoor() {
    for (const char* question : WaysIn) phone.http.fail(question);
  }
  void getAnswersAtTheDoor() {
    for (const char* question : WaysIn) getAnswers(question);
  }

  // The order of these members matters: the service is attached to the phone, the room is found in
  // the service, and the id is copied from the phone's user. The copy stays the same when a case
  // changes the user.
  TestHost phone;
  std::shared_ptr<service::GameService> service = service::serve(phone);
  service::Room& room;
  const std::string me;
};

// One row of the table. The steps are plain function pointers, so their lambdas can't capture
// anything and get all they need from the visit. The name becomes part of the test's name and
// therefore has to be unique and made of letters, digits or underscores.
struct BrokenLine {
  std::string_view name;
  const char* room;
  void (*before)(CutOffVisit& visit);  // until the line goes
  std::string_view shown;              // then, and for good if nobody looked again
  void (*during)(CutOffVisit& visit);  // what he can't hear of
  std::string_view expected;           // afterwards, in its place
};

constexpr std::string_view QueuePath = "v2/wolf/list/pending";

// He waits at the door of the room in which he sits.
constexpr BrokenLine backToHisSeat(std::string_view name, void (*before)(CutOffVisit& visit)) {
  // The step before has to end with the door's answers lost and the room being opened, or there is
  // no spinner to see. The sockets stay up in these cases, so findLine() only gives the time in
  // which the room asks again.
  return {.name = name,
          .room = "1001",
          .before = before,
          .shown = Spinner,
          .during = [](CutOffVisit& visit) { visit.getAnswersAtTheDoor(); },
          .expected = "换座"};
}

constexpr BrokenLine BrokenLines[] = {
    {.name = "theHostsSeatThatHeGotAndLost",
     .room = "1001",
     .before =
         [](CutOffVisit& visit) {
           // He has to be a manager and the host's seat has to be free before he enters, so that
           // the tap can give him that seat.
           visit.room.info().part("manager_lists").add(visit.me);
           visit.room.stand(visit.room.host());
           visit.enter();
           // The tap goes 25 less in y than the middle of the label: with the label centred at
           // (100, 200) it lands at (100, 175), on the seat and not on its name.
           visit.phone.tap(visit.phone.find("主持")->frameInWindow().center() - Point{0, 25});
           // No time passes between tap and break, so the phone never hears how the tap ended and
           // goes on showing that he is being seated.
           visit.loseLine();
         },
     .shown = "上座中",
     .during = [](CutOffVisit& visit) { visit.room.stand(visit.me); },
     .expected = "空"},
    {.name = "aQueueThatHeHasLeft",
     .room = "1001",
     .before =
         [](CutOffVisit& visit) {
           visit.room.stand(visit.room.host());  // who would let him up
           visit.enter();
           visit.room.apply(visit.me, 0);
           visit.phone.advance(1);
           // The list is opened and closed while its question gets no answer. That old question
           // must not keep the phone from asking anew once the line is back.
           visit.loseAnswers(QueuePath);
           visit.phone.tap("人排队");
           visit.phone.advance(1);
           visit.phone.back();
           visit.loseLine();
         },
     .shown = "已申请",
     .during =
         [](CutOffVisit& visit) {
           visit.room.cancel(visit.me);
           visit.getAnswers(QueuePath);
         },
     .expected = "seat_apply"},
    {.name = "aQueueThatOthersHaveJoined",
     .room = "1001",
     .before =
         [](CutOffVisit& visit) {
           // Without a host nobody is called up, so those who apply during the break are still
           // waiting when he looks again.
           visit.room.stand(visit.room.host());
           visit.enter();
           visit.loseLine();
         },
     .shown = "连麦",
     .during =
         [](CutOffVisit& visit) {
           const Value people = visit.room.people();
           for (const Value& user : people.items()) visit.room.apply(user["kanuid"].text(), 0);
         },
     .expected = "人排队"},
    {.name = "aSeatToWhichHeWasCalled",
     .room = "1001",
     .before =
         [](CutOffVisit& visit) {
           visit.enter();
           visit.room.apply(visit.me, 0);
           visit.phone.advance(1);
           // The host is still there, but the line goes before the call comes. The server seats
           // him while the phone shows only his application.
           visit.loseLine();
         },
     .shown = "已申请",
     .during = [](CutOffVisit& visit) { visit.phone.advance(5); },
     .expected = "换座"},
    {.name = "aSeatToWhichHeWasCalledBesideTheSmallWindow",
     .room = "1001",
     .before =
         [](CutOffVisit& visit) {
           visit.enter();
           visit.room.apply(visit.me, 0);
         },
     .shown = "已申请",
     .during =
         [](CutOffVisit& visit) {
           // The line holds here. The call comes while the page is closed, so the page that comes
           // back has to start from the seat and not from the application.
           visit.minimise();
           visit.phone.advance(10);
           visit.comeBack();
         },
     .expected = "换座"},
    {.name = "aSeatToWhichHeIsCalledOnABadLine",
     .room = "1001",
     .before =
         [](CutOffVisit& visit) {
           visit.enter();
           // Set after he has entered, so that only the start of the microphone fails. The call
           // reaches him in vain at first, and a later try has to succeed once the answers are
           // back.
           visit.phone.http.fail("v2/wolf/mic/start");
           visit.room.apply(visit.me, 0);
         },
     .shown = "已申请",
     .during =
         [](CutOffVisit& visit) {
           visit.phone.advance(1);
           visit.getAnswers("v2/wolf/mic/start");
           visit.phone.advance(10);
         },
     .expected = "换座"},
    {.name = "thePlaceOfARoomThatHasBecomeHotter",
     .room = "1018",
     .before =
         [](CutOffVisit& visit) {
           visit.enter();
           visit.loseLine();
         },
     .shown = "小时榜15名",
     .during = [](CutOffVisit& visit) { service::give(visit.room, visit.room.host(), {"3"}, "301", "lamp"); },
     .expected = "小时榜13名"},
    backToHisSeat("theWayBackFromTheSmallWindow",
                  [](CutOffVisit& visit) {
                    visit.sitInSmallWindow();
                    visit.loseAnswersAtTheDoor();
                    visit.comeBack();
                  }),
    backToHisSeat("theWayBackFromTheSmallWindowBesideWhichHeHasLookedForAFriendInVain",
                  [](CutOffVisit& visit) {
                    visit.sitInSmallWindow();
                    // This search runs while the door still answers, so it fails only for want of
                    // a room. It must not spoil the way back to the seat he kept.
                    visit.followFriendTo("");
                    visit.loseAnswersAtTheDoor();
                    visit.comeBack();
                  }),
    backToHisSeat("aLinkIntoTheRoomInWhichHeSits",
                  [](CutOffVisit& visit) {
                    visit.enter();
                    visit.sitDown();
                    visit.loseAnswersAtTheDoor();
                    visit.enter();
                  }),
    backToHisSeat("aLinkIntoTheRoomInTheSmallWindow",
                  [](CutOffVisit& visit) {
                    visit.sitInSmallWindow();
                    visit.loseAnswersAtTheDoor();
                    visit.enter();
                  }),
    backToHisSeat("aLinkIntoTheRoomToWhichHeHasFollowedAFriend",
                  [](CutOffVisit& visit) {
                    // The link names 1002 but the friend is in 1001, so the plain link that
                    // follows has to be recognised as one into the room he is already in.
                    visit.followFriendTo("1001");
                    visit.sitDown();
                    visit.loseAnswersAtTheDoor();
                    visit.enter();
                  }),
    backToHisSeat("aLinkIntoTheRoomToWhichHeFollowsAFriendFromHisSeatThere",
                  [](CutOffVisit& visit) {
                    visit.enter();
                    visit.sitDown();
                    visit.loseAnswersAtTheDoor();
                    // The door is already silent, so he hangs on the way to 1001 when the second
                    // link to the same room arrives.
                    visit.followFriendTo("1001");
                    visit.enter();
                  }),
    backToHisSeat("aLinkIntoTheRoomToWhichHeFollowsAFriendFromItsSmallWindow",
                  [](CutOffVisit& visit) {
                    visit.sitInSmallWindow();
                    visit.loseAnswersAtTheDoor();
                    visit.followFriendTo("1001");
                    visit.enter();
                  }),
    {.name = "theWayIntoARoomForTwo",
     .room = RoomForTwo.data(),
     .before =
         [](CutOffVisit& visit) {
           // The answers are gone before his first entry, so there is no earlier seat or page to
           // fall back on, and the room has to ask again by itself.
           visit.loseAnswersAtTheDoor();
           visit.enter(RoomForTwo, Value::map({{LedToOwnHut, 1}}));
         },
     .shown = Spinner,
     .during = [](CutOffVisit& visit) { visit.getAnswersAtTheDoor(); },
     .expected = "620/1314"},
};

class AfterABreak : public testing::TestWithParam<BrokenLine> {};

TEST_P(AfterABreak, showsWhatHolds) {
  const BrokenLine& line = GetParam();
  CutOffVisit visit(line.room);
  // Looks for a part of the painted text, so a text in the table must not occur elsewhere in the
  // painting at the wrong time.
  const auto shows = [&visit](std::string_view what) { return visit.phone.painting().find(what) != std::string::npos; };
  line.before(visit);
  visit.phone.advance(1);
  EXPECT_TRUE(shows(line.shown));
  line.during(visit);
  visit.phone.advance(1);
  visit.findLine();
  // Both checks are needed: the new text could be painted while the old one still stands beside
  // it.
  EXPECT_FALSE(shows(line.shown));
  EXPECT_TRUE(shows(line.expected));
}

// The prefix is left empty, so a test is called AfterABreak.showsWhatHolds/aQueueThatHeHasLeft,
// for instance.
INSTANTIATE_TEST_SUITE_P(, AfterABreak, testing::ValuesIn(BrokenLines),
                         [](const auto& test) { return std::string(test.param.name); });

// ---- Half a line

TEST(HalfALine, waitsInItsRoom) {
  constexpr std::string_view Words = "我觉得这首歌";
  // Long enough for the page to give up and close, which the loop insists on. The sockets are
  // reachable again afterwards, so the next visit can connect.
  const auto rideThroughTunnel = [](CutOffVisit& visit) {
    visit.loseLine();
    visit.phone.advance(60);
    visit.phone.sockets.reachable = true;
  };
  const struct {
    std::string_view name, room;
    void (*leave)(CutOffVisit& visit);
    std::string_view next;
    bool isThere;
  } cases[] = {
      {"a long tunnel", "1001", rideThroughTunnel, "1001", true},
      {"a long tunnel in a room for two", RoomForTwo, rideThroughTunnel, RoomForTwo, true},
      {"the small window", "1001", [](CutOffVisit& visit) { visit.phone.back(), visit.minimise(); }, "1001", true},
      {"another user of the phone", "1001",
       [](CutOffVisit& visit) {
         visit.phone.back();
         visit.minimise();
         visit.phone.advance(1);
         // The user changes only after the page has gone into the small window, so the words were
         // left by the first one and must not appear for the second.
         visit.phone.host.user.id = "10002";
       },
       "1001", false},
      {"another room", "1001", [](CutOffVisit& visit) { visit.phone.back(), visit.minimise(); }, "1002", false},
      {"he leaves it", "1001",
       [](CutOffVisit& visit) {
         visit.phone.back();  // ends the writing
         visit.phone.advance(1);
         // The second step back asks whether he wants to leave, and the tap confirms it. Leaving
         // for good drops the words, unlike the small window.
         visit.phone.back();
         visit.phone.advance(1);
         visit.phone.tap("确定");
       },
       "1001", false},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    CutOffVisit visit(each.room);
    visit.enter();
    visit.write();
    visit.phone.type(Words);
    visit.phone.advance(1);
    // Without this, the cases that expect no words would also pass if the typing had failed.
    ASSERT_TRUE(visit.phone.shows(Words));
    each.leave(visit);
    visit.phone.advance(3);
    // The next visit has to be a new page. On one that was still open, the words would prove
    // nothing about what is kept.
    ASSERT_TRUE(visit.phone.host.navigator.pages().empty());
    visit.enter(each.next);
    visit.write();
    EXPECT_EQ(visit.phone.shows(Words), each.isThere);
  }
}

}  // namespace
}  // namespace kx::room
