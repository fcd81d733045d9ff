#include <gmock/gmock.h>

#include <filesystem>
#include <random>

#include "app/knownPages.h"
#include "app/nimbus/RadioRoomPage.h"
#include "game_hall/pages.h"
#include "game_room/pages.h"
#include "live_feed/pages.h"
#include "local_service/attach.h"
#include "nimbus/pages.h"
#include "platform/services/HostNavigator.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

struct Opening {
  std::string name, script;
  Value params;
};

std::vector<Opening> openings() {
  std::vector<Opening> all;
  for (const KnownPage& page : knownPages()) {
    if (page.name != "gallery" && page.name != "room")
      all.push_back({std::string(page.name), std::string(page.script),
                     Value::map({{"entry", page.entry}}).merge(parseJson(page.params))});
  }
  for (const auto& file : std::filesystem::directory_iterator("local_service/data/rooms")) {
    const std::string room = file.path().stem().string();
    Value params = Value::map({{"roomid", room.substr(0, 4)}});
    if (room.ends_with("love_hut")) params.set("entry", "loveSmallRoom").set("parentRoomId", "1012");
    all.push_back({"room_" + room, "KXWolfMain.vela", params});
  }
  std::ranges::sort(all, {}, &Opening::name);
  return all;
}

// Somebody who taps, drags and goes back wherever a finger happens to be, and leaves at any moment.
class AnyTap : public testing::TestWithParam<Opening> {
 protected:
  static constexpr int Visits = 2, Steps = 40;

  static void visit(unsigned seed) {
    std::mt19937 dice(seed);
    const auto any = [&dice](int below) { return int(dice() % unsigned(below)); };
    const auto place = [&any] { return Point{double(any(375)), double(20 + any(792))}; };
    TestHost phone(any(2) ? Os::Android : Os::iOS);
    const auto service = service::serve(phone, {.crowd = true});
    room::addGameRoomPages(phone.host);
    hall::addGameHallPages(phone.host);
    nimbus::addNimbusPages(phone.host);
    live::addLiveFeedPages(phone.host);
    addRadioRoom(phone.host);
    phone.open(GetParam().script, GetParam().params.copy());
    for (int step = any(Steps); step < Steps && phone.host.navigator.top(); ++step) {
      const int what = any(20);
      if (what == 0)
        phone.back();
      else if (what < 4)
        phone.drag(place(), place());
      else if (what == 4)
        phone.press(place(), 0.8);
      else
        phone.tap(place());
      phone.advance(any(4) ? any(10) / 10. : any(50) / 10.);
    }
    EXPECT_THAT(phone.errors, testing::IsEmpty()) << "with the seed " << seed;
  }
};

TEST_P(AnyTap, breaksNothing) {
  const unsigned first = unsigned(testing::UnitTest::GetInstance()->random_seed()) * Visits;
  for (unsigned seed = first; seed < first + Visits; ++seed) visit(seed);
}

INSTANTIATE_TEST_SUITE_P(, AnyTap, testing::ValuesIn(openings()), [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace kx
