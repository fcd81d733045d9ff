/*
 * Walks through pages on a simulated phone, tapping one thing after another, and checks that they
 * neither ask too often nor leave anything running once closed. Each parameterised test makes up
 * to three visits: a plain one to learn which paths are asked, one with a fault on a chosen path,
 * and one with an odd field in an answer. A visit builds its own phone and service, so only the
 * paths and random numbers carry over. A separate test opens and closes one page many times and
 * measures heap growth.
 */
#include <gmock/gmock.h>
#include <malloc.h>

#include <random>
#include <set>

#include "app/openings.h"
#include "app/tapNext.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HttpForm.h"
#include "platform/simulated/RecordedPictures.h"
#include "platform/simulated/Stories.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/Animator.h"

namespace kx {
namespace {

using Request = SimulatedHttp::Request;
using Answer = std::function<Value(const Request& request)>;  // as the local service would

struct Fault {
  const char* name;
  // A plain function pointer, so the entries of Faults can't capture; whatever they need comes in
  // as arguments.
  void (*arrange)(TestHost& phone, const std::string& path, const Answer& answer);
};
constexpr Fault Faults[] = {
    {"no connection", [](TestHost& phone, const std::string& path, const Answer&) { phone.http.fail(path); }},
    {"no answer", [](TestHost& phone, const std::string& path, const Answer&) { phone.http.hold(path); }},
    {"no data",
     [](TestHost& phone, const std::string& path, const Answer&) {
       phone.http.on(path, Value::map({{"ec", 0}}));
     }},
    {"the page closes with the answer",
     [](TestHost& phone, const std::string& path, const Answer& answer) {
       // The close comes before the answer is made, so the reply reaches a page already told to
       // close. The handler copies answer because it runs long after arrange has returned.
       phone.http.on(path, [&phone, answer](const Request& request) {
         phone.host.navigator.close();
         return answer(request);
       });
     }},
};

// Puts something odd in the place of one field, the same whenever this answer comes, and says which.
class OddField {
 public:
  explicit OddField(unsigned seed) : m_seed(seed) {}

  // Walks down from "data", picking a child by chance at each level. The generator starts again
  // from m_seed on each call, so an equal answer is spoilt equally. The walk edits a clone through
  // at, which must refer into reply for the change to show.
  Value spoil(const Value& answer) {
    std::mt19937 dice(m_seed);
    Record reply = answer.clone(), at = reply.part("data");
    name.clear();
    for (;;) {
      const bool isMap = at.isMap();
      // Ends the walk with nothing spoilt, and keeps the modulo below from dividing by zero. With
      // data {"a": [5]} the walk may pass through the list to 5 and stop, leaving name as "/a/0"
      // without " = ".
      if (at.empty() || !(isMap || at.isList())) return reply;
      const int index = int(dice() % unsigned(at.size()));
      const std::string key = isMap ? at.keys()[std::size_t(index)] : "";
      const Record below = isMap ? at.part(key) : at.part(index);
      name += '/' + (isMap ? key : std::to_string(index));
      // Only fields of maps are replaced; list items are merely passed through. A field with
      // nothing below it is always taken, one with children once in three, so otherwise the walk
      // goes deeper.
      if (isMap && (dice() % 3 == 0 || below.empty() || !(below.isMap() || below.isList()))) {
        const Value odd = oddValue(dice);
        if (odd) {
          at.set(key, odd);
        } else {
          // A value that tests false stands for a field that is missing altogether.
          at.remove(key);
        }
        // Cut short because one odd value is 200,000 characters long.
        name += " = " + odd.show().substr(0, 40);
        return reply;
      }
      at = below;
    }
  }
  std::string name;

 private:
  static Value oddValue(std::mt19937& dice) {
    switch (dice() % 8) {
      case 0: return {};
      case 1: return "text";
      case 2: return Value::map({{"a", 1}});
      case 3: return Value::list({-1, "b"});
      case 4: return -1;
      case 5: return std::numeric_limits<std::int64_t>::min();
      case 6: return 1e300;
      default: return std::string(200'000, 'x');
    }
  }
  const unsigned m_seed;
};

// Somebody who taps on one thing after another, from the top, while one of the page's requests goes wrong.
class FaultsTest : public testing::TestWithParam<Opening> {
 protected:
  static constexpr int Steps = 30, MostInAMinute = 60;
  using Arrange = std::function<void(TestHost& phone, const Answer& answer)>;

  // Returns the distinct paths asked, sorted, so that a seed picks the same one again.
  static std::set<std::string> visit(const Arrange& arrange) {
    TestHost phone;
    const auto service = service::serve(phone);
    const Answer answer = [service](const Request& request) {
      return service->answer(request.path, HttpForm::read(request.body));
    };
    addAllPages(phone);
    phone.http.delay = 0.05;  // whoever asks without end is counted below, and doesn't stop the clock
    // Must come before open, or the page's first requests would miss the fault.
    if (arrange) arrange(phone, answer);
    phone.open(GetParam().script, GetParam().params.copy());
    phone.advance(1);
    std::set<std::string> tapped;
    // At most 30 taps half a second apart, so 15 simulated seconds; ends sooner when no page is
    // left or tapNext finds nothing.
    for (int step = 0; step < Steps && phone.host.navigator.top() && tapNext(phone, tapped); ++step) phone.advance(0.5);
    expectPatience(phone);
    leave(phone);
    EXPECT_THAT(phone.errors, testing::IsEmpty());
    const std::vector<std::string> paths = phone.http.paths();
    return {paths.begin(), paths.end()};
  }

  // Some pages ask for news every second or two; nobody asks without pause.
  static void expectPatience(TestHost& phone) {
    // Counts from here on and per path: two paths asked 50 times each pass, one asked 61 times
    // fails.
    const std::size_t before = phone.http.requests.size();
    phone.advance(60);
    std::map<std::string, int> asked;
    for (std::size_t i = before; i < phone.http.requests.size(); ++i) ++asked[phone.http.requests[i].path];
    for (const auto& [path, times] : asked) EXPECT_LE(times, MostInAMinute) << path;
  }

  // Nothing of a page goes on when it has closed.
  static void leave(TestHost& phone) {
    // The limit ends the loop even if closing pages keeps bringing up others.
    for (int most = 50; phone.host.navigator.top() && most > 0; --most) {
      phone.host.navigator.close();
      phone.advance(1);
    }
    // What was under way has its end: a wish is sent again until an answer comes.
    for (const std::string& path : phone.http.paths()) phone.http.on(path, Value::map({{"ec", 0}}));
    // Lets retries get their answer first, so they aren't counted as activity after the last page.
    phone.advance(20);
    const auto done = [&phone] {
      return std::tuple(phone.http.requests.size(), phone.sockets.sent.size(), phone.calls.size());
    };
    const auto before = done();
    phone.advance(60);
    EXPECT_EQ(done(), before) << "requests, packets or calls after the last page";
    EXPECT_FALSE(phone.host.animator.busy());
  }
};

TEST_P(FaultsTest, leaveEachPageWhole) {
  const std::set<std::string> found = visit(nullptr);
  const std::vector<std::string> paths(found.begin(), found.end());
  // Without paths there is nothing to disturb, and any() would divide by zero.
  if (paths.empty()) return;
  const unsigned seed = unsigned(chosenSeed());
  std::mt19937 dice(seed ^ unsigned(std::hash<std::string>()(GetParam().name)));  // each page its own faults
  const auto any = [&paths, &dice] { return paths[dice() % paths.size()]; };

  const std::string lost = any();
  const Fault& fault = Faults[dice() % std::size(Faults)];
  {
    SCOPED_TRACE(lost + ": " + fault.name);
    visit([&](TestHost& phone, const Answer& answer) { fault.arrange(phone, lost, answer); });
  }
  const std::string spoilt = any();
  // Lives outside the visit because the handler refers to it and its name is read afterwards.
  OddField field(dice());
  visit([&](TestHost& phone, const Answer& answer) {
    phone.http.on(spoilt, [&field, answer](const Request& request) { return field.spoil(answer(request)); });
  });
  EXPECT_FALSE(HasFailure()) << "seed " << seed << ", " << spoilt << field.name;
}

INSTANTIATE_TEST_SUITE_P(, FaultsTest, testing::ValuesIn(openings()), [](const auto& test) { return test.param.name; });

// What a visit leaves behind adds up.
TEST(LongEvening, keepsNothingOfPagesThatHaveClosed) {
  TestHost phone;
  const auto service = service::serve(phone);
  addAllPages(phone);
  constexpr int Visits = 100;
  const auto visitOften = [&phone] {
    for (int i = 0; i < Visits; ++i) {
      phone.open("NimbusFeedMsgPage.vela");
      phone.advance(1);
      phone.host.navigator.close();
      phone.advance(20);
      // These records grow by themselves and would pass for memory kept by pages.
      phone.http.requests.clear();
      phone.pictures.asked.clear();
      phone.calls.clear();
    }
    return double(mallinfo2().uordblks);
  };
  // The first round fills whatever is allocated once; only the second is measured. Growth of 5,000
  // bytes over 100 visits is 50 each and passes.
  const double before = visitOften();
  EXPECT_LT((visitOften() - before) / Visits, 100);
}

}  // namespace
}  // namespace kx
