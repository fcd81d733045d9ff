#pragma once
#include <string>
#include <string_view>

#include "platform/views/Geometry.h"

namespace kx {

// Makes small SVGA files: moving, fading pictures. For tests, and for animations that the app draws for itself.
class SvgaWriter {
 public:
  SvgaWriter(double width, double height, int framesPerSecond, int frames);

  void picture(std::string_view key, std::string_view file);
  struct Look {
    double moveBy = 0;  // to the right, with each frame
    double growBy = 0;
    double alphaAtStart = 1, alphaAtEnd = 1;
    Rect layout;
  };
  void sprite(std::string_view key, const Look& look);

  void add(int field, std::string_view bytes);  // anything else

  std::string bytes() const;  // the whole file

 private:
  int m_frames;
  std::string m_message;
};

}  // namespace kx
