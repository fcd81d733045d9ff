#include <gmock/gmock.h>

#include "app/openings.h"
#include "desktop/offerFloatingRoom.h"
#include "local_service/attach.h"
#include "local_service/core/wayTo.h"
#include "local_service/games/blind_date/blindDate.h"
#include "local_service/room/Room.h"
#include "local_service/room/loveHut.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostGiftPanel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"
#include "platform/views/HostEditText.h"
#include "platform/views/TextTarget.h"

namespace kx {
namespace {

constexpr const char *Here = "1018", *Elsewhere = "1001", *OnSeat = "您正在麦上，是否跳转前往？",
                     *InHut = "确定退出zire吗?";

// Somebody in a room whom something leads into another one.
struct Guest {
  Guest() {
    addAllPages(phone);
    offerFloatingRoom(phone.openEmpty());
    phone.host.wolf.mediaBusy = [this](bool) { return isCalling; };
  }
  ~Guest() { EXPECT_THAT(phone.errors, testing::IsEmpty()); }

  void enter(const char* id) {
    Record params = Value::map({{"roomid", id}});
    if (room(id).isHut()) params.set("entry", "loveSmallRoom").set("parentRoomId", room(id).info()["parent"]);
    phone.open("KXWolfMain.vela", params);
    phone.advance(3);
  }
  void sit(const char* id) {
    enter(id);
    ASSERT_TRUE(room(id).sit(self(), *room(id).game->freeSeat(1)));
    phone.advance(1);
  }
  void moveIn() {
    const Value me = Value::map({{"kanuid", self()}, {"uid", Value(self()).whole(1)}, {"name", "我"}, {"sex", "F"}});
    service::love_hut::moveIn(room("1013"), me, room("1012").find("3"));
    enter("1013");
  }
  void minimise() {
    phone.host.events.post("NTF_KX_ROOM_REMOVE_PAGE", eventMessage(Value::map({{"event_type", 1}})));
    phone.advance(1);
    ASSERT_TRUE(phone.host.wolf.hasFloat());
  }
  void tap(std::string_view text, double seconds = 3) {
    phone.tap(text);
    phone.advance(seconds);
  }

  service::Room& room(std::string_view id) const { return *service->room(id); }
  const std::string& self() const { return phone.host.user.id; }
  // Where the service and the phone have him: more than one name, or none, is a fault.
  std::string whereabouts() const {
    std::string found;
    for (const char* id : {Here, "1012", "1013", "1034", Elsewhere}) {
      if (room(id).find(self())) found += id;
    }
    return phone.sockets.open() == 1 ? found : found + " with " + std::to_string(phone.sockets.open()) + " sockets";
  }

  bool isCalling = false;
  TestHost phone;
  const std::shared_ptr<service::GameService> service = service::serve(phone);
};

// ---- Each way out of each place

struct Way {
  const char* name;
  void (*take)(Guest& guest, const std::string& from);
};
constexpr Way ways[] = {
    {"a banner",
     [](Guest& guest, const std::string& from) {
       guest.service->push(from, Value::map({{"eventid", 514},
                                             {"type", 1},
                                             {"gotoUrl", service::wayTo(Elsewhere)},
                                             {"texts", parseJson(R"([{"text": "那边有热闹"}])")}}));
       for (int second = 0; second < 30 && !guest.phone.shows("那边有热闹"); ++second) guest.phone.advance(1);
       guest.tap("那边有热闹");
     }},
    {"a link",
     [](Guest& guest, const std::string&) {
       guest.phone.host.navigator.open(service::wayTo(Elsewhere));
       guest.phone.advance(3);
     }},
    {"a room in the hall above",
     [](Guest& guest, const std::string&) {
       guest.phone.open("DavoRureHall.vela");
       guest.phone.advance(3);
       if (guest.phone.shows("寻人广播")) guest.phone.back();  // what the hall has to say first
       guest.phone.advance(1);
       guest.tap("星夜闲聊");
     }},
    {"a number in the search above",
     [](Guest& guest, const std::string&) {
       guest.phone.open("DavoRureHall.vela", Value::map({{"entry", "search_page"}}));
       guest.phone.advance(1);
       guest.phone.type(Elsewhere);
       guest.tap("搜索");
     }},
    {"a friend on a page above",
     [](Guest& guest, const std::string&) {
       guest.phone.open("DavoRureHall.vela");
       guest.phone.advance(3);
       guest.phone.host.events.post("close_wolfgame_room",
                                    eventMessage(Value::map({{"roomId", ""}, {"msg", service::wayTo(Elsewhere)}})));
       guest.phone.advance(3);
     }},
};

struct Place {
  const char *name, *from;
  void (*begin)(Guest& guest);
  const char *question, *yes;
  bool isInWindow = false;

  bool has(const Way& way) const { return !isInWindow || way.name != std::string_view("a banner"); }
};
constexpr Place places[] = {
    {"looks on", Here, [](Guest& guest) { guest.enter(Here); }, nullptr, nullptr},
    {"sits", Here, [](Guest& guest) { guest.sit(Here); }, OnSeat, "前往"},
    {"looks into a hut", "1013", [](Guest& guest) { guest.enter("1013"); }, nullptr, nullptr},
    {"lives in a hut", "1013", [](Guest& guest) { guest.moveIn(); }, InHut, "确定"},
    {"looks on in the small window", Here, [](Guest& guest) { guest.enter(Here), guest.minimise(); }, nullptr, nullptr,
     true},
    {"sits in the small window", Here, [](Guest& guest) { guest.sit(Here), guest.minimise(); }, OnSeat, "前往", true},
};

TEST(RoomDoor, asksWhoWouldLoseSomething) {
  for (const Place& place : places) {
    for (const Way& way : ways) {
      if (!place.has(way)) continue;
      SCOPED_TRACE(std::string(place.name) + ": " + way.name);
      Guest guest;
      place.begin(guest);
      ASSERT_EQ(guest.whereabouts(), place.from);
      way.take(guest, place.from);
      if (place.question) {
        EXPECT_EQ(guest.whereabouts(), place.from);
        EXPECT_TRUE(guest.phone.shows(place.question));
        if (!guest.phone.shows(place.question)) continue;
        guest.tap("取消");
        EXPECT_EQ(guest.whereabouts(), place.from);
        EXPECT_TRUE(guest.room(place.from).seats().find(guest.self()));
        way.take(guest, place.from);
        guest.tap(place.yes);
      }
      EXPECT_EQ(guest.whereabouts(), Elsewhere);
      EXPECT_FALSE(guest.phone.shows(OnSeat) || guest.phone.shows(InHut)) << "once is enough";
    }
  }
}

TEST(RoomDoor, asksNobodyTwice) {
  Guest guest;
  guest.phone.open("KXWolfMain.vela", Value::map({{"roomid", Here}, {"back_gotoUrl", service::wayTo(Elsewhere)}}));
  guest.phone.advance(3);
  ASSERT_TRUE(guest.room(Here).sit(guest.self(), *guest.room(Here).game->freeSeat(1)));
  guest.phone.advance(1);
  guest.phone.back();
  guest.phone.advance(1);
  guest.tap("确定");
  EXPECT_EQ(guest.whereabouts(), Elsewhere);
}

// A page above the room may take a second tap before it closes.
TEST(RoomDoor, leadsAnImpatientFingerOnce) {
  const std::string hut = service::wayTo("1013", Value::map({{"entry", "loveSmallRoom"}, {"parentRoomId", "1012"}}));
  for (const auto& [from, way] : {std::pair{Here, hut}, {"1013", service::wayTo(Elsewhere)}}) {
    Guest guest;
    guest.enter(from);
    guest.phone.openEmpty();
    for (int tap = 0; tap < 2; ++tap) {
      guest.phone.host.events.post("close_wolfgame_room", eventMessage(Value::map({{"roomId", ""}, {"msg", way}})));
      guest.phone.advance(0.5);
    }
    guest.phone.advance(3);
    EXPECT_THAT(guest.phone.opened, testing::ElementsAre(way));
  }
}

// The list of huts leads out of the show, too, for whoever only wants to look.
TEST(RoomDoor, asksWhoGoesToSeeACouple) {
  for (const bool hosts : {false, true}) {
    SCOPED_TRACE(hosts ? "the host" : "a guest");
    Guest guest;
    guest.enter("1012");
    service::Room& show = guest.room("1012");
    if (hosts) {
      show.stand(show.host());
      ASSERT_TRUE(show.sit(guest.self(), {service::SeatPlace::Host, 0}));
    } else {
      show.stand("4");
      ASSERT_TRUE(show.sit(guest.self(), *show.game->freeSeat(1)));
    }
    guest.phone.advance(1);
    guest.tap("zire", 1);
    guest.tap("麦冬");
    ASSERT_TRUE(guest.phone.shows(OnSeat));
    guest.tap("取消");
    EXPECT_EQ(guest.whereabouts(), "1012");
    EXPECT_TRUE(show.seats().find(guest.self()));
    guest.tap("麦冬");
    guest.tap("前往");
    EXPECT_EQ(guest.whereabouts(), "1013");
  }
}

// The hall's list may be older than the way that his friend has taken.
TEST(RoomDoor, letsNobodyGoWhoseFriendIsHereOrGone) {
  for (const Place& place : places) {
    for (const std::string_view there : {std::string_view(place.from), std::string_view(Elsewhere), {}}) {
      for (const bool leavesFirst : {false, true}) {  // as pages do that know of the room below them
        for (const double delay : {0, 2}) {
          SCOPED_TRACE(testing::Message() << place.name << ", the friend in " << there << " after " << delay
                                          << (leavesFirst ? ", from the room" : ""));
          Guest guest;
          place.begin(guest);
          guest.phone.openEmpty();
          guest.phone.http.on("v2/wolf/room/currentInfo", [there](const SimulatedHttp::Request&) {
            return Value::map({{"ec", 0}, {"data", Value::map({{"roomid", there}})}});
          });
          guest.phone.http.delay = delay;
          const std::string way = service::wayAfter("5", "1022");
          for (int tap = 0; tap < 2; ++tap) {
            if (leavesFirst) {
              guest.phone.host.events.post("close_wolfgame_room",
                                           eventMessage(Value::map({{"roomId", ""}, {"msg", way}})));
            } else {
              guest.phone.host.navigator.open(way);
            }
            guest.phone.advance(0.5);
          }
          guest.phone.advance(4);
          const bool isAsked = place.question && (there == Elsewhere || place.isInWindow);
          EXPECT_EQ(place.question && guest.phone.shows(place.question), isAsked);
          if (isAsked) guest.tap(place.yes, 9);
          guest.phone.advance(9);
          EXPECT_EQ(guest.whereabouts(), there == Elsewhere ? Elsewhere : place.from);
          EXPECT_EQ(guest.room(place.from).seats().find(guest.self()).isNone(), !place.question || there == Elsewhere);
          const bool seesRoom = guest.phone.window().scriptUrl().find("KXWolfMain") != std::string::npos;
          EXPECT_EQ(seesRoom, !there.empty() || (leavesFirst && !place.isInWindow));
          const bool staysHere = there == place.from && place.question && !place.isInWindow;
          if (there.empty() || staysHere) {
            EXPECT_THAT(guest.phone.toasts, testing::Contains(staysHere ? "您已在当前房间" : "对方已离开房间"));
          }
        }
      }
    }
  }
}

TEST(RoomDoor, leadsNobodyAwayWhoHasGoneBackMeanwhile) {
  for (const Place& place : places) {
    if (place.isInWindow) continue;
    for (const bool isCard : {false, true}) {
      SCOPED_TRACE(std::string(place.name) + (isCard ? ", a card" : ", a page"));
      Guest guest;
      place.begin(guest);
      PageHost& above = guest.phone.openEmpty();
      if (isCard) above.window().leavesOthersInSight();
      guest.phone.http.on("v2/wolf/room/currentInfo", parseJson(R"({"ec": 0, "data": {"roomid": "1001"}})"));
      guest.phone.http.delay = 4;
      guest.phone.host.navigator.open(service::wayAfter("5", "1022"));
      guest.phone.advance(1);
      above.close();
      guest.phone.advance(9);
      const bool isAsked = place.question && guest.phone.shows(place.question);
      EXPECT_EQ(isAsked || guest.whereabouts() != place.from, isCard) << "which goes when it has led him on";
    }
  }
}

TEST(RoomDoor, saysThatItCouldNotAskWhereAFriendIs) {
  Guest guest;
  guest.enter(Here);
  guest.phone.http.fail("v2/wolf/room/currentInfo");
  guest.phone.host.navigator.open(service::wayAfter("5", "1022"));
  guest.phone.advance(6);
  EXPECT_THAT(guest.phone.toasts, testing::ElementsAre("网络请求失败，请稍后重试"));
  EXPECT_EQ(guest.whereabouts(), Here);
}

// Whoever comes back finds the line that he had begun, by whichever way he has gone.
TEST(RoomDoor, keepsWhatHeHasBegunToWrite) {
  const struct {
    const char *name, *from;
    void (*begin)(Guest& guest);
    const char *field, *yes;
  } places[] = {
      {"looks on", Here, [](Guest& guest) { guest.enter(Here); }, "说点什么", nullptr},
      {"sits", Here, [](Guest& guest) { guest.sit(Here); }, "说点什么", "前往"},
      {"looks into a hut", "1013", [](Guest& guest) { guest.enter("1013"); }, "发个弹幕", nullptr},
  };
  for (const auto& place : places) {
    for (const Way& way : ways) {
      SCOPED_TRACE(std::string(place.name) + ": " + way.name);
      Guest guest;
      place.begin(guest);
      guest.tap(place.field, 0.5);
      guest.phone.type("等等我");
      way.take(guest, place.from);
      if (place.yes) guest.tap(place.yes);
      EXPECT_EQ(guest.whereabouts(), Elsewhere);
      guest.enter(place.from);
      guest.tap(place.field, 0.5);
      EXPECT_TRUE(guest.phone.shows("等等我"));
    }
  }
}

// No room begins during a call, so whoever left his own would be in none.
TEST(RoomDoor, looksOnceMoreAfterTheAnswer) {
  for (const Place& place : {places[1], places[5]}) {
    for (const Way& way : ways) {
      if (!place.has(way)) continue;
      SCOPED_TRACE(std::string(place.name) + ": " + way.name);
      Guest guest;
      place.begin(guest);
      way.take(guest, Here);
      guest.isCalling = true;
      guest.tap("前往");
      EXPECT_EQ(guest.whereabouts(), Here);
      EXPECT_TRUE(guest.room(Here).seats().find(guest.self()));
    }
  }
}

TEST(RoomDoor, asksAtTheSmallWindowOnceAndOnlyOnTheWayOut) {
  const std::string hut = service::wayTo("1013", Value::map({{"entry", "loveSmallRoom"}, {"parentRoomId", "1012"}}));
  for (const bool sits : {false, true}) {
    Guest guest;
    sits ? guest.sit(Here) : guest.enter(Here);
    guest.minimise();
    for (int link = 0; link < 2; ++link) {
      guest.phone.host.navigator.open(hut);
      if (sits) guest.phone.advance(1);
    }
    guest.phone.advance(3);
    EXPECT_EQ(guest.phone.window().above(PageWindow::Above::Dialog).children().size(), sits ? 1u : 0u);
    if (sits) guest.tap("前往");
    EXPECT_EQ(guest.whereabouts(), "1013");
  }
  Guest guest;
  guest.sit(Here);
  guest.minimise();
  guest.phone.host.navigator.open(service::wayTo(Here));
  guest.phone.advance(3);
  EXPECT_FALSE(guest.phone.shows(OnSeat));
  EXPECT_EQ(guest.whereabouts(), Here);
  EXPECT_TRUE(guest.room(Here).seats().find(guest.self()));
}

TEST(RoomDoor, forgetsItsQuestionWithWhatItWasAbout) {
  const struct {
    const char* name;
    void (*end)(Guest& guest);
  } ends[] = {
      {"another game", [](Guest& guest) { guest.room(Here).info().set("model_type", 17); }},
      {"the room has closed",
       [](Guest& guest) {
         guest.service->push(Here, Value::map({{"eventid", 504}, {"text", "再见"}}));
       }},
  };
  for (const auto& end : ends) {
    for (const Way& way : {ways[1], ways[2]}) {
      SCOPED_TRACE(std::string(end.name) + ": " + way.name);
      Guest guest;
      guest.sit(Here);
      way.take(guest, Here);
      ASSERT_TRUE(guest.phone.shows(OnSeat));
      end.end(guest);
      guest.phone.advance(8);
      EXPECT_TRUE(guest.phone.host.navigator.pages().empty() || !guest.phone.shows(OnSeat));
    }
  }
}

// ---- Two who have found each other go without a question, but nobody is torn from what he does

TEST(RoomDoor, waitsForWhoeverIsPaired) {
  const struct {
    const char* name;
    void (*begin)(Guest& guest);
    void (*end)(Guest& guest);
  } deeds[] = {
      {"nothing", nullptr, nullptr},
      {"is on the phone", [](Guest& guest) { guest.isCalling = true; }, [](Guest& guest) { guest.isCalling = false; }},
      {"writes",
       [](Guest& guest) {
         guest.tap("说点什么", 0.5);
         guest.phone.type("等等我");
       },
       [](Guest& guest) { guest.phone.window().typing()->press(EditKey::Return); }},
      {"has an empty keyboard", [](Guest& guest) { guest.tap("说点什么", 0.5); }, nullptr},
      {"looks at another page", [](Guest& guest) { guest.phone.openEmpty(); },
       [](Guest& guest) { guest.phone.page().close(); }},
  };
  for (const auto& deed : deeds) {
    SCOPED_TRACE(deed.name);
    Guest guest;
    guest.enter("1012");
    service::Room& show = guest.room("1012");
    show.stand("4");
    ASSERT_TRUE(show.sit(guest.self(), *show.game->freeSeat(1)));
    guest.phone.advance(0.5);
    if (deed.begin) deed.begin(guest);
    service::blind_date::match(show, "3");
    guest.phone.advance(10);
    if (deed.end) {
      EXPECT_EQ(guest.whereabouts(), "1012");
      if (guest.whereabouts() != "1012") continue;
      deed.end(guest);
      guest.phone.advance(4);
    }
    EXPECT_EQ(guest.whereabouts(), "1034");
  }
}

TEST(RoomDoor, isLeftAloneByANumberThatIsCorrected) {
  Guest guest;
  guest.enter("1001");
  guest.phone.open("DavoRureHall.vela", Value::map({{"entry", "search_page"}}));
  guest.phone.advance(1);
  guest.phone.type("1018");
  guest.phone.http.delay = 2;
  guest.tap("搜索", 0.5);
  guest.phone.tap(*guest.phone.find<HostEditText>());
  guest.phone.type("9");
  guest.phone.advance(5);
  EXPECT_EQ(guest.whereabouts(), "1001");
  EXPECT_TRUE(guest.phone.shows("10189"));
}

// Each time the hut stays open for half a minute.
TEST(RoomDoor, staysOpenForWhoeverComesBackToTheHut) {
  Guest guest;
  guest.moveIn();
  const Value other = guest.room("1012").find("3");
  guest.room("1013").enter(other);
  for (const double away : {20., 20., 26., 27., 28.}) {  // the phone asks how the hut is only every few seconds
    guest.room("1013").leave("3");
    guest.phone.advance(away);
    guest.room("1013").enter(other);
    guest.phone.advance(away > 20 ? 40 : 5);
    EXPECT_EQ(guest.whereabouts(), "1013") << away;
  }
  EXPECT_THAT(guest.phone.toasts, testing::Not(testing::Contains("当前zire已被解散")));
}

TEST(RoomDoor, givesThePageThatStaysWhatALinkBrings) {
  const Value invitation = Value::map({{"time", 4e9}, {"kanuid", 5}, {"id", 1}, {"name", "Ada"}, {"activity_id", 3}});
  const struct {
    const char* name;
    Value params;
    const char* shows;
  } links[] = {
      {"an invitation", Value::map({{"m_ext", invitation}}), "Ada 向你发出牵手邀请"},
      {"the panel of more", Value::map({{"autoOpenPage", 3}}), "小窗"},
      {"another page", Value::map({{"goto", service::wayToPage("search_page")}}), "请输入房间号"},
      {"gifts", Value::map({{"autoOpenPage", 2}}), nullptr},
      {"gifts for the host", Value::map({{"open_gift_panel", 1}}), nullptr},
  };
  for (const auto& link : links) {
    SCOPED_TRACE(link.name);
    Guest guest;
    guest.sit("1001");
    const int panels = guest.phone.count("gifts.show");
    guest.phone.openEmpty();
    guest.phone.host.navigator.open(service::wayTo("1001", link.params));
    guest.phone.advance(3);
    EXPECT_EQ(guest.whereabouts(), "1001");
    if (link.shows) {
      EXPECT_TRUE(guest.phone.shows(link.shows));
    } else {
      EXPECT_EQ(guest.phone.count("gifts.show"), panels + 1);
    }
  }
}

}  // namespace
}  // namespace kx
