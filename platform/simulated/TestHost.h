#pragma once
#include <functional>
#include <memory>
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
// Everything is offered, every simulated service answers as a calm day would, and all that it was asked is kept in
// `calls`. Nothing here sleeps.
class TestHost {
 public:
  explicit TestHost(Os os = Os::Android);
  ~TestHost();

  SimulatedHttp& http;     // requests that went out, and their answers
  SimulatedSockets& sockets;
  RecordedPictures& pictures;
  Host host;

  // ---- Time. Frames are drawn 60 times a second while something moves, as on a screen.
  void advance(double seconds);
  void turn() { advance(0); }  // everything that is due now, then the layout

  // ---- Pages
  PageHost& open(std::string_view script, Value params = {});
  // A page that no package knows, for views alone.
  PageHost& openEmpty(Size size = {375, 812});
  PageHost& page() const;  // the one on top
  PageWindow& window() const { return page().window(); }

  // ---- Eyes: the page on top, as it would be painted. What is hidden, clear or outside shows nothing.
  bool shows(std::string_view text) const;            // within any text
  std::vector<std::string> texts() const;             // from top to bottom, then from left to right
  std::string painting() const;                       // everything, as RecordedPainter writes it
  HostView* find(std::string_view text) const;        // the uppermost label that contains it; nothing when there is none
  HostView* findPicture(std::string_view part) const; // by a part of its address

  // ---- A finger. Touches go to the place on the screen, whatever lies on top of it. What is not there fails the test
  // by an exception that names it.
  void tap(std::string_view text);
  void tapPicture(std::string_view part);
  void tap(const HostView& view);
  void tap(Point at);
  void press(Point at, double seconds);
  void drag(Point from, Point to, double seconds = 0.2);
  void type(std::string_view text);  // into the field that has the focus
  void back();

  // ---- What the simulated services were asked: "wolf.vibrate" and its arguments.
  struct Call {
    std::string name;
    Value arguments;
  };
  std::vector<Call> calls;
  int count(std::string_view name) const;
  Value lastCall(std::string_view name) const;  // absent when it was never asked
  std::vector<std::string> opened;              // goto texts
  std::vector<std::string> toasts;              // of the host
  std::vector<std::string> errors;              // exceptions that left an event; a test that ends with some has failed

 private:
  struct Parts;
  explicit TestHost(Parts parts);
};

}  // namespace kx
