// How a text field shows its text, its caret and what is selected.
#include <algorithm>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/simulated/FixedFontMetrics.h"
#include "platform/views/EditTextState.h"
#include "platform/views/PageWindow.h"
#include "platform/views/Painter.h"

namespace kx {
namespace {

// The caret is on for this long, then off for as long.
constexpr double BlinkTime = 0.5;

// A text without a character still has a line for the caret.
void addEmptyLine(TextLines& lines, const FontMetrics& fonts, const TextStyle& style) {
  // Gives the empty text the height of one line in the font of the field. The piece has no text,
  // and paint() skips it, but the caret and the layout find a line to stand on.
  TextLines::Piece& piece = lines.pieces.emplace_back();
  piece.font = style.font;
  piece.baseline = fonts.ascent(style.font);
  piece.box.height = piece.baseline + fonts.descent(style.font);
  lines.size = piece.box.size();
  lines.lines = 1;
}

}  // namespace

// A field that has not reached a window yet is measured by a table that is close to most fonts.
const FontMetrics& HostEditText::State::fonts() const {
  // One table serves the fields that have no window. The lines are broken with whatever fonts()
  // gives at the time, so measures may differ once the field is in a window.
  static const FixedFontMetrics usual;
  if (view.window()) return view.window()->page().host().fonts;
  return usual;
}

// Must follow each change of text, style or focus that alters the lines: linesIn() goes on handing
// out the old ones while isBroken is true.
void HostEditText::State::lookChanged() {
  isBroken = false;
  view.layoutChanged();
  view.redraw();
}

// Unfinished text stands in place of the selection without touching the edited text: with "abcd",
// "bc" selected and "XY" being composed, "aXYd" is shown.
StyledText HostEditText::State::shownText() const {
  const std::string_view text = edited.text();
  if (composed.empty()) return StyledText(text);
  return StyledText(text.substr(0, edited.begin())).add(composed).add(text.substr(edited.end()));
}

// Counts bytes in the shown text, not in the edited one: unfinished text that begins at 3 with its
// own caret at 2 puts the caret at 5.
CaretPlaces::Spot HostEditText::State::shownCaret() const {
  if (composed.empty()) return {edited.caret(), endsLine};
  return {edited.begin() + composedCaret, false};
}

// A single line runs on under its caret while somebody writes, and ends in an ellipsis otherwise.
const TextLines& HostEditText::State::linesIn(double width) const {
  // The result refers to the one stored set of lines, so a later call with another width may
  // replace what an earlier caller still holds. The width of the caret is kept free, or it would
  // fall outside the box behind a full line.
  const bool runsOn = single && focused;
  const double room = runsOn ? Unlimited : std::max(0., width - CaretPlaces::Width);
  if (isBroken && lines.serve(room)) return lines;
  TextStyle broken = style;
  broken.lines = single && !focused ? 1 : 0;
  lines = breakLines(fonts(), shownText(), broken, room);
  if (lines.pieces.empty()) addEmptyLine(lines, fonts(), style);
  isBroken = true;
  return lines;
}

// Broken anew at each call and not kept, so it never disturbs the lines that linesIn() has stored.
TextLines HostEditText::State::placeholderIn(Rect place) const {
  TextStyle pale = style;
  pale.color = placeholderColor;
  pale.lines = single || holdsOneLine(place) ? 1 : 0;
  return breakLines(fonts(), StyledText(placeholder), pale, std::max(0., place.width - CaretPlaces::Width));
}

// ---- Places

double HostEditText::State::startIn(const TextLines& shown, Rect place) const {
  // Text wider than its box would start left of it when centred or set to the right; it starts at
  // the edge instead, and scrolling does the rest.
  return std::max(0., shown.startWithin(place.width - CaretPlaces::Width, style.align));
}

// A box for one line holds it in the middle; a higher one is filled from its top.
Point HostEditText::State::originIn(Rect place) const {
  const TextLines& shown = linesIn(place.width);
  const double above = holdsOneLine(place) ? std::max(0., (place.height - shown.size.height) / 2) : 0;
  return Point{place.x + startIn(shown, place), place.y + above} - scroll;
}

// A single line scrolls only sideways, several lines only up and down. Text 300 wide in a box of
// 200 can move by 100 and the width of the caret, so that the caret is seen behind the last
// character.
Point HostEditText::State::mostScrolled() const {
  const TextLines& shown = linesIn(box.width);
  return {single ? std::max(0., shown.size.width + CaretPlaces::Width - box.width) : 0,
          shown.lines > 1 ? std::max(0., shown.size.height - box.height) : 0};
}

// Scrolls no further than needed. In a box 100 wide, a caret from 150 to 152 moves the text from 0
// to 52; going back to 20 then moves it to 20. If the caret is larger than the box, its beginning
// wins.
void HostEditText::State::followCaret() {
  const Rect caret = places().caret(shownCaret()).moved({startIn(linesIn(box.width), box), 0});
  const Point most = mostScrolled();
  const auto shown = [](double scrolled, double begin, double end, double room, double last) {
    return std::clamp(std::min(std::max(scrolled, end - room), begin), 0., last);
  };
  scroll = {shown(scroll.x, caret.x, caret.right(), box.width, most.x),
            shown(scroll.y, caret.y, caret.bottom(), box.height, most.y)};
  view.redraw();
}

Rect HostEditText::State::caretInWindow() const {
  const Rect caret = places().caret(shownCaret()).moved(originIn(box));
  // Both corners are converted, so the size is measured in the window, too, and not just the
  // place.
  const Point corner = view.toWindow(caret.origin()), opposite = view.toWindow({caret.right(), caret.bottom()});
  return {corner.x, corner.y, opposite.x - corner.x, opposite.y - corner.y};
}

// The placeholder counts only while the text is empty. The width stays within what is offered; the
// height may exceed it.
Size HostEditText::measureContent(Size most) {
  const TextLines& text = m_state->linesIn(most.width);
  Size size = text.size;
  if (m_state->edited.text().empty() && !m_state->placeholder.empty()) {
    const Size placeholder = m_state->placeholderIn({0, 0, most.width, most.height}).size;
    size = {std::max(size.width, placeholder.width), std::max(size.height, placeholder.height)};
  }
  return {std::min(size.width + CaretPlaces::Width, most.width), size.height};
}

void HostEditText::placeChildren(Rect box) {
  ViewCore::placeChildren(box);
  State& state = *m_state;
  // The box must be stored first: followCaret() and mostScrolled() measure against it. Without a
  // moved caret the scroll is only brought back within its limits, say from 80 to 30 when the box
  // has grown.
  state.box = box;
  if (std::exchange(state.follows, false)) return state.followCaret();
  const Point most = state.mostScrolled();
  state.scroll = {std::min(state.scroll.x, most.x), std::min(state.scroll.y, most.y)};
}

// ---- Painting

void HostEditText::drawContent(Painter& painter, Rect box) const {
  // Clipping is needed only where text can run out of the box. For a line that scrolls sideways
  // the clip keeps the full height of the view, so only left and right are cut.
  const Point most = m_state->mostScrolled();
  if (most == Point{}) return m_state->paint(painter, box);
  painter.save();
  painter.clip(most.y > 0 ? box : Rect{box.x, 0, box.width, size().height}, {});
  m_state->paint(painter, box);
  painter.restore();
}

// The order makes the layers: the selection lies under the text and the caret over it. The
// placeholder takes its height from the empty line but its own start, as its width decides where
// centred text begins.
void HostEditText::State::paint(Painter& painter, Rect place) const {
  const Point origin = originIn(place);
  if (edited.text().empty() && composed.empty()) {
    const TextLines pale = placeholderIn(place);
    const Point start{place.x + startIn(pale, place), origin.y};
    for (const TextLines::Piece& piece : pale.pieces) painter.text(piece, start);
  }
  if (focused && composed.empty() && edited.selects()) {
    for (const Rect& part : places().boxes(edited.begin(), edited.end()))
      painter.fill(part.moved(origin), {}, cursorColor.withAlpha(0.25));
  }
  for (const TextLines::Piece& piece : linesIn(place.width).pieces) {
    if (!piece.text.empty()) painter.text(piece, origin);
  }
  if (focused) paintCaret(painter, origin);
}

void HostEditText::State::paintCaret(Painter& painter, Point origin) const {
  const CaretPlaces all = places();
  if (!composed.empty()) {
    for (const Rect& part : all.boxes(edited.begin(), edited.begin() + composed.size())) {
      painter.fill(Rect{part.x, part.bottom() - 1, part.width, 1}.moved(origin), {}, style.color);
    }
  }
  // A selection is shown without a caret. Unfinished text covers the selection, so the caret is
  // needed again.
  const bool shows = caretOn && (!edited.selects() || !composed.empty());
  if (shows) painter.fill(all.caret(shownCaret()).moved(origin), {1}, cursorColor);
}

// Starting the timer anew at each key keeps the caret on while somebody types. It relies on blink,
// which focusChanged() makes before it calls this.
void HostEditText::State::showCaretNow() {
  if (!focused) return;
  caretOn = true;
  blink->start([this] {
    caretOn = !caretOn;
    view.redraw();
  });
  view.redraw();
}

// ---- Focus

void HostEditText::focusChanged(bool focused) {
  State& state = *m_state;
  if (state.focused == focused) return;  // a handler may have taken the field out of its window meanwhile
  state.focused = focused;
  // Unfinished text is dropped when the focus comes or goes, not typed.
  state.composed.clear();
  state.follows = focused;
  if (focused) state.blink = std::make_unique<HostTimer>(window()->page().loop(), BlinkTime);
  if (!focused) {
    state.blink.reset();
    // Without focus the line is cut to the width of the box and has to be read from its start.
    state.scroll.x = 0;
  }
  state.showCaretNow();
  state.lookChanged();
  // Comes last, when the state is complete, as the handler may change the field or take it away.
  state.onFocus.fire(focused);
}

}  // namespace kx
