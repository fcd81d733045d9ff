#pragma once
#include <string>
#include <vector>

#include "platform/views/Painter.h"

namespace kx {

// Writes down what a painter was asked to paint, one line each, with places in the window:
//   fill 0,0 375x812 (14,24,60)
//   text 24,40 56x17 "星沙夜局" 14 bold (255,255,255)
//   picture 24,60 40x40 mic_off round 20
// Transparent things, and those outside their clip, are not painted, so they are not written.
class RecordedPainter : public Painter {
 public:
  explicit RecordedPainter(bool dark = false) : m_dark(dark) {}

  const std::vector<std::string>& lines() const { return m_lines; }
  std::string all() const;  // one after another, each with a line break
  // The lines that begin so, such as all texts.
  std::vector<std::string> lines(std::string_view beginning) const;
  bool shows(std::string_view part) const;           // within any line
  bool balanced() const { return m_outer.empty(); }  // every `save` had its `restore`

  // Texts and pictures by the view that painted them, the lowest first. The pieces of one text are one entry.
  struct Seen {
    const ViewCore* view;
    bool isPicture;
    std::string what;  // the text, or the address
    Rect place;        // in the window, as far as it is not cut off
  };
  const std::vector<Seen>& seen() const { return m_seen; }

  void view(const ViewCore& view) override { m_view = &view; }
  void save() override { m_outer.push_back(m_now); }
  void restore() override;
  void shift(Point by) override;
  void turn(const ViewCore::Motion& motion, Size size) override;
  void transform(const Matrix& matrix) override;
  void alpha(double alpha) override { m_now.alpha *= alpha; }
  void clip(const Rect& box, Corners corners) override;

  void fill(const Rect& box, Corners corners, Color color) override;
  void fill(const Rect& box, Corners corners, const Gradient& gradient) override;
  void fill(const Path& path, Color color) override;
  void fill(const Path& path, const Gradient& gradient, const Rect& over) override;
  void stroke(const Path& path, double width, Color color) override;
  void border(const Rect& box, Corners corners, double width, Color color) override;
  void shadow(const Rect& box, Corners corners, const Shadow& shadow) override;
  void picture(Picture& picture, const Rect& box, Corners corners, PictureFit fit, double blur) override;
  void text(const TextLines::Piece& piece, Point origin) override;
  void gradientText(const TextLines::Piece& piece, Point origin, const Gradient& gradient, const Rect& over) override;

 private:
  struct State {
    Matrix matrix;
    Rect clip{-1e9, -1e9, 2e9, 2e9};
    double alpha = 1;
  };
  Rect inWindow(const Rect& box) const;
  bool write(std::string_view what, const Rect& box, std::string more);  // false: nothing of it can be seen
  void see(const TextLines::Piece& piece, Point origin);
  std::string name(Color color) const;
  std::string name(const Gradient& gradient) const;

  const bool m_dark;
  State m_now;
  std::vector<State> m_outer;
  std::vector<std::string> m_lines;
  const ViewCore* m_view = nullptr;
  std::vector<Seen> m_seen;
  struct {
    std::size_t position = 0;  // in `m_seen`
    Point origin;
    int line = 0;
    std::size_t end = 0;  // bytes of the text so far
  } m_lastText;
};

}  // namespace kx
