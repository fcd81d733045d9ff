#include <gtest/gtest.h>

#include <map>
#include <set>

#include "app/openings.h"
#include "app/tapNext.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HttpForm.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

// Says that more rows follow, wherever an answer says anything about that. Some lists of the service are one page,
// which would come again and again: `sent` knows what has come.
bool promiseMore(Record answer, std::set<std::string>& sent) {
  bool isPage = false;
  for (const std::string& key : answer.keys()) {
    if (key == "remain" || key == "hasMore" || key == "nextFlag" || key == "totalPages") {
      answer.set(key, key == "totalPages" ? 1000 : 1);
      isPage = true;
    } else if (answer[key].isMap()) {
      isPage |= promiseMore(answer.part(key), sent);
    } else if (answer[key].isList() && !sent.insert(toJson(answer[key])).second) {
      answer.set(key, Value::list());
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
      const bool goesOn = request.params["index"].num() > 0 || request.params["start"].num() > 0;
      if (!goesOn) sent[request.path].clear();
      if (promiseMore(answer, sent[request.path])) ++asked[request.path];
      return Value(answer);
    });
    addAllPages(phone);
  }
  void touch() {
    phone.drag({180, 760}, {180, 420}, 0.1);
    phone.advance(2);
  }

  std::map<std::string, int> asked;                   // for the rows of lists
  std::map<std::string, std::set<std::string>> sent;  // for each path, since its first page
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
