#pragma once
#include <QString>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "platform/views/Geometry.h"

namespace kx {

class DesktopPhone;
class PageWindow;

// Somebody who uses a phone without a window and takes pictures on the way:
//   visit.tap("申请上麦").wait(0.5).picture("applied");
// Time is real. What can't be found ends the visit by an exception that names it. Places are those on a phone of 375 by
// 812 points; on another they lie as far from the nearer edges.
class PhoneVisit {
 public:
  // Pictures become files such as "room-02-applied.png".
  PhoneVisit(DesktopPhone& phone, QString folder, std::string name);

  PhoneVisit& wait(double seconds);
  PhoneVisit& waitFor(std::string_view text, double most = 10);  // until the page shows it
  PhoneVisit& tap(std::string_view text);
  PhoneVisit& tapEnd(std::string_view text);                                  // of a line whose last words are a link
  PhoneVisit& tapPicture(std::string_view address, double seconds = 0);       // or a part of it; held so long
  PhoneVisit& tapPictureBy(std::string_view text, std::string_view address);  // of several the nearest to a text
  PhoneVisit& tapBeside(std::string_view what, Point away);  // what has no name of its own, by a text or picture
  PhoneVisit& tap(Point onScreen);
  PhoneVisit& press(Point onScreen, double seconds);
  PhoneVisit& drag(Point from, Point to, double seconds = 0.3, double rest = 0);  // of the finger, before it leaves
  PhoneVisit& type(std::string_view text);                                        // into the field that has the focus
  PhoneVisit& back();

  // Waits for what is still on its way, such as photos and the end of a page change.
  PhoneVisit& picture(std::string_view name);
  int pictures() const { return m_pictures; }

  bool shows(std::string_view text) const;
  DesktopPhone& phone() const { return m_phone; }
  bool beganDark() const { return m_beganDark; }

 private:
  PageWindow& page() const;
  // On the page; empty when it is not there.
  Rect find(std::string_view what, bool picture = false, std::optional<Point> near = {}) const;
  Rect lookFor(std::string_view what, bool picture = false);  // also further down or up
  Point here(Point place) const;
  PhoneVisit& pressAt(Point onScreen, double seconds);
  PhoneVisit& tapOn(const Rect& place, std::string_view what, double seconds = 0);

  DesktopPhone& m_phone;
  const QString m_folder;
  const std::string m_name;
  const bool m_beganDark;
  int m_pictures = 0;
};

}  // namespace kx
