#pragma once

namespace kx {

class PageHost;

// The sizes that a page lays itself out by, taken once. On a wide Android screen, such as an unfolded phone, a page
// uses the middle three fifths.
struct ScreenMetrics {
  double deviceWidth = 375, deviceHeight = 812;  // the real screen
  double screenWidth = 375, screenHeight = 812;
  double windowWidth = 375, windowHeight = 812;
  double statusBarHeight = 0;
  double scale = 1;  // of a layout that was drawn 375 points wide
  bool isWide = false;

  static ScreenMetrics of(const PageHost& page);
};

}  // namespace kx
