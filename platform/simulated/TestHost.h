#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/simulated/SimulatedHttp.h"
#include "platform/simulated/SimulatedSocket.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"
#include "platform/views/PageWindow.h"

namespace kx {

class RecordedPictures;

// A phone on a clock that only tests move, with a finger, eyes and ears:
//
//   TestHost phone;
//   PageHost& page = phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
//   phone.advance(0.3);
//   phone.tap("申请上麦");
//   EXPECT_EQ(phone.http.last("mic/apply").params["flag"].num(), 14);
//
// The phone offers everything, and each simulated service gives its usual answer; `calls` has all that they were asked.
// Nothing here sleeps. If a test taps or reads what isn't there, an exception names it and the test fails.
//
// Declare everything that the phone's pages and servers refer to before the phone: its pages end with it.
class TestHost {
 public:
  explicit TestHost(Os os = Os::Android);
  ~TestHost();

  SimulatedHttp& http;  // requests that went out, and their answers
  SimulatedSockets& sockets;
  RecordedPictures& pictures;
  Host host;

  // ---- Time. Frames are drawn 60 times a second while something moves, as on a screen.
  void advance(double seconds);
  void turn() { advance(0); }  // everything that is due now, then the layout

  // ---- Pages
  PageHost& open(std::string_view script, Value params = {});  // as a goto would
  // A page that no package knows, for views alone.
  PageHost& openEmpty(Size size = {375, 812});
  PageHost& page() const;  // the one on top
  PageWindow& window() const { return page().window(); }

  // ---- Eyes: the page on top, as it would be painted, and a toast. What is hidden, clear or outside shows nothing.
  bool shows(std::string_view text) const;  // within any text
  std::vector<std::string> texts() const;   // from top to bottom, then from left to right
  std::string painting() const;             // everything, as RecordedPainter writes it
  // The same in any order, to compare what two roads lead to. `read` gives what counts of a line; "": nothing.
  std::string painting(const std::function<std::string(const std::string& line)>& read) const;
  // The uppermost view with exactly this text, else with a text that contains it; nothing when there is none.
  HostView* find(std::string_view text) const;
  HostView* findPicture(std::string_view part) const;  // by a part of its address
  // The uppermost view of this kind, seen or not: `phone.find<HostWebView>()`.
  template <class Kind>
  Kind* find() const {
    return lastOf<Kind>(window());
  }

  // ---- A finger. Touches go to the place on the screen, whatever lies on top of it; all that follows at the same
  // moment has happened when these return. Only a finger that is sent to a point may be hasty.
  void tap(std::string_view text);
  void tapPicture(std::string_view part);
  void tap(const HostView& view);
  void tap(Point at);
  void press(Point at, double seconds);
  void drag(Point from, Point to, double seconds = 0.2);
  void type(
      std::string_view text);  // into the field that has the focus; a keyboard on the screen comes and goes with it
  void back();
  void unfold(Size screen);  // or fold, while pages are open

  // ---- What the simulated services were asked: "wolf.vibrate" and its arguments.
  struct Call {
    std::string name;
    Value arguments;  // as they were then
  };
  std::vector<Call> calls;
  int count(std::string_view name) const;
  Value lastCall(std::string_view name) const;  // absent when it was never asked
  std::vector<std::string> opened;              // goto texts
  std::vector<std::string> toasts;              // of the host
  std::vector<std::string> errors;              // exceptions that left an event; a test that ends with some has failed

  // ---- The other side of what pages have made, the latest of its kind: `phone.engine().onVolumes.fire(speaking)`.
  HostMediaEngine& engine() const;
  HostGiftPanel& giftPanel() const;
  HostGiftPlayer& giftPlayer() const;
  HostGameCenter& gameCenter() const;
  HostMiniGameBridge& miniGame() const;

 private:
  struct Parts;
  struct Made;
  explicit TestHost(Parts parts);
  void listen();
  void driveKeyboard(PageHost& page);
  void touch(Touch::Phase phase, Point at);
  bool tapOn(const std::function<std::optional<Point>()>& look);

  template <class Kind>
  static Kind* lastOf(HostView& view) {
    for (std::size_t i = view.children().size(); i-- > 0;) {
      if (Kind* found = lastOf<Kind>(*view.children()[i])) return found;
    }
    return dynamic_cast<Kind*>(&view);
  }

  std::unique_ptr<Made> m_made;
};

}  // namespace kx
