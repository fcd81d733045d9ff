#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/views/Painter.h"

namespace kx {

// An animation as its file describes it: sprites, each with a place and a look for every frame.
struct SvgaMovie {
  struct Shape {
    std::shared_ptr<const Path> path;
    Matrix transform;
    Color fill, stroke;
    double strokeWidth = 0;
  };
  using Shapes = std::vector<Shape>;
  struct Frame {
    double alpha = 0;
    Rect layout;
    Matrix transform;
    std::shared_ptr<const Path> clip;      // none: nothing is cut
    std::shared_ptr<const Shapes> shapes;  // shared by frames that keep them
  };
  struct Sprite {
    std::string key;  // the key of its picture; texts and other pictures can replace it
    std::vector<Frame> frames;
  };

  Size size;
  int frames = 0;
  double seconds = 0;  // of one loop
  std::vector<Sprite> sprites;
  std::map<std::string, PicturePtr, std::less<>> pictures;  // by key

  int frameAt(double seconds) const;  // within one loop, starting anew after each
};

// What an animation's file holds.
struct SvgaFile {
  std::shared_ptr<SvgaMovie> content;                         // without its pictures
  std::vector<std::pair<std::string, std::string>> pictures;  // the bytes of each, by key

  std::shared_ptr<const SvgaMovie> movie(PictureSource& source) &&;
};
// Files come from outside: a broken, endless or absurdly large one gives nothing. May be called on any thread.
std::optional<SvgaFile> readSvga(std::string_view file);

}  // namespace kx
