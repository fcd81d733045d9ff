/*
 * Shows styled text with pictures among the words. Setters that can change the size go through
 * `textChanged()`, which drops the broken lines, looks up the pictures and asks for layout and
 * painting. Measuring and drawing both take their lines from `broken()`, which breaks the text
 * again only when it must. Pictures and real fonts need a window, so entering one starts all of
 * this afresh.
 */
#include "platform/views/HostLabel.h"

#include <algorithm>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostEmotes.h"
#include "platform/simulated/FixedFontMetrics.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"
#include "platform/views/Painter.h"

namespace kx {

struct HostLabel::Pictures {
  StyledText text;  // with pictures in the place of emote codes
  std::vector<std::pair<std::string, PicturePtr>> found;
  // Guards the callbacks of pictures still loading; a new text replaces the whole struct, and the
  // callbacks for the old one end with it.
  Lifetime life;
};

void HostLabel::textChanged() {
  m_isBroken = false;
  findPictures();
  layoutChanged();
  redraw();
}

// They are kept while the text is, and painted when they have come; their places are known before.
void HostLabel::findPictures() {
  // Held until the end of the function, so that a picture used by both the old and the new text
  // still has an owner while it is looked up again.
  const auto before = std::exchange(m_pictures, nullptr);
  const auto isPicture = [](const StyledText::Run& run) { return run.text.empty(); };
  const auto have = [&](const StyledText& text) {
    return std::any_of(text.runs().begin(), text.runs().end(), isPicture);
  };
  if (!window() || !(m_emotes || have(m_text) || have(m_style.tail))) return;
  m_pictures = std::make_shared<Pictures>();
  m_pictures->text = m_emotes ? withEmotes() : m_text;
  for (const StyledText* text : {&m_pictures->text, &m_style.tail}) {
    for (const StyledText::Run& run : text->runs()) {
      if (!isPicture(run)) continue;
      const PicturePtr picture = window()->page().host().pictures.find(run.picture);
      m_pictures->found.emplace_back(run.picture, picture);
      if (picture->state == Picture::Loading)
        picture->whenSettled.push_back(m_pictures->life.guard([this] { redraw(); }));
    }
  }
}

HostLabel& HostLabel::text(std::string_view text) {
  const auto& runs = m_text.runs();
  // Only a single run with no colour, size or weight of its own equals a plain text; an empty text
  // has no runs at all.
  const bool same = runs.empty() ? text.empty()
                                 : runs.size() == 1 && runs[0].text == text && runs[0].color.isClear() &&
                                       runs[0].size == 0 && !runs[0].hasWeight;
  if (!same) this->text(text.empty() ? StyledText() : StyledText(text));
  return *this;
}

HostLabel& HostLabel::text(StyledText text) {
  m_text = std::move(text);
  textChanged();
  return *this;
}

HostLabel& HostLabel::color(Color color) {
  if (m_style.color == color) return *this;
  m_style.color = color;
  // The broken pieces carry their colours, so they are made anew, but no size changes and layout
  // can stay.
  m_isBroken = false;
  redraw();
  return *this;
}

HostLabel& HostLabel::font(double size, Weight weight, std::string_view family) {
  m_style.font = {size, weight, std::string(family)};
  textChanged();
  return *this;
}

HostLabel& HostLabel::align(Align align) {
  m_style.align = align;
  textChanged();
  return *this;
}

HostLabel& HostLabel::lines(int most) {
  m_style.lines = most;
  textChanged();
  return *this;
}

HostLabel& HostLabel::lineSpacing(double points) {
  m_style.lineSpacing = points;
  textChanged();
  return *this;
}

HostLabel& HostLabel::foldTail(StyledText tail) {
  m_style.tail = std::move(tail);
  textChanged();
  return *this;
}

HostLabel& HostLabel::gradientText(std::vector<Color> colors) {
  m_gradient = std::move(colors);
  redraw();
  return *this;
}

HostLabel& HostLabel::emotes(bool shown) {
  m_emotes = shown;
  textChanged();
  return *this;
}

std::string HostLabel::shownText() const { return m_text.plain(); }

// A label that has not reached a window yet is measured by a table that is close to most fonts.
const FontMetrics& HostLabel::fonts() const {
  static const FixedFontMetrics usual;
  if (window()) return window()->page().host().fonts;
  return usual;
}

const TextLines& HostLabel::broken(double width) const {
  // Lines broken for one width may serve another, so measuring and then drawing need not break the
  // text twice.
  if (!m_isBroken || !m_lines.serve(width)) {
    m_lines = breakLines(fonts(), m_pictures ? m_pictures->text : m_text, m_style, width);
  }
  m_isBroken = true;
  return m_lines;
}

// "[smile]" becomes the face of that name, where the app has one.
StyledText HostLabel::withEmotes() const {
  // Needs a window; `findPictures()` has made sure of it.
  const auto& icon = window()->page().host().emotes.icon;
  if (!icon) return m_text;
  StyledText shown;
  for (const StyledText::Run& run : m_text.runs()) {
    const auto addText = [&](std::string_view text) {
      if (text.empty()) return;
      if (run.hasWeight) {
        shown.add(text, run.color, run.size, run.weight);
      } else {
        shown.add(text, run.color, run.size);
      }
    };
    if (run.text.empty()) {
      shown.addPicture(run.picture, run.pictureSize);
      continue;
    }
    const std::string_view text = run.text;
    std::size_t done = 0;
    // Takes "a[x]b[y]" where only x is known: "a" is added, then the picture, and `done` moves
    // behind the bracket. The code of y is refused and left in place, so the rest is added as
    // "b[y]". After a refusal the search goes on right behind that opening bracket, so in "[[x]"
    // the inner code is still found.
    for (std::size_t open = text.find('['); open != text.npos; open = text.find('[', open + 1)) {
      const std::size_t close = text.find(']', open);
      if (close == text.npos) break;
      // The app names a picture by setting it on a view, so one is made for each code just to read
      // its address.
      const Ref<HostImageView> face = makeRef<HostImageView>();
      if (!icon(*face, text.substr(open, close + 1 - open))) continue;
      addText(text.substr(done, open - done));
      // A run without a size of its own takes the label's: a font of 10 gives a face of 13 by 13.
      const double side = (run.size > 0 ? run.size : m_style.font.size) * 1.3;
      shown.addPicture(face->address(), {side, side});
      done = close + 1;
      open = close;
    }
    addText(text.substr(done));
  }
  return shown;
}

Size HostLabel::measureContent(Size most) { return broken(most.width).size; }

void HostLabel::drawContent(Painter& painter, Rect box) const {
  const TextLines& lines = broken(box.width);
  const double free = box.height - lines.size.height;  // several lines that are too high begin at the top
  // A single line that is too high stays centred and sticks out on both sides: 24 in a box of 20
  // begins at -2.
  const Point origin{box.x + lines.startWithin(box.width, m_style.align),
                     box.y + (lines.lines > 1 ? std::max(0., free) : free) / 2};
  // The gradient spans the whole text, not each piece by itself.
  const Rect over{origin.x, origin.y, lines.size.width, lines.size.height};
  for (const TextLines::Piece& piece : lines.pieces) {
    if (!piece.picture.empty()) {
      // The search result is used unchecked: every picture in the lines, from the text or the
      // tail, must have been listed by `findPictures()`.
      const auto& known = m_pictures->found;
      const auto picture =
          std::find_if(known.begin(), known.end(), [&](const auto& each) { return each.first == piece.picture; });
      painter.picture(*picture->second, piece.box.moved(origin), {}, PictureFit::Fit, 0);
    } else if (!m_gradient.empty()) {
      painter.gradientText(piece, origin, {m_gradient, Gradient::LeftToRight}, over);
    } else if (!piece.text.empty()) {
      painter.text(piece, origin);
    }
  }
}

}  // namespace kx
