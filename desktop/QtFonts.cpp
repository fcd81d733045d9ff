/*
 * Measures texts and shapes them into glyphs, both from one `Face` for each family and weight,
 * which works at a size of 100 pixels only. `advance` gets widths as parts of the font size and
 * multiplies them; `glyphs` shapes with the same face and scales fonts and places to the screen.
 * Faces stay as long as the QtFonts, while widths of whole runs and shaped glyphs are kept only if
 * they were used lately.
 */
#include "desktop/QtFonts.h"

#include <QFont>
#include <QTextLayout>

namespace kx {
namespace {

constexpr int ReferenceSize = 100;  // pixels
// Lines are 1.2 times as high as their font, as everywhere in the pages, with capitals and ideographs in their
// middle. The fonts' own line heights differ widely.
constexpr double Ascent = 0.98, Descent = 0.22;

// Indexed by the value of the weight, so the order must be that of `Weight`. A fifth one would
// need room in `m_systemFaces`, too.
QFont::Weight qtWeight(Weight weight) {
  static constexpr QFont::Weight table[] = {QFont::Normal, QFont::Medium, QFont::DemiBold, QFont::Bold};
  return table[int(weight)];
}

// The families are tried from the front: the one that is asked for, then those for Chinese, then
// emoji.
QFont referenceFont(const Font& font) {
  QFont out;
  QStringList families{"Noto Sans CJK SC", "Noto Sans SC", "Source Han Sans SC", "Noto Color Emoji"};
  if (!font.family.empty()) families.prepend(QString::fromStdString(font.family));
  out.setFamilies(families);
  out.setPixelSize(ReferenceSize);
  out.setWeight(qtWeight(font.weight));
  out.setHintingPreference(QFont::PreferNoHinting);
  out.setStyleStrategy(QFont::StyleStrategy(QFont::PreferAntialias | QFont::NoSubpixelAntialias));
  return out;
}

// One byte of UTF-8 that can be printed, the space included.
bool isLetter(unsigned char lead) { return lead >= 0x20 && lead < 0x7f; }
// From U+4000 to U+9FFF: all as wide as the font is high.
bool isIdeograph(unsigned char lead) { return lead >= 0xe4 && lead <= 0xe9; }

}  // namespace

struct QtFonts::Face {
  // `shapedWidth` uses `reference` and `widths`, so `ideograph` must stay declared after both:
  // members are initialized in the order of their declaration.
  explicit Face(const Font& font) : reference(referenceFont(font)), ideograph(shapedWidth("中")) {}

  // In parts of the font size.
  double width(std::string_view run);
  QList<QGlyphRun> shape(std::string_view run, double* width = nullptr) const;

  QFont reference;

 private:
  RecentTexts<double> widths{8000};
  // By the letter before and the letter itself; 0 means not measured yet. Row 0 is for a letter
  // with none before it, and no letter has that code.
  std::array<std::array<double, 128>, 128> pairs{};
  double ideograph;

  double shapedWidth(std::string_view run) {
    return widths.find(std::string(run), [&] {
      double width = 0;
      shape(run, &width);
      return width / ReferenceSize;
    });
  }
  // What the next letter adds. Pairs of letters may move together.
  double pair(unsigned char before, unsigned char letter) {
    double& kept = pairs[before & 127][letter & 127];
    if (kept != 0) return kept;
    const char both[] = {char(before), char(letter)};
    // If "A" is 0.65 wide and "AV" 1.2, a V after an A adds 0.55, whatever it measures alone.
    return kept = before ? shapedWidth({both, 2}) - shapedWidth({both, 1}) : shapedWidth({both + 1, 1});
  }
};

// Letters and ideographs, which are nearly all there is, add up; anything else is shaped as a whole.
double QtFonts::Face::width(std::string_view run) {
  double sum = 0;
  unsigned char before = 0;
  for (std::size_t at = 0; at < run.size();) {
    const auto lead = static_cast<unsigned char>(run[at]);
    if (isLetter(lead)) {
      sum += pair(before, lead);
      before = lead;
      ++at;
    } else if (isIdeograph(lead)) {
      sum += ideograph;
      before = 0;
      // Each of them takes three bytes. A run that is cut off within one just ends the loop.
      at += 3;
    } else {
      // What has been added up is thrown away: a full-width comma, whose first byte is 0xEF, makes
      // the whole run be shaped.
      return shapedWidth(run);
    }
  }
  return sum;
}

QList<QGlyphRun> QtFonts::Face::shape(std::string_view run, double* width) const {
  QTextLayout layout(QString::fromUtf8(run.data(), qsizetype(run.size())), reference);
  layout.beginLayout();
  QTextLine line = layout.createLine();
  if (line.isValid()) {
    // So wide that the text never breaks into a second line, which nobody would ask for.
    line.setLineWidth(1e7);
    line.setPosition({0, -line.ascent()});
  }
  layout.endLayout();
  if (width) *width = line.isValid() ? line.horizontalAdvance() : 0;
  return layout.glyphRuns();
}

// Here and not in the header, because only here is `Face` complete, and the map of faces must be
// able to delete them.
QtFonts::QtFonts() = default;
QtFonts::~QtFonts() = default;

QtFonts::Face& QtFonts::face(const Font& font) const {
  if (font.family.empty() && m_systemFaces[int(font.weight)]) return *m_systemFaces[int(font.weight)];
  // The weight is always the last character, so no two fonts share a key. The map holds pointers
  // and is never cleared; the plain pointers in `m_systemFaces` stay good when it grows.
  auto& face = m_faces[font.family + char('0' + int(font.weight))];
  if (!face) face = std::make_unique<Face>(font);
  if (font.family.empty()) m_systemFaces[int(font.weight)] = face.get();
  return *face;
}

double QtFonts::advance(std::string_view run, const Font& font) const {
  return run.empty() ? 0 : face(font).width(run) * font.size;
}
double QtFonts::ascent(const Font& font) const { return Ascent * font.size; }
double QtFonts::descent(const Font& font) const { return Descent * font.size; }

// Use the result before the next call: that may move the kept glyphs elsewhere or forget them.
const QList<QGlyphRun>& QtFonts::glyphs(const std::string& text, const Font& font, double pixelsPerPoint) {
  const double size = font.size * pixelsPerPoint;
  std::string key;
  key.reserve(text.size() + font.family.size() + sizeof size + 2);
  // The size has a fixed number of bytes, the weight one, and a zero ends the family, so different
  // requests can't run together into one key.
  key.append(reinterpret_cast<const char*>(&size), sizeof size).append(1, char('0' + int(font.weight)));
  key.append(font.family).append(1, '\0').append(text);
  return m_glyphs.find(key, [&] {
    QList<QGlyphRun> runs = face(font).shape(text);
    for (QGlyphRun& run : runs) {
      QRawFont sized = run.rawFont();
      sized.setPixelSize(size);
      run.setRawFont(sized);
      QList<QPointF> places = run.positions();
      // Font and places must be scaled alike. For 14 points at 2 pixels a point the size is 28,
      // and a glyph at 50 moves to 14.
      for (QPointF& place : places) place *= size / ReferenceSize;
      run.setPositions(places);
    }
    return runs;
  });
}

}  // namespace kx
