/*
 * Leads one simulated person from room to room by many ways and checks where he ends up, whether
 * he is asked first, and what he keeps: his seat, his round, his begun line. A Guest joins a phone
 * to a local service, and whereabouts() compares what the two say of him. The cases run in the
 * same order: something brings him into a room, something leads him on, simulated time passes, and
 * then both sides are read. Time moves through advance(), so each helper ends with the seconds its
 * step needs. Each case has a Guest of its own, so that no seat, toast or request count is carried
 * over.
 */
#include <gmock/gmock.h>

#include "app/openings.h"
#include "desktop/offerFloatingRoom.h"
#include "local_service/attach.h"
#include "local_service/core/wayTo.h"
#include "local_service/games/blind_date/blindDate.h"
#include "local_service/games/hosted/HostedGame.h"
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

namespace kx {
namespace {

// OnSeat is the question before he gives up a seat. InHut is looked for just to show that none of
// the ways in the table ends with it.
constexpr const char *Here = "1018", *Elsewhere = "1001", *OnSeat = "您正在麦上，是否跳转前往？",
                     *InHut = "确定退出zire吗?";

// Somebody in a room whom something leads into another one.
struct Guest {
  // The small window needs a page to be offered on, so an empty one lies below all others. The
  // lambda keeps `this`: a Guest must stay where it was built.
  Guest() {
    addAllPages(phone);
    offerFloatingRoom(phone.openEmpty());
    phone.host.wolf.mediaBusy = [this](bool) { return isCalling; };
  }
  // In the loops a Guest is declared after SCOPED_TRACE and so goes before it does. An error found
  // here still carries the name of its case.
  ~Guest() { EXPECT_THAT(phone.errors, testing::IsEmpty()); }

  void enter(const char* id) {
    Record params = Value::map({{"roomid", id}});
    // A hut is opened with its kind and the room it belongs to, which the service's own record of
    // the hut tells.
    if (room(id).isHut()) params.set("entry", "loveSmallRoom").set("parentRoomId", room(id).info()["parent"]);
    phone.open("KXWolfMain.vela", params);
    phone.advance(3);
  }
  // The seat is given to him by the service, not by a tap, and the second afterwards lets the
  // phone hear of it. Some seat must be free, as the result is dereferenced. A failed ASSERT ends
  // this function but not the test that called it.
  void sit(const char* id) {
    enter(id);
    ASSERT_TRUE(room(id).sit(self(), *room(id).game->freeSeat(1)));
    phone.advance(1);
  }
  // The service makes him and person 3, who is found in 1012, the couple of hut 1013 before the
  // page opens, so he enters as one who lives there.
  void moveIn() {
    const Value me = Value::map({{"kanuid", self()}, {"uid", Value(self()).whole(1)}, {"name", "我"}, {"sex", "F"}});
    service::love_hut::moveIn(room("1013"), me, room("1012").find("3"));
    enter("1013");
  }
  // The room has to be the page on top, with its buttons in sight.
  void minimise() {
    phone.tapPicture("set");
    phone.advance(1);
    tap("小窗", 1);
    ASSERT_TRUE(phone.host.wolf.hasFloat());
  }
  // The three seconds are enough for a way into another room. Tests pass fewer where the next step
  // has to come sooner, and more where something late is awaited.
  void tap(std::string_view text, double seconds = 3) {
    phone.tap(text);
    phone.advance(seconds);
  }

  // The id must be one that the service has a room for.
  service::Room& room(std::string_view id) const { return *service->room(id); }
  const std::string& self() const { return phone.host.user.id; }
  // Where the service and the phone have him: more than one name, or none, is a fault.
  std::string whereabouts() const {
    std::string found;
    // The names are strung together in this order: somebody in both 1018 and 1001 would give
    // "10181001", which equals no expected place.
    for (const char* id : {Here, "1012", "1013", "1034", Elsewhere}) {
      if (room(id).find(self())) found += id;
    }
    // One socket belongs to being in a room, and none to being nowhere. So the comparison is with
    // 1 or 0: a socket left open after he has gone gives " with 1 sockets".
    return phone.sockets.open() == !found.empty()
               ? found
               : found + " with " + std::to_string(phone.sockets.open()) + " sockets";
  }

  // Read anew whenever the phone asks whether media are busy, so a test can begin or end a call at
  // any step.
  bool isCalling = false;
  TestHost phone;
  // Built from the phone, so it has to be declared after it.
  const std::shared_ptr<service::GameService> service = service::serve(phone);
};

// ---- Each way from room to room

void open(Guest& guest, const std::string& way) {
  // Goes straight to the navigator, and the room below gets no event about it. Where leaveFor()
  // leads to a question, this way leads to none.
  guest.phone.host.navigator.open(way);
  guest.phone.advance(3);
}
// As pages do that know of the room below them.
void leaveFor(Guest& guest, const std::string& way, int closeType = 0) {
  guest.phone.openEmpty();
  // The room is named by an empty id, and the way travels in the message. With closeType 1 the
  // table expects him to leave even a seat unasked.
  guest.phone.host.events.post("close_wolfgame_room",
                               eventMessage(Value::map({{"roomId", ""}, {"msg", way}, {"closeType", closeType}})));
  guest.phone.advance(3);
}
// The news comes through the room `from`, so he must be in that one to see the banner.
void tapBanner(Guest& guest, const std::string& from) {
  guest.service->push(from, Value::map({{"eventid", 514},
                                        {"type", 1},
                                        {"gotoUrl", service::wayTo(Elsewhere)},
                                        {"texts", parseJson(R"([{"text": "那边有热闹"}])")}}));
  // The banner may take a while to appear. Looking once a second catches it while it is there to
  // be tapped.
  for (int second = 0; second < 30 && !guest.phone.shows("那边有热闹"); ++second) guest.phone.advance(1);
  guest.tap("那边有热闹");
}
void tapInHall(Guest& guest) {
  guest.phone.open("DavoRureHall.vela");
  guest.phone.advance(3);
  if (guest.phone.shows("寻人广播")) guest.phone.back();  // what the hall has to say first
  guest.phone.advance(1);
  guest.tap("星夜闲聊");
}
void search(Guest& guest) {
  // This entry leads to the search at once. Nothing is tapped before typing, so the field must
  // have the focus after the first second.
  guest.phone.open("DavoRureHall.vela", Value::map({{"entry", "search_page"}}));
  guest.phone.advance(1);
  guest.phone.type(Elsewhere);
  guest.tap("搜索");
}
// Starts in the show 1012: the first tap brings up the huts, the second picks the couple of 1013.
void visitCouple(Guest& guest) {
  guest.tap("zire", 1);
  guest.tap("麦冬");
}

void sitInShow(Guest& guest) {
  guest.enter("1012");
  // Person 4 stands up before a free seat is looked for.
  guest.room("1012").stand("4");
  ASSERT_TRUE(guest.room("1012").sit(guest.self(), *guest.room("1012").game->freeSeat(1)));
  guest.phone.advance(1);
}

const std::string TheHall = service::wayToPage("search_page");

// One way with what is expected of it. `from` is where he must be after begin(), `to` where he
// must be after take(), and empty means in no room. Both steps are plain function pointers, so
// their lambdas can't capture and are handed the guest.
struct Way {
  const char *name, *from;
  void (*begin)(Guest& guest);
  void (*take)(Guest& guest);
  const char* to;
  bool isAsked = false;
  int farewells = 0;  // the server hears that he leaves
};
// The question is expected in two rows: by a banner or by a row of a page above, from a seat in a
// large room. These ways send no farewell from there, while a link, the hall and the search do. A
// hut is left with a farewell and no question. From the small window there is neither.
const Way ways[] = {
    {"a banner", Here, [](Guest& guest) { guest.enter(Here); }, [](Guest& guest) { tapBanner(guest, Here); },
     Elsewhere},
    {"a banner, from a seat", Here, [](Guest& guest) { guest.sit(Here); }, [](Guest& guest) { tapBanner(guest, Here); },
     Elsewhere, true},
    {"a row of a page above", Here, [](Guest& guest) { guest.enter(Here); },
     [](Guest& guest) { leaveFor(guest, service::wayTo(Elsewhere)); }, Elsewhere},
    {"a row of a page above, from a seat", Here, [](Guest& guest) { guest.sit(Here); },
     [](Guest& guest) { leaveFor(guest, service::wayTo(Elsewhere)); }, Elsewhere, true},
    {"a couple in the list of huts", "1012", sitInShow, visitCouple, "1013", false, 1},
    {"a page that takes the room's place", Here, [](Guest& guest) { guest.sit(Here); },
     [](Guest& guest) { leaveFor(guest, TheHall, 1); }, "", false, 1},
    {"a banner in his hut", "1013", [](Guest& guest) { guest.moveIn(); },
     [](Guest& guest) { tapBanner(guest, "1013"); }, Elsewhere, false, 1},
    {"a row of a page above his hut", "1013", [](Guest& guest) { guest.moveIn(); },
     [](Guest& guest) { leaveFor(guest, service::wayTo(Elsewhere)); }, Elsewhere, false, 1},
    {"a link", Here, [](Guest& guest) { guest.sit(Here); },
     [](Guest& guest) { open(guest, service::wayTo(Elsewhere)); }, Elsewhere, false, 1},
    {"a link in his hut", "1013", [](Guest& guest) { guest.moveIn(); },
     [](Guest& guest) { open(guest, service::wayTo(Elsewhere)); }, Elsewhere, false, 1},
    {"a room in the hall above", Here, [](Guest& guest) { guest.sit(Here); }, tapInHall, Elsewhere, false, 1},
    {"a number in the search above", Here, [](Guest& guest) { guest.sit(Here); }, search, Elsewhere, false, 1},
    {"a link beside the small window", Here, [](Guest& guest) { guest.sit(Here), guest.minimise(); },
     [](Guest& guest) { open(guest, service::wayTo(Elsewhere)); }, Elsewhere},
    {"a room in the hall beside the small window", Here, [](Guest& guest) { guest.sit(Here), guest.minimise(); },
     tapInHall, Elsewhere},
};

TEST(FromRoomToRoom, asksOnlyOnTheWayFromASeatIntoAnotherLargeRoom) {
  for (const Way& way : ways) {
    SCOPED_TRACE(way.name);
    Guest guest;
    way.begin(guest);
    ASSERT_EQ(guest.whereabouts(), way.from);
    way.take(guest);
    EXPECT_EQ(guest.phone.shows(OnSeat), way.isAsked);
    // He refuses first and must still have his seat, then takes the same way again and agrees. So
    // take() has to work twice in one visit.
    if (way.isAsked && guest.phone.shows(OnSeat)) {
      guest.tap("取消");
      EXPECT_EQ(guest.whereabouts(), way.from);
      EXPECT_TRUE(guest.room(way.from).seats().find(guest.self()));
      way.take(guest);
      guest.tap("前往");
    }
    EXPECT_EQ(guest.whereabouts(), way.to);
    EXPECT_FALSE(guest.phone.shows(OnSeat) || guest.phone.shows(InHut));
    // Large rooms and huts have a request each for leaving, so both are added up. Where he was
    // asked, the sum covers both attempts, and 0 shows that the refused one sent nothing either.
    EXPECT_EQ(guest.phone.http.count("v2/wolf/room/quit") + guest.phone.http.count("v2/wolf/cabin/quit"),
              way.farewells);
  }
}

// Its row says so, and a link opens the room anew, also twice on a slow line: his seat waits for him there.
TEST(FromRoomToRoom, keepsTheSeatOfWhoeverIsThereAlready) {
  for (const char* id : {Here, "1013"}) {
    for (const bool isLink : {false, true}) {
      SCOPED_TRACE(std::string(id) + (isLink ? ", a link" : ", a row above"));
      Guest guest;
      const bool isHut = guest.room(id).isHut();
      isHut ? guest.moveIn() : guest.sit(id);
      const std::string way =
          service::wayTo(id, isHut ? Value::map({{"entry", "loveSmallRoom"}, {"parentRoomId", "1012"}}) : Value::map());
      if (isLink) {
        // Answers now take a second, so in the hut the second link, half a second later, comes
        // before the first answer can.
        guest.phone.http.delay = 1;
        for (const double later : {isHut ? 0.5 : 1.5, 9.}) {  // the second comes while the first one joins
          guest.phone.host.navigator.open(way);
          guest.phone.advance(later);
        }
      } else {
        leaveFor(guest, way);
      }
      // A row above tells him once that he is there already. After a link the list must be empty.
      EXPECT_EQ(guest.phone.toasts, std::vector<std::string>(isLink ? 0 : 1, "您已在当前房间"));
      // A seat that is lost with some delay would be missed without this wait.
      guest.phone.advance(40);
      EXPECT_EQ(guest.whereabouts(), id);
      EXPECT_TRUE(guest.room(id).seats().find(guest.self()));
    }
  }
}

// He would be barred for a minute.
TEST(FromRoomToRoom, keepsTheRoundOfWhoeverIsThereAlready) {
  for (const char* id : {"1106", "1108", "1116"}) {
    // The second way goes after friend 5 and names another room, but the answer set below puts the
    // friend in this same one.
    for (const std::string& way : {service::wayTo(id), service::wayAfter("5", Elsewhere)}) {
      SCOPED_TRACE(std::string(id) + ' ' + way);
      Guest guest;
      guest.phone.http.on("v2/wolf/room/currentInfo", Value::map({{"ec", 0}, {"data", Value::map({{"roomid", id}})}}));
      guest.enter(id);
      // The cast to a reference throws if one of these rooms has no hosted game.
      auto& game = dynamic_cast<service::HostedGame&>(*guest.room(id).game);
      ASSERT_TRUE(game.join() && game.start());
      guest.phone.advance(1);
      open(guest, way);
      guest.phone.advance(15);
      EXPECT_TRUE(game.isPlaying());
      EXPECT_EQ(game.barredFor(), 0);
    }
  }
}

// The disc is still on the screen, and his seat waits. So whatever leads him nowhere ends nothing.
TEST(FromRoomToRoom, forgetsNoRoomInWhichHeStillIs) {
  // Hides the table of the same name above.
  constexpr struct {
    const char* name;
    void (*go)(Guest& guest);
  } ways[] = {
      {"a link there during a call",
       [](Guest& guest) {
         // The call lasts through the three seconds of open(), so the link is dealt with while
         // media are busy.
         guest.isCalling = true;
         open(guest, service::wayTo(Here));
         guest.isCalling = false;
       }},
      {"he gives up looking for a friend there",
       [](Guest& guest) {
         // The answer is held back, so he turns round while it is still unknown where the friend
         // is.
         guest.phone.http.hold("v2/wolf/room/currentInfo");
         open(guest, service::wayAfter("5", Here));
         guest.phone.back();
         guest.phone.advance(1);
         if (guest.phone.shows("确定")) guest.tap("确定");
       }},
  };
  for (const auto& way : ways) {
    for (const bool isInWindow : {true, false}) {
      SCOPED_TRACE(testing::Message() << way.name << (isInWindow ? ", from the small window" : ", from the room"));
      Guest guest;
      guest.sit(Here);
      if (isInWindow) guest.minimise();
      way.go(guest);
      EXPECT_EQ(guest.whereabouts(), Here);
      if (!isInWindow) {
        EXPECT_EQ(guest.phone.host.wolf.get("kxwolf_roomid"), Here) << "other pages ask for it";
        continue;
      }
      ASSERT_TRUE(guest.phone.host.wolf.hasFloat());
      guest.phone.http.fail("v2/wolf/room/hasPwd");
      // Counted just before the link, because the pages below depend on the way and on the window.
      const std::size_t pages = guest.phone.host.navigator.pages().size();
      // This is the address that the phone gave to the small window last, so it is opened as a tap
      // on the window would do.
      guest.phone.host.navigator.open(guest.phone.lastCall("wolf.showFloatV2")["gotoUrl"].text());
      guest.phone.advance(5);
      EXPECT_EQ(guest.phone.host.navigator.pages().size(), pages + 1) << "he waits at the door until his line is back";
    }
  }
}

// ---- After a friend

// The hall's list may be older than the way that his friend has taken. Nobody is in no room for a friend who has gone.
TEST(FromRoomToRoom, leavesForAFriendOnlyWhenHeIsFound) {
  constexpr struct {
    const char *name, *from;
    void (*begin)(Guest& guest);
    bool sits = true, isInWindow = false;
  } places[] = {
      {"looks on", Here, [](Guest& guest) { guest.enter(Here); }, false},
      {"sits", Here, [](Guest& guest) { guest.sit(Here); }},
      {"lives in a hut", "1013", [](Guest& guest) { guest.moveIn(); }},
      {"sits in the small window", Here, [](Guest& guest) { guest.sit(Here), guest.minimise(); }, true, true},
  };
  for (const auto& place : places) {
    // The friend is in the same room, in another one, in none, or the request fails. The last id
    // is no room: it marks the failure that replaces the answer below.
    for (const std::string_view there : {Here, Elsewhere, "", "nobody knows"}) {
      for (const bool isLink : {true, false}) {
        // For somebody in a hut, a friend in 1018 would be a real move, not a stay.
        if (place.from != std::string_view(Here) && there == Here) continue;
        SCOPED_TRACE(testing::Message() << place.name << ", the friend in " << there
                                        << (isLink ? "" : ", from the room"));
        Guest guest;
        place.begin(guest);
        guest.phone.http.on("v2/wolf/room/currentInfo",
                            Value::map({{"ec", 0}, {"data", Value::map({{"roomid", there}})}}));
        if (there == "nobody knows") guest.phone.http.fail("v2/wolf/room/currentInfo");
        // 1022 stands for the outdated place. No case expects him there.
        const std::string way = service::wayAfter("5", "1022");
        isLink ? open(guest, way) : leaveFor(guest, way);
        // Where the friend is plays no part here: the question comes before the answer is used. So
        // even for a friend who turns out to be gone he is asked, and keeps his seat after
        // agreeing.
        const bool isAsked = !isLink && place.from == std::string_view(Here) && place.sits && !place.isInWindow;
        EXPECT_EQ(guest.phone.shows(OnSeat), isAsked);
        if (isAsked) guest.tap("前往");
        guest.phone.advance(9);
        EXPECT_EQ(guest.whereabouts(), there == Elsewhere ? Elsewhere : place.from);
        EXPECT_EQ(bool(guest.room(place.from).seats().find(guest.self())), place.sits && there != Elsewhere);
        // He is told something just when the friend can't be found. In the other two cases he
        // stays or goes without a word.
        EXPECT_EQ(guest.phone.toasts.empty(), there == Here || there == Elsewhere);
      }
    }
  }
}

// ---- Whoever has said that he leaves

TEST(FromRoomToRoom, asksNobodyTwice) {
  Guest guest;
  // Opened by hand instead of through enter(), because the page has to know from the start where
  // its back key leads.
  guest.phone.open("KXWolfMain.vela", Value::map({{"roomid", Here}, {"back_gotoUrl", service::wayTo(Elsewhere)}}));
  guest.phone.advance(3);
  ASSERT_TRUE(guest.room(Here).sit(guest.self(), *guest.room(Here).game->freeSeat(1)));
  guest.phone.advance(1);
  guest.phone.back();
  guest.phone.advance(1);
  // One answer must be enough. Nothing taps the other question, so if it came he would still be in
  // 1018.
  guest.tap("确定");
  EXPECT_EQ(guest.whereabouts(), Elsewhere);
}

TEST(FromRoomToRoom, keepsNobodyWhoLeavesForAFriendWhoHasGone) {
  Guest guest;
  guest.phone.http.on("v2/wolf/room/currentInfo", parseJson(R"({"ec": 0, "data": {"roomid": ""}})"));
  guest.phone.open("KXWolfMain.vela", Value::map({{"roomid", Here}, {"back_gotoUrl", service::wayAfter("5", "1022")}}));
  guest.phone.advance(3);
  guest.phone.back();
  guest.phone.advance(1);
  guest.tap("确定", 60);  // no other room tells the service that he has left
  // Empty also means that his socket is closed.
  EXPECT_EQ(guest.whereabouts(), "");
}

// A page above the room may take a second tap before it closes.
TEST(FromRoomToRoom, leadsAnImpatientFingerOnce) {
  const std::string hut = service::wayTo("1013", Value::map({{"entry", "loveSmallRoom"}, {"parentRoomId", "1012"}}));
  // He has no seat in these cases, so no question stands between the two events. The pauses put
  // the second one both shortly after the first and more than a second later.
  for (const auto& [from, way, pause] : {std::tuple{Here, hut, 0.5},
                                         {Here, hut, 1.1},
                                         {"1013", service::wayTo(Elsewhere), 0.5},
                                         {"1013", service::wayTo(Elsewhere), 1.1}}) {
    Guest guest;
    guest.enter(from);
    guest.phone.openEmpty();
    for (int tap = 0; tap < 2; ++tap) {
      guest.phone.host.events.post("close_wolfgame_room", eventMessage(Value::map({{"roomId", ""}, {"msg", way}})));
      guest.phone.advance(pause);
    }
    guest.phone.advance(3);
    // The same way twice in this list would mean that the second event was followed as well.
    EXPECT_THAT(guest.phone.opened, testing::ElementsAre(way));
  }
}

// Whoever comes back finds the line that he had begun there, by whichever way he has gone.
TEST(FromRoomToRoom, keepsWhatHeHasBegunToWrite) {
  for (const Way& way : ways) {
    // From the small window the room's page is gone from sight, and begin() below could tap no
    // field there.
    if (way.to != std::string_view(Elsewhere) || std::string_view(way.name).find("small window") != std::string::npos)
      continue;
    SCOPED_TRACE(way.name);
    Guest guest;
    way.begin(guest);
    // Rooms differ in the words that invite him to write, so whichever is shown gets the tap.
    const auto begin = [&guest] { guest.tap(guest.phone.shows("说点什么") ? "说点什么" : "发个弹幕", 0.5); };
    begin();
    guest.phone.type("等等我");
    way.take(guest);
    if (way.isAsked) guest.tap("前往");
    EXPECT_EQ(guest.whereabouts(), Elsewhere);
    begin();
    guest.phone.type("马上来");
    // Two lines in two rooms show that each is kept with its own room: one shared line would bring
    // "马上来" back in both.
    for (const auto& [room, line] : {std::pair(way.from, "等等我"), {Elsewhere, "马上来"}}) {
      guest.enter(room);
      begin();
      EXPECT_TRUE(guest.phone.shows(line));
    }
  }
}

// No room begins during a call, so whoever left his own would be in none.
TEST(FromRoomToRoom, looksOnceMoreAfterTheAnswer) {
  Guest guest;
  guest.sit(Here);
  tapBanner(guest, Here);
  // The call begins while the question is already on the screen, so a look taken before asking is
  // no longer true when he agrees.
  guest.isCalling = true;
  guest.tap("前往");
  EXPECT_EQ(guest.whereabouts(), Here);
  EXPECT_TRUE(guest.room(Here).seats().find(guest.self()));
}

// ---- Two who have found each other go without a question

TEST(FromRoomToRoom, waitsForWhoeverIsPaired) {
  // begin() puts something in his way and end() takes it away again. Without an end() nothing is
  // expected to hold him: a half-written line doesn't.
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
       nullptr},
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
    // Ten seconds after the match he must still be in the show, and leave within four once he is
    // free.
    if (deed.end) {
      EXPECT_EQ(guest.whereabouts(), "1012");
      // If he has gone already, end() would act on the wrong page.
      if (guest.whereabouts() != "1012") continue;
      deed.end(guest);
      guest.phone.advance(4);
    }
    EXPECT_EQ(guest.whereabouts(), "1034");
  }
}

TEST(FromRoomToRoom, isLeftAloneByANumberThatIsCorrected) {
  Guest guest;
  guest.enter("1001");
  guest.phone.open("DavoRureHall.vela", Value::map({{"entry", "search_page"}}));
  guest.phone.advance(1);
  guest.phone.type("1018");
  // The answer for 1018 takes two seconds, and the 9 is typed after half a second. When it comes,
  // the field says 10189, and the answer must lead nowhere.
  guest.phone.http.delay = 2;
  guest.tap("搜索", 0.5);
  guest.phone.tap(*guest.phone.find<HostEditText>());
  guest.phone.type("9");
  guest.phone.advance(5);
  EXPECT_EQ(guest.whereabouts(), "1001");
  EXPECT_TRUE(guest.phone.shows("10189"));
}

// Each time the hut stays open for half a minute.
TEST(FromRoomToRoom, staysOpenForWhoeverComesBackToTheHut) {
  Guest guest;
  guest.moveIn();
  // Taken once from the show, so that the same person can be sent back into the hut after each
  // absence.
  const Value other = guest.room("1012").find("3");
  guest.room("1013").enter(other);
  // The first two absences lie 5 seconds apart. A countdown that went on after the first return
  // would end 30 seconds after the first leaving, 5 seconds into the second absence. The longer
  // ones come close to the limit, and the 40 seconds after them go well past it.
  for (const double away : {20., 20., 26., 27., 28.}) {  // the phone asks how the hut is only every few seconds
    guest.room("1013").leave("3");
    guest.phone.advance(away);
    guest.room("1013").enter(other);
    guest.phone.advance(away > 20 ? 40 : 5);
    EXPECT_EQ(guest.whereabouts(), "1013") << away;
  }
  EXPECT_THAT(guest.phone.toasts, testing::Not(testing::Contains("当前zire已被解散")));
}

TEST(FromRoomToRoom, givesWhoeverIsThereAlreadyWhatALinkBrings) {
  const Value invitation = Value::map({{"time", 4e9}, {"kanuid", 5}, {"id", 1}, {"name", "Ada"}, {"activity_id", 3}});
  // Where `shows` is null, the gift panel is expected, and it is recognised by the phone's call
  // instead of a text.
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
    // Whatever opened the panel before the link must not count.
    const int panels = guest.phone.count("gifts.show");
    // With another page above the room, the link has to reach a room that isn't on top.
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
