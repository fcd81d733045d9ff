/*
 * Lets tests drive the live pages on a simulated phone. A test sets an answer, opens a page, makes
 * gestures and then looks at `phone`; the helpers advance the simulated time so that requests and
 * animations can finish.
 */
#pragma once
#include <string_view>
#include <utility>

#include "live_feed/pages.h"
#include "platform/services/HostConfig.h"
#include "platform/services/HostNavigator.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx::live {

// For tests: a phone that knows both pages, and a live service whose answers the test sets.
struct LiveFixture {
  static constexpr std::string_view List = "rec/home/living/list", Followed = "rec/home/living/followList";
  static constexpr std::string_view Follow = "qp/home/living/follow";

  explicit LiveFixture(Os os = Os::Android) : phone(os) { addLiveFeedPages(phone.host); }

  void answer(std::string_view path, std::string_view data) { phone.http.on(path, ok(data)); }
  // Wraps the data as a successful answer; for a failure a test has to set phone.http itself.
  static Value ok(std::string_view data) { return Value::map({{"ec", 0}, {"data", parseJson(data)}}); }

  void openFeed(std::string_view data, const Value& params = {}) {
    // Set before the page opens, so that it is there for the first request.
    answer(List, data);
    phone.open("dynamic.vela", params);
    phone.advance(0.5);
  }
  void openFollowed(std::string_view data) {
    answer(Followed, data);
    phone.open("followList.vela");
    phone.advance(0.5);
  }
  void leaveAndComeBack() {
    phone.host.openPage({"another", {}, ""});
    phone.advance(1);
    phone.host.navigator.close();
    phone.turn();
  }
  void pullDown() {
    // The finger moves 300 down, from 200 to 500.
    phone.drag({187, 200}, {187, 500});
    phone.advance(1);
  }
  void scrollDown(int times = 1) {
    while (times-- > 0) phone.drag({187, 700}, {187, 150});
    // Time passes once after all drags, also when `times` is 0.
    phone.advance(1);
  }

  TestHost phone;
};

}  // namespace kx::live
