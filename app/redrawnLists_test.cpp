#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <string>

#include "app/openings.h"
#include "app/tapNext.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

// A film begins anew when its row is redrawn, the light on a comment goes out, and what was just now is a minute ago.
bool isMomentary(const std::string& line) {
  constexpr std::string_view Moments[] = {
      "live_cover", "(240,240,240) round 6", "nimbus_meteor_star", "(78,127,255,0.08)", "前\"", "刚刚"};
  return std::ranges::any_of(Moments, [&line](std::string_view part) { return line.find(part) != line.npos; });
}

// What fades in is there at once when it is redrawn.
std::string lookOf(const TestHost& phone) {
  return phone.painting(
      [](const std::string& line) { return isMomentary(line) ? "" : line.substr(0, line.find(" alpha ")); });
}

void redrawLists(HostView& view) {
  if (auto* list = dynamic_cast<ListCore*>(&view)) list->reload();
  for (const Ref<HostView>& child : view.children()) redrawLists(*child);
}

// A list must show its rows as they are, whatever has come, gone or changed since it was first drawn, and whichever
// rows its cells have shown before.
class RedrawnLists : public testing::TestWithParam<Opening> {
 protected:
  void look() {
    phone.advance(2);
    if (!phone.host.navigator.top()) return;
    const std::string before = lookOf(phone);
    redrawLists(phone.window());
    phone.turn();
    EXPECT_EQ(lookOf(phone), before) << "after " << way;
  }
  TestHost phone;
  const std::shared_ptr<service::GameService> service = service::serve(phone, {.crowd = true});
  std::string way;
};

TEST_P(RedrawnLists, lookAsTheyDid) {
  constexpr int Steps = 40;
  addAllPages(phone);
  phone.host.preferences.set("THANK_NIM_MARK_TIP_COUNT", "3");  // a tip that comes once has come
  phone.open(GetParam().script, GetParam().params.copy());
  look();
  std::set<std::string> tapped;
  for (int step = 0; step < Steps && phone.host.navigator.top(); ++step) {
    const auto next = tapNext(phone, tapped);
    if (!next) break;
    way += *next + ", ";
    look();
    if (phone.host.navigator.pages().size() < 2) continue;
    phone.host.navigator.close();
    way += "back, ";
    look();
  }
}

INSTANTIATE_TEST_SUITE_P(, RedrawnLists, testing::ValuesIn(openings()),
                         [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace kx
