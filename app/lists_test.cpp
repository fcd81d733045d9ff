#include <gtest/gtest.h>

#include <map>
#include <set>

#include "app/openings.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HttpForm.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

// Says that more rows follow, wherever an answer says anything about that.
bool promiseMore(Record answer) {
  bool isPage = false;
  for (const std::string& key : answer.keys()) {
    if (key == "remain" || key == "hasMore" || key == "nextFlag" || key == "totalPages") {
      answer.set(key, key == "totalPages" ? 1000 : 1);
      isPage = true;
    } else if (answer[key].isMap()) {
      isPage |= promiseMore(answer.part(key));
    }
  }
  return isPage;
}

// Somebody who looks through all lists of a page, and behind its buttons, while the server promises more with each page
// and has none.
class ListsTest : public testing::TestWithParam<Opening> {
 protected:
  static constexpr int Steps = 30, Pages = 6, Touches = 4;

  ListsTest() {
    phone.http.delay = 0.05;
    phone.http.otherwise([this](const SimulatedHttp::Request& request) {
      const Record answer = service->answer(request.path, HttpForm::read(request.body)).clone();
      if (promiseMore(answer)) ++asked[request.path];
      return Value(answer);
    });
    addAllPages(phone);
  }
  void touch() {
    phone.drag({180, 760}, {180, 420}, 0.1);
    phone.advance(2);
  }

  std::map<std::string, int> asked;  // for the rows of lists
  TestHost phone;
  const std::shared_ptr<service::GameService> service = service::serve(phone);
};

TEST_P(ListsTest, askOnceForEachTouch) {
  phone.open(GetParam().script, GetParam().params.copy());
  std::set<std::string> tapped;
  for (int step = 0; step < Steps && phone.host.navigator.top(); ++step) {
    phone.advance(1);
    if (!asked.empty()) {
      for (int page = 0; page < Pages; ++page) touch();
      asked.clear();
      for (int times = 0; times < Touches; ++times) touch();
      phone.advance(20);
      for (const auto& [path, times] : std::exchange(asked, {})) EXPECT_LE(times, Touches) << path;
    }
    if (phone.host.navigator.top() && !tapNext(phone, tapped)) break;
  }
}

INSTANTIATE_TEST_SUITE_P(, ListsTest, testing::ValuesIn(openings()), [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace kx
