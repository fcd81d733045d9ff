#include <gmock/gmock.h>

#include "app/openings.h"
#include "app/tapNext.h"
#include "app/tellOfElsewhere.h"
#include "local_service/attach.h"
#include "platform/services/HostCamera.h"
#include "platform/services/HostNavigator.h"

namespace kx {
namespace {

// Somebody taps whatever there is, and then what that has brought. Where no page opens for a moment he goes elsewhere.
// No answer that comes later leads him away from there, takes his page from him, or lays something of the app over it.
class GoneElsewhere : public testing::TestWithParam<Opening> {
 protected:
  GoneElsewhere() {
    addAllPages(phone);
    tellOfElsewhere(phone.host, [this](const std::string& note) { shown.push_back(note); });
    phone.host.camera.openAlbum = [this](const auto&...) { shown.emplace_back("the album"); };
  }

  // Where he keeps no page, it opens anew. False: it can't be seen on this phone.
  bool comeBack(std::size_t kept = 1) {
    phone.http.delay = 0;
    while (phone.host.navigator.pages().size() > kept) {
      phone.host.navigator.close();
      phone.advance(1);
    }
    if (phone.host.navigator.top()) return true;
    phone.open(GetParam().script, GetParam().params.copy());
    phone.advance(4);
    return phone.host.navigator.top();
  }

  // False: there is nothing left to tap.
  bool tapAndGo(std::set<std::string>& tapped) {
    constexpr double Patience = 0.6;
    phone.http.delay = 2;
    const std::optional<std::string> last = tapNext(phone, tapped);
    if (!last) return false;
    phone.advance(Patience);
    if (phone.host.navigator.pages().size() != 1) return true;
    const PageHost& his = phone.openEmpty();
    shown.clear();
    phone.advance(7);
    EXPECT_THAT(shown, testing::IsEmpty()) << *last;
    EXPECT_EQ(phone.host.navigator.top(), &his) << *last;
    return true;
  }

  TestHost phone;
  const std::shared_ptr<service::GameService> service = service::serve(phone, {.crowd = false});
  std::vector<std::string> shown;  // by the phone's app
};

TEST_P(GoneElsewhere, staysThere) {
  constexpr int Taps = 60, TapsBehindOne = 5;
  if (!comeBack()) return;
  std::set<std::string> tapped, known(phone.pictures.asked.begin(), phone.pictures.asked.end());
  for (const std::string& text : phone.texts()) known.insert(text);
  for (int i = 0; i < Taps && comeBack(0) && tapAndGo(tapped); ++i) {
    int left = TapsBehindOne;
    while (left > 0 && comeBack() && tapAndGo(known)) --left;
  }
}

INSTANTIATE_TEST_SUITE_P(, GoneElsewhere, testing::ValuesIn(openings()),
                         [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace kx
