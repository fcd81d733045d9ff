#include <gmock/gmock.h>

#include "app/openings.h"
#include "app/tapNext.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"

namespace kx {
namespace {

// Somebody taps whatever there is. Where nothing opens for a moment he goes elsewhere, and no answer that comes later
// leads him away from there, or takes his page from him.
class GoneElsewhere : public testing::TestWithParam<Opening> {
 protected:
  GoneElsewhere() { addAllPages(phone); }

  // False: the page can't be seen on this phone.
  bool comeBack() {
    phone.http.delay = 0;
    while (phone.host.navigator.pages().size() > 1) {
      phone.host.navigator.close();
      phone.advance(1);
    }
    if (phone.host.navigator.top()) return true;
    phone.open(GetParam().script, GetParam().params.copy());
    phone.advance(4);
    return phone.host.navigator.top();
  }

  TestHost phone;
  const std::shared_ptr<service::GameService> service = service::serve(phone, {.crowd = false});
};

TEST_P(GoneElsewhere, staysThere) {
  constexpr int Taps = 60;
  constexpr double Patience = 0.6;
  std::set<std::string> tapped;
  for (int i = 0; i < Taps && comeBack(); ++i) {
    phone.http.delay = 2;
    const std::set<std::string> before = tapped;
    if (!tapNext(phone, tapped)) return;
    phone.advance(Patience);
    if (phone.host.navigator.pages().size() != 1) continue;
    const PageHost& his = phone.openEmpty();
    phone.opened.clear();
    phone.advance(7);
    std::vector<std::string> last;
    std::ranges::set_difference(tapped, before, std::back_inserter(last));
    EXPECT_THAT(phone.opened, testing::IsEmpty()) << last[0];
    EXPECT_EQ(phone.host.navigator.top(), &his) << last[0];
  }
}

INSTANTIATE_TEST_SUITE_P(, GoneElsewhere, testing::ValuesIn(openings()),
                         [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace kx
