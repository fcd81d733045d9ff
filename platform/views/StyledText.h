#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/views/Geometry.h"

namespace kx {

enum class Weight : std::uint8_t { Regular, Medium, Semibold, Bold };

struct Font {
  double size = 14;
  Weight weight = Weight::Regular;
  std::string family;  // empty: the system's
  friend bool operator==(const Font&, const Font&) = default;
};

// Text in runs of their own look, with pictures between them.
class StyledText {
 public:
  struct Run {
    std::string text;     // empty for a picture
    std::string picture;  // address, centred on its line
    Size pictureSize;
    Color color;      // clear: the label's
    double size = 0;  // 0: the label's
    Weight weight = Weight::Regular;
    bool hasWeight = false;
  };
  StyledText() = default;
  StyledText(std::string_view plain) { add(plain); }

  StyledText& add(std::string_view text, Color color = clear(), double size = 0);
  StyledText& add(std::string_view text, Color color, double size, Weight weight);
  StyledText& addPicture(std::string_view address, Size size);
  const std::vector<Run>& runs() const { return m_runs; }
  int length() const;  // characters; a picture counts as one
  bool empty() const { return m_runs.empty(); }
  std::string plain() const;

 private:
  std::vector<Run> m_runs;
};

// What a host knows about its fonts. The platform breaks the lines itself, so that a text has the same lines on every
// host.
class FontMetrics {
 public:
  virtual ~FontMetrics() = default;
  // Asked a few times for each line, with as many characters at once as may fit.
  virtual double advance(std::string_view run, const Font& font) const = 0;
  virtual double ascent(const Font& font) const = 0;
  virtual double descent(const Font& font) const = 0;
};

// A text broken into lines, ready to be painted. Aligned lines stand within the widest one; a painter with a wider box
// shifts them all by `startWithin`.
struct TextLines {
  struct Piece {
    std::string text;  // empty for a picture, and for a line without text
    std::string picture;
    Font font;
    Color color;
    Rect box;             // relative to the text's top left
    double baseline = 0;  // from the text's top
    int line = 0;
    std::uint32_t offset = 0;  // bytes of the whole text before this piece
  };
  std::vector<Piece> pieces;
  Size size;
  int lines = 0;
  bool cut = false;      // something did not fit, and the tail stands in its place
  bool wrapped = false;  // a line ended where the width did
  double brokenAt = 0;   // the width

  // True when the text has the same lines at this width: between the widest line and the width for which it was broken.
  bool serve(double width) const;
  double startWithin(double width, Align align) const;
};

struct TextStyle {
  Font font;
  Color color = black();
  Align align = Align::Start;
  int lines = 1;  // 0: no limit
  double lineSpacing = 0;
  StyledText tail;  // ends a text that was cut; empty: an ellipsis in the look of the text before it
};

// Lines end between full-width characters, though not before closing punctuation or after opening one, at spaces,
// which vanish there, and at "\n". A word longer than a line is split. Nothing fits into no width.
TextLines breakLines(const FontMetrics& metrics, const StyledText& text, const TextStyle& style, double maxWidth);

}  // namespace kx
