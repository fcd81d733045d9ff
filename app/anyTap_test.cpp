#include <gmock/gmock.h>

#include <random>

#include "app/openings.h"
#include "app/room/knownRooms.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HttpForm.h"
#include "platform/simulated/Stories.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/HostTableView.h"

namespace kx {
namespace {

// Somebody who taps, drags and goes back wherever a finger happens to be, and leaves at any moment. On a slow line
// answers take seconds and overtake each other, and he taps again or goes before they come. On a bad one some never do.
// His phone is any of three, and becomes another on the way, as one that folds does.
class Visit {
 public:
  enum Line : std::uint8_t { Quick, Slow, Bad };
  Visit(const Opening& opening, unsigned seed, Line line)
      : m_dice(seed),
        m_line(line),
        phone(any(2) ? Os::Android : Os::iOS),
        service(service::serve(phone, {.crowd = true})) {
    addAllPages(phone);
    phone.unfold(anyScreen());
    phone.open(opening.script, opening.params.copy());
    phone.advance(1);
    EXPECT_TRUE(phone.host.navigator.top() || opening.name.ends_with("_full")) << "the page has closed at once";
    if (line == Bad) phone.http.otherwise([this](const auto& request) { return answer(request); });
  }

  void go() {
    constexpr int Steps = 40;
    for (int step = any(Steps); step < Steps && phone.host.navigator.top(); ++step) {
      if (m_line != Quick) phone.http.delay = 0.5 + any(10) / 2.;
      act();
      phone.advance(any(4) ? any(10) / 10. : any(50) / 10.);
    }
    // Until everything has been answered, and both sides agree.
    m_line = Quick;
    phone.http.delay = 0;
    phone.advance(20);
  }

  // A microphone is open only where the server knows it. News may be on their way.
  bool isHeardInSecret() {
    for (int look = 0; look < 3; ++look) {
      if (!isOpenInSecret()) return false;
      phone.advance(0.5);
    }
    return true;
  }

 private:
  int any(int below) { return int(m_dice() % unsigned(below)); }
  Size anyScreen() {
    constexpr Size Screens[] = {{375, 812}, {375, 667}, {800, 1000}};
    return Screens[any(3)];
  }
  Point place() {
    const Size screen = phone.host.system.screen;
    return {double(any(int(screen.width))), double(20 + any(int(screen.height) - 20))};
  }

  // The channel's id is that of the room.
  bool isOpenInSecret() {
    std::string room;
    bool isOpen = false;
    for (const TestHost::Call& call : phone.calls) {
      if (call.name == "media.join") room = call.arguments["channel"].text();
      if (call.name == "media.leave" || call.name == "media.release") room.clear();
      if (call.name == "media.muteLocal" && call.arguments["stream"].num() == 0)
        isOpen = !call.arguments["mute"].flag();
    }
    if (room.empty() || !isOpen) return false;
    service::Room* there = service->room(room);
    if (!there) return true;
    std::vector<Value> speakers{there->seats().find(phone.host.user.id)};
    for (const Value& bidder : there->info()["bidder_info"].items()) speakers.push_back(bidder);  // they need no seat
    return std::ranges::none_of(speakers, [this](const Value& each) {
      return sameId(each["kanuid"], phone.host.user.id) && each["mic_status"].whole() == service::MediaOpen;
    });
  }

  void act() {
    const int what = any(20);
    if (what == 0) return phone.back();
    if (what < 4) return phone.drag(place(), place());
    if (what < 8) return rest();
    if (what == 8) return phone.unfold(anyScreen());
    const Point at = place();
    phone.tap(at);
    if (m_line == Quick) return;
    if (any(3) == 0) {
      phone.advance(0.3 + any(8) / 10.);
      if (phone.host.navigator.top()) phone.tap(at);
    }
    if (any(8) == 0 && phone.host.navigator.top()) phone.back();
  }

  // On a list, as one does to scroll, also at once after another tap. The back key may close it under the finger.
  void rest() {
    if (any(2)) phone.tap(place());
    if (!phone.host.navigator.top()) return;
    PageHost& page = phone.page();
    const HostView* list = phone.find<ListCore>();
    const Point at = list ? list->frameInWindow().center() : place();
    if (any(2)) page.after(0.1, page.life(), [&page] { page.window().backKey(); });
    phone.press(at, 0.8);
  }

  // What is lost may have been done or not.
  Value answer(const SimulatedHttp::Request& request) {
    const int luck = m_line == Bad ? any(20) : 2;
    if (luck == 0) return {};
    const Value reply = service->answer(request.path, HttpForm::read(request.body));
    return luck == 1 ? Value() : reply;
  }

  std::mt19937 m_dice;
  Line m_line;

 public:
  TestHost phone;
  std::shared_ptr<service::GameService> service;
};

class AnyTap : public testing::TestWithParam<Opening> {};

TEST_P(AnyTap, breaksNothing) {
  const unsigned seed = unsigned(chosenSeed());
  for (const auto& [name, line] : {std::pair{"quick", Visit::Quick}, {"slow", Visit::Slow}, {"bad", Visit::Bad}}) {
    SCOPED_TRACE(testing::Message() << "with the seed " << seed << " on a " << name << " line");
    Visit visit(GetParam(), seed, line);
    visit.go();
    EXPECT_THAT(visit.phone.errors, testing::IsEmpty());
    EXPECT_FALSE(visit.isHeardInSecret());
    const Value coins = visit.service->settings().person["balance"];
    EXPECT_TRUE(line == Visit::Bad || coins == visit.phone.host.user.balance.left())
        << coins.text() << ", and the phone shows " << visit.phone.host.user.balance;
  }
}

INSTANTIATE_TEST_SUITE_P(, AnyTap, testing::ValuesIn(openings()), [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace kx
