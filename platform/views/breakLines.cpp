/*
 * Breaks a styled text into lines no wider than asked and gives each piece its box and baseline.
 * breakLines answers an empty text or a missing width itself, tries asOneLine for a short single
 * run, and leaves the rest to Breaker. Breaker flattens the runs into one array of characters,
 * finds each line by measuring, and steps back to a place where the text may be divided. Both ways
 * feed a Page: pieces are put first, endLine then settles their heights, and finish aligns the
 * lines once the widest is known.
 */
#include <algorithm>
#include <cmath>

#include "platform/views/Characters.h"
#include "platform/views/StyledText.h"

namespace kx {
namespace {

// Layout adds and subtracts paddings; what it loses on the way, or a hair more, never cuts a text.
constexpr double LineSlack = 0.5;
// Gives a picture one place in the array of characters, though its run has no bytes of text.
constexpr char32_t PictureCode = 0xFFFC;

// With 20 to spare a line moves by 0, 10 or 20 for start, center and end.
double shiftIn(double room, Align align) { return align == Align::Center ? room / 2 : align == Align::End ? room : 0; }

// A run of the text, with all that was left open taken from the label's own style.
struct Look {
  // Not owned: the text or tail it points into has to outlive the look. Null only until tailAfter
  // gives the look its ellipsis.
  const StyledText::Run* run;
  Font font;
  Color color;
  double ascent = 0, descent = 0;
  std::uint32_t begin = 0, end = 0;  // characters of the whole text
  double each = 0;                   // the average width of those measured last
  bool isPicture() const { return run && run->text.empty(); }
};

// A size of 0, an unset weight and a clear color count as left open. Pictures return before
// anything is measured, so their ascent and descent stay 0 and don't move the baseline of the
// texts beside them.
Look lookOf(const FontMetrics& metrics, const StyledText::Run* run, const TextStyle& style) {
  Look look{run, style.font, style.color};
  if (run && run->size > 0) look.font.size = run->size;
  if (run && run->hasWeight) look.font.weight = run->weight;
  if (run && !run->color.isClear()) look.color = run->color;
  if (look.isPicture()) return look;
  // Only a first guess; fitInLook replaces it after its first measurement.
  look.each = look.font.size / 2;
  look.ascent = metrics.ascent(look.font);
  look.descent = metrics.descent(look.font);
  return look;
}

// Puts pieces on lines and lines under one another.
class Page {
 public:
  Page(const TextStyle& style, double width) : m_style(style) { m_lines.brokenAt = width; }

  // Until endLine the box lies at y = 0 and the baseline counts from the top of the piece, as
  // neither is known before the highest piece of the line is. The offset is in bytes of the whole
  // text.
  void put(const Look& look, std::string_view text, double width, std::size_t offset) {
    TextLines::Piece& piece = m_lines.pieces.emplace_back();
    piece.text = text;
    piece.font = look.font;
    piece.color = look.color;
    piece.line = m_lines.lines;
    piece.offset = std::uint32_t(offset);
    piece.box = {m_x, 0, width, look.ascent + look.descent};
    piece.baseline = look.ascent;
    if (look.isPicture()) {
      piece.picture = look.run->picture;
      piece.box.height = look.run->pictureSize.height;
      m_pictures = std::max(m_pictures, piece.box.height);
    }
    m_x += width;
    m_ascent = std::max(m_ascent, look.ascent);
    m_descent = std::max(m_descent, look.descent);
  }

  // Texts share a baseline; pictures are centred on the line and may make it higher.
  void endLine() {
    const double top = m_lines.lines ? m_lines.size.height + m_style.lineSpacing : 0;
    const double height = std::max(m_ascent + m_descent, m_pictures);
    // With ascent 9.5, descent 2.5 and a picture 20 high, the line is 20 high and its baseline at
    // (20 - 12) / 2 + 9.5 = 13.5; text boxes then begin at 4 and the picture at 0.
    const double baseline = top + (height - m_ascent - m_descent) / 2 + m_ascent;
    for (std::size_t i = m_firstPiece; i < m_lines.pieces.size(); ++i) {
      TextLines::Piece& piece = m_lines.pieces[i];
      // Reads the piece's own ascent from `baseline`, so it has to come before the next line
      // overwrites that with the common one.
      piece.box.y = piece.picture.empty() ? baseline - piece.baseline : top + (height - piece.box.height) / 2;
      piece.baseline = baseline;
    }
    m_lines.size = {std::max(m_lines.size.width, m_x), top + height};
    ++m_lines.lines;
    m_firstPiece = m_lines.pieces.size();
    m_x = m_ascent = m_descent = m_pictures = 0;
  }

  // Moves the lines out, so a page can be finished only once.
  TextLines finish(bool cut, bool wrapped) {
    m_lines.cut = cut;
    m_lines.wrapped = wrapped;
    auto& pieces = m_lines.pieces;
    for (std::size_t last = pieces.size(), first; last > 0; last = first) {
      // The last piece of a line tells where the line ends, so the shift is worked out before the
      // pieces of that line move. The loop goes from the last line to the first.
      const double shift = shiftIn(m_lines.size.width - pieces[last - 1].box.right(), m_style.align);
      for (first = last; first > 0 && pieces[first - 1].line == pieces[last - 1].line;) pieces[--first].box.x += shift;
    }
    return std::move(m_lines);
  }

 private:
  const TextStyle& m_style;
  TextLines m_lines;
  std::size_t m_firstPiece = 0;
  double m_x = 0, m_ascent = 0, m_descent = 0, m_pictures = 0;
};

// Good for one call of run: the page, the remembered paragraph end and the remembered width only
// go forward with the text.
class Breaker {
 public:
  Breaker(const FontMetrics& metrics, const StyledText& text, const TextStyle& style, double width)
      : m_metrics(metrics), m_style(style), m_width(width), m_page(style, width) {
    for (const StyledText::Run& run : text.runs()) read(run);
    // Every search for a paragraph end stops here at the latest, and textOf can read an end offset
    // for the very last character.
    m_characters.push_back({U'\n', m_bytes});
  }

  // A limit of 0 never equals the line count, which starts at 1, and so means no limit. A text
  // that ends with "\n" gets an empty last line, because the closing newline still stands behind
  // it.
  TextLines run() {
    std::size_t at = 0;
    bool wrapped = false;
    for (int line = 1; at < m_characters.size(); ++line) {
      const Line next = take(at);
      // On the last line allowed, white space that is left over doesn't count as cut.
      const bool last = line == m_style.lines, cut = last && showsMore(next.next);
      if (cut) {
        putCut(at);
      } else {
        put(at, next.end);
      }
      m_page.endLine();
      if (last) return m_page.finish(cut, wrapped || next.wrapped);
      wrapped = wrapped || next.wrapped;
      at = next.next;
    }
    return m_page.finish(false, wrapped);
  }

 private:
  struct Place {
    char32_t code;
    std::uint32_t offset;
  };
  struct Line {
    std::size_t end, next;  // what is seen ends before what the next line begins with
    bool wrapped;
  };

  std::size_t size() const { return m_characters.size() - 1; }
  char32_t code(std::size_t at) const { return m_characters[at].code; }

  // Offsets go on from run to run: "第", "7" and "天" begin at bytes 0, 3 and 4. A picture adds a
  // character but no bytes.
  void read(const StyledText::Run& run) {
    Look look = lookOf(m_metrics, &run, m_style);
    look.begin = std::uint32_t(m_characters.size());
    if (look.isPicture()) m_characters.push_back({PictureCode, m_bytes});
    m_characters.reserve(m_characters.size() + run.text.size() + 1);
    for (std::size_t at = 0; at < run.text.size();) {
      const Character character = characterAt(run.text, at);
      m_characters.push_back({character.code, m_bytes + std::uint32_t(at)});
      at += std::size_t(character.bytes);
    }
    m_bytes += std::uint32_t(run.text.size());
    look.end = std::uint32_t(m_characters.size());
    m_looks.push_back(look);
  }

  // The first look that ends behind `at`. The closing newline belongs to no run and takes the last
  // look. The reference is writable because fitInLook keeps its average there.
  Look& lookAt(std::size_t at) {
    auto look =
        std::upper_bound(m_looks.begin(), m_looks.end(), at, [](std::size_t i, const Look& l) { return i < l.end; });
    return look == m_looks.end() ? m_looks.back() : *look;
  }

  // Both ends must lie in the same run. Offsets count from the start of the whole text, so that of
  // the run's first character is taken off.
  std::string_view textOf(const Look& look, std::size_t begin, std::size_t end) const {
    const std::size_t first = m_characters[begin].offset;
    return std::string_view(look.run->text)
        .substr(first - m_characters[look.begin].offset, m_characters[end].offset - first);
  }

  // Remembers the last answer that mattered: what was found to fit is asked for again when it is put on its line.
  double widthOf(const Look& look, std::size_t begin, std::size_t end) {
    if (look.isPicture()) return look.run->pictureSize.width;
    if (begin == end) return 0;
    // Positions count over the whole text, so they also tell runs apart.
    if (begin == m_known.begin && end == m_known.end) return m_known.width;
    return m_metrics.advance(textOf(look, begin, end), look.font);
  }

  // The first character that finds no room. Guesses by the average width so far: a text that fits is measured once,
  // a line that is too long about three times, however many characters it has.
  std::size_t fitInLook(Look& look, std::size_t begin, std::size_t end, double& room) {
    // Up to `fits` there is room, up to `tooFar` there is none, and the loop ends when they are
    // neighbours. Seven characters 10 wide, room 30.5, first average 5: six are too wide, three
    // fit, four don't, so 3 is returned and 0.5 of the room is left.
    std::size_t fits = begin, tooFar = end + 1;
    double used = 0;
    while (fits + 1 < tooFar) {
      // At least one character further, even with negative room, and short of what is known to be
      // too far, so each measurement narrows the gap.
      const double more = std::clamp((room - used) / look.each, 1., double(tooFar - 1 - fits));
      const std::size_t guess = fits + std::size_t(more);
      const double width = widthOf(look, begin, guess);
      if (width <= room) {
        fits = guess;
        used = width;
        m_known = {begin, guess, width};
      } else {
        tooFar = guess;
      }
      // The lower bound keeps the next division possible after characters without any width.
      look.each = std::max(width / double(guess - begin), 0.01);
    }
    room -= used;
    return fits;
  }

  // Goes through the runs with one shared room, so the slack is granted once a line and not once a
  // run.
  std::size_t fit(std::size_t at, std::size_t end, double width) {
    for (double room = width + LineSlack; at < end;) {
      Look& look = lookAt(at);
      const std::size_t stop = std::min<std::size_t>(end, look.end);
      at = fitInLook(look, at, stop, room);
      if (at < stop) return at;
    }
    return end;
  }

  std::size_t paragraphEnd(std::size_t at) {
    // Lines are asked for in order, so an end that is not behind `at` still holds, and a long
    // paragraph isn't searched again for each of its lines. 0 stands for not searched yet.
    if (m_paragraphEnd < at || m_paragraphEnd == 0) {
      for (m_paragraphEnd = at; code(m_paragraphEnd) != U'\n';) ++m_paragraphEnd;
    }
    return m_paragraphEnd;
  }

  Line take(std::size_t at) {
    const std::size_t end = paragraphEnd(at);
    const std::size_t full = fit(at, end, m_width);
    // `end` is the newline itself, so the next line begins one behind it.
    if (full == end) return {withoutReturn(at, end), end + 1, false};
    std::size_t next = full;
    while (next < end && isSpace(code(next))) ++next;
    if (next == end) return {full, end + 1, false};  // only spaces hang over
    // Spaces at the break have already moved `next` past them. "hello   world" with room for six
    // characters: next is 8, and the line is seen up to 5.
    if (next == full) next = breakBefore(at, full);
    return {withoutSpaces(at, next), next, true};
  }

  // Most texts need no look at single characters.
  bool mayDivide(std::size_t at, Division division) {
    // Worked out once for the whole text and kept for the lines that follow.
    if (m_divisions.empty()) {
      std::u32string codes;
      codes.reserve(size());
      for (std::size_t i = 0; i < size(); ++i) codes += code(i);
      m_divisions = divisionsOf(codes);
    }
    return m_divisions[at] & division;
  }

  // Stops short of `at`: a break there would give an empty line, and run would never get on.
  std::size_t breakBefore(std::size_t at, std::size_t full) {
    for (std::size_t i = full; i > at; --i) {
      if (mayDivide(i, LineEnd)) return i;
    }
    return wholeCharacters(at, full);
  }

  // A word longer than the line is split, though never within what is seen as one character.
  std::size_t wholeCharacters(std::size_t at, std::size_t full) {
    // If no whole character fits, one is taken all the same. With room for two of the five codes
    // of a joined emoji, the way back ends at `at`, and the way forward takes all five.
    if (const std::size_t end = backToStop(at, full); end > at) return end;
    std::size_t end = std::max(full, at + 1);
    while (end < size() && !mayDivide(end, CaretStop)) ++end;
    return end;
  }
  std::size_t backToStop(std::size_t at, std::size_t end) {
    while (end > at && !mayDivide(end, CaretStop)) --end;
    return end;
  }

  std::size_t withoutSpaces(std::size_t at, std::size_t end) const {
    while (end > at && isSpace(code(end - 1))) --end;
    return end;
  }
  // Keeps the "\r" of a "\r\n" out of the piece.
  std::size_t withoutReturn(std::size_t at, std::size_t end) const {
    return end > at && code(end - 1) == U'\r' ? end - 1 : end;
  }

  bool showsMore(std::size_t at) const {
    // Behind the last paragraph `at` is one more than size(), hence the limit.
    return std::any_of(m_characters.begin() + std::ptrdiff_t(std::min(at, size())), m_characters.end(),
                       [](const Place& place) { return !isSpace(place.code); });
  }

  void put(std::size_t at, std::size_t end) {
    // An empty line gets a piece without text, which gives the line its height and its place in
    // the text.
    if (at == end) m_page.put(lookAt(at), "", 0, m_characters[at].offset);
    while (at < end) {
      const Look& look = lookAt(at);
      const std::size_t stop = std::min<std::size_t>(end, look.end);
      m_page.put(look, look.isPicture() ? "" : textOf(look, at, stop), widthOf(look, at, stop),
                 m_characters[at].offset);
      at = stop;
    }
  }

  // The last line that is allowed: the tail behind as many characters as leave room for it.
  void putCut(std::size_t at) {
    const std::size_t end = paragraphEnd(at);
    // The tail looks like the last character the full line would have had; if none fits, like the
    // first one.
    const std::vector<Look> tail = tailAfter(lookAt(std::max(at + 1, fit(at, end, m_width)) - 1));
    double room = m_width;
    for (const Look& look : tail) room -= widthOfAll(look);
    // Unlike a wrapped line this may end inside a word, though not inside a whole character.
    // Spaces go last: "hello " becomes "hello".
    const std::size_t last = withoutSpaces(at, backToStop(at, fit(at, end, room)));
    if (last > at) put(at, last);
    // The tail is no part of the text, so its offset is the end of the text.
    for (const Look& look : tail) m_page.put(look, look.run->text, widthOfAll(look), m_bytes);
  }

  std::vector<Look> tailAfter(const Look& text) const {
    // Static, as the looks returned point to its run.
    static const StyledText Ellipsis("…");
    std::vector<Look> tail;
    for (const StyledText::Run& run : m_style.tail.runs()) tail.push_back(lookOf(m_metrics, &run, m_style));
    if (!tail.empty()) return tail;
    // A picture has no font of its own to lend, so the ellipsis then takes the label's.
    tail.push_back(text.isPicture() ? lookOf(m_metrics, nullptr, m_style) : text);
    tail[0].run = &Ellipsis.runs()[0];
    return tail;
  }

  // For tails, which have no place in m_characters and so can't go through widthOf.
  double widthOfAll(const Look& look) const {
    return look.isPicture() ? look.run->pictureSize.width : m_metrics.advance(look.run->text, look.font);
  }

  const FontMetrics& m_metrics;
  const TextStyle& m_style;
  const double m_width;
  Page m_page;
  // In the order of the text, which the search in lookAt relies on.
  std::vector<Look> m_looks;
  std::vector<Place> m_characters;        // and one "\n" that ends the last paragraph
  std::vector<std::uint8_t> m_divisions;  // of all characters, once it is asked for
  std::uint32_t m_bytes = 0;
  std::size_t m_paragraphEnd = 0;
  struct {
    std::size_t begin = 0, end = 0;
    double width = 0;
  } m_known;
};

// Most labels hold a few words that fit: one measurement, and no look at single characters.
TextLines asOneLine(const FontMetrics& metrics, const StyledText& text, const TextStyle& style, double width) {
  constexpr std::size_t FewWords = 96;
  const StyledText::Run& run = text.runs()[0];
  // A result without lines sends breakLines on to Breaker. The limit is in bytes: 96 hold 32
  // Chinese characters.
  if (text.runs().size() > 1 || run.text.empty() || run.text.size() > FewWords) return {};
  if (run.text.find('\n') != run.text.npos) return {};
  const Look look = lookOf(metrics, &run, style);
  const double needs = metrics.advance(run.text, look.font);
  if (needs > width + LineSlack) return {};
  Page page(style, width);
  page.put(look, run.text, needs, 0);
  page.endLine();
  return page.finish(false, false);
}

}  // namespace

bool TextLines::serve(double width) const {
  if (width == brokenAt) return true;
  // A narrower width changes nothing while the widest line still fits; a wider one might take in
  // more once something was wrapped or cut. "hello big world" with 5 a character, broken at 48,
  // has a widest line of 45 and serves 45 to 48, but not 50.
  return width + LineSlack >= size.width && (width <= brokenAt || (!wrapped && !cut));
}

// For the block of lines as a whole; within it each line is already aligned to the widest.
double TextLines::startWithin(double width, Align align) const { return shiftIn(width - size.width, align); }

TextLines breakLines(const FontMetrics& metrics, const StyledText& text, const TextStyle& style, double maxWidth) {
  if (text.empty() || maxWidth <= 0) {
    TextLines none;
    none.brokenAt = maxWidth;
    // Keeps serve from accepting a wider width, at which the text would have lines. An empty text
    // stays the same at all of them.
    none.wrapped = !text.empty();
    return none;
  }
  TextLines lines = asOneLine(metrics, text, style, maxWidth);
  return lines.lines ? lines : Breaker(metrics, text, style, maxWidth).run();
}

}  // namespace kx
