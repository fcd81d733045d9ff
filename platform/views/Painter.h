#pragma once
#include <memory>
#include <string>
#include <vector>

#include "platform/views/HostView.h"
#include "platform/views/Matrix.h"
#include "platform/views/StyledText.h"

namespace kx {

// A picture on its way from its address to the screen. `Missing` shows a quiet shape of the view's size.
class Picture {
 public:
  enum State : std::uint8_t { Loading, Ready, Missing };
  virtual ~Picture() = default;
  State state = Loading;
  Size size;                                       // in points, once ready
  std::vector<std::function<void()>> whenSettled;  // each called once, on a later turn
};
using PicturePtr = std::shared_ptr<Picture>;

enum class PictureFit : std::uint8_t { Fill, Fit, Stretch };

// Finds pictures: "asset:mic_off" (or just "mic_off") in the packed drawings, files, and addresses.
class PictureSource {
 public:
  virtual ~PictureSource() = default;
  // The same address gives the same picture while any view keeps it.
  virtual PicturePtr find(std::string_view address) = 0;
  // A picture whose file is already at hand, such as those inside an animation. By default it is missing.
  virtual PicturePtr decode(std::string_view file);
};

// An outline to fill or to draw. Where parts of it overlap is a hole: a veil with an opening is a box and a circle.
struct Path {
  enum Verb : std::uint8_t { MoveTo, LineTo, Arc, Close };
  struct Step {
    Verb verb;
    Point point;        // for an arc its centre
    double radius = 0;  // a line leads from the last point to the arc
    double from = 0;    // degrees; 0 at three o'clock, growing clockwise
    double sweep = 0;
  };
  std::vector<Step> steps;
  Path& moveTo(Point p) { return put({MoveTo, p}); }
  Path& lineTo(Point p) { return put({LineTo, p}); }
  Path& arc(Point center, double radius, double from, double sweep) { return put({Arc, center, radius, from, sweep}); }
  Path& close() { return put({Close, {}}); }
  Path& box(const Rect& r) {
    return moveTo({r.x, r.y})
        .lineTo({r.right(), r.y})
        .lineTo({r.right(), r.bottom()})
        .lineTo({r.x, r.bottom()})
        .close();
  }
  Path& circle(Point center, double radius) {
    return moveTo({center.x + radius, center.y}).arc(center, radius, 0, 360).close();
  }
  Rect bounds() const;  // with the whole circle of each arc

 private:
  Path& put(Step step) {
    steps.push_back(step);
    return *this;
  }
};

// Where views paint themselves: the screen, a picture file, or a list that tests read. Coordinates are points in the
// current view; `restore` undoes all shifts, clips and alphas since `save`.
class Painter {
 public:
  virtual ~Painter() = default;
  virtual void view(const ViewCore& view) {}  // whose own content follows
  virtual void save() = 0;
  virtual void restore() = 0;
  virtual void shift(Point by) = 0;
  virtual void turn(const ViewCore::Motion& motion, Size size) = 0;  // scale, rotation and flip about the anchor
  virtual void alpha(double alpha) = 0;                              // of all that is painted afterwards, as one layer
  virtual void clip(const Rect& box, Corners corners) = 0;
  // For animations. Painters that can do better than these defaults override them.
  virtual void transform(const Matrix& matrix);  // through `shift` and `turn`
  virtual void clipTo(const Path& path);         // to its bounding box

  virtual void fill(const Rect& box, Corners corners, Color color) = 0;
  virtual void fill(const Rect& box, Corners corners, const Gradient& gradient) = 0;
  virtual void fill(const Path& path, Color color) = 0;
  // The gradient runs from one side or corner of `over` to the other; a negative width or height turns it round.
  virtual void fill(const Path& path, const Gradient& gradient, const Rect& over) = 0;
  virtual void stroke(const Path& path, double width, Color color) = 0;
  virtual void border(const Rect& box, Corners corners, double width, Color color) = 0;
  virtual void shadow(const Rect& box, Corners corners, const Shadow& shadow) = 0;
  virtual void picture(Picture& picture, const Rect& box, Corners corners, PictureFit fit, double blur) = 0;
  virtual void text(const TextLines::Piece& piece, Point origin) = 0;  // `origin` is the top left of the whole text
  // Coloured by a gradient over the whole text; by default in its first colour.
  virtual void gradientText(const TextLines::Piece& piece, Point origin, const Gradient& gradient, const Rect& over);
};

}  // namespace kx
