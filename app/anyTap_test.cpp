#include <gmock/gmock.h>

#include <random>

#include "app/openings.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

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
    addAllPages(phone);
    phone.open(GetParam().script, GetParam().params.copy());
    phone.advance(1);
    EXPECT_TRUE(phone.host.navigator.top() || GetParam().name.ends_with("_full")) << "the page has closed at once";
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
