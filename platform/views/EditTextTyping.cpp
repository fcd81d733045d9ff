// What keys, input methods and fingers do to a text field.
#include <algorithm>
#include <cmath>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/values/Text.h"
#include "platform/views/EditTextState.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"
#include "platform/views/ViewBackend.h"
#include "platform/views/WindowTouch.h"

namespace kx {

using Spot = CaretPlaces::Spot;

// Common end of whatever may alter the text. Even when nothing changed, unfinished text has been
// dropped, so the lines are broken anew before the early return.
void HostEditText::State::reportChange(bool changed) {
  composed.clear();
  column.reset();
  endsLine = false;
  follows = focused;  // what code writes is read from its start
  showCaretNow();
  lookChanged();
  if (!changed) return;
  // The handler gets a copy, which stays valid if it sets another text or ends the field while
  // still reading.
  const std::string now = edited.text();
  onChange.fire(now);
}

void HostEditText::State::type(std::string_view typed) { reportChange(edited.type(typed)); }

// Unfinished text stays out of the edited text and its undo steps until type() brings the final
// one. The caret arrives in characters and is kept in bytes: 1 in "你好" becomes 3.
void HostEditText::State::compose(std::string_view unfinished, int caret) {
  composed = edited.typable(unfinished);
  composedCaret = firstCharacters(composed, caret).size();
  follows = true;
  showCaretNow();
  lookChanged();
}

void HostEditText::State::press(EditKey key, bool selecting) {
  const Spot caret{edited.caret(), endsLine};
  switch (key) {
    case EditKey::Left:
    case EditKey::Right:
    case EditKey::WordLeft:
    case EditKey::WordRight:
    case EditKey::TextStart:
    case EditKey::TextEnd: return moveCaret({edited.after(key, selecting)}, selecting);
    case EditKey::LineStart: return moveCaret(places().lineStart(caret), selecting);
    case EditKey::LineEnd: return moveCaret(places().lineEnd(caret), selecting);
    case EditKey::Up:
    case EditKey::Down: {
      // moveCaret() clears the column, so it is set again afterwards. Going down from x = 120
      // through a line only 40 wide thus comes back to 120 on the next long line.
      const double x = column.value_or(places().caret(caret).x);
      moveCaret(places().onLine(caret, key == EditKey::Up ? -1 : 1, x), selecting);
      column = x;
      return;
    }
    case EditKey::Backspace:
    case EditKey::Delete: return reportChange(edited.erase(key));
    case EditKey::Undo: return reportChange(edited.undo());
    case EditKey::Redo: return reportChange(edited.redo());
    case EditKey::Return: return pressReturn();
    case EditKey::SelectAll: edited.selectAll(); return view.redraw();
  }
}

// A question that has come above the field is answered first: nothing is sent behind it. What only plays there for a
// moment has nothing to tap, and asks nothing.
void HostEditText::State::pressReturn() {
  // Only a field of several lines with the default key takes Return as text; otherwise it is
  // reported to the handler.
  if (returnKey == ReturnKey::Default && !single) return type("\n");
  PageWindow* const window = view.window();
  // Being covered is judged at the middle of the field: covered means that a touch there would go
  // to another view.
  const bool isCovered = window && ViewBackend::takerAt(*window, view.frameInWindow().center()) != &view;
  const HostView* const above = isCovered ? ViewBackend::backTakerIn(*window, &view) : nullptr;
  if (above && above != &view && ViewBackend::hearsWithin(*above)) return;
  if (window) window->page().host().lastTap.acted();
  if (returnKey == ReturnKey::Done) view.hideKeyboard();
  // Nothing may follow this call, as the handler may close what the field stands in.
  onReturn.fire();
}

// Unfinished text is given up first, so that the caret moves in the edited text alone. The view
// scrolls at once, using the box of the last layout.
void HostEditText::State::moveCaret(Spot spot, bool selecting) {
  if (!composed.empty()) compose("", 0);
  edited.moveTo(spot.at, selecting);
  endsLine = spot.endsLine;
  column.reset();
  showCaretNow();
  followCaret();
}

// ---- Fingers

Spot HostEditText::State::spotAt(Point inView) const { return places().nearest(inView - originIn(box)); }

// A tap is a finger lifted less than the slop from where it came down. A field that isn't editable
// takes neither focus nor caret from it.
void HostEditText::touched(const Touch& touch) {
  if (touch.phase == Touch::Begin) m_state->pressed = touch.at;
  const Point way = touch.at - m_state->pressed;
  const bool isTap = touch.phase == Touch::End && std::hypot(way.x, way.y) < WindowTouch::DragSlop;
  if (!isTap || !m_state->editable) return;
  const Spot spot = m_state->spotAt(touch.at);  // before the focus changes how a long line is shown
  showKeyboard();
  m_state->moveCaret(spot, false);
}

// Sideways drags select and need focus and some text. Up and down, the field wants the drag only
// while text is hidden on that side; at either end it declines.
bool HostEditText::wantsDrag(Point moved) const {
  const State& state = *m_state;
  if (std::abs(moved.x) > std::abs(moved.y)) return state.focused && !state.edited.text().empty();
  return moved.y < 0 ? state.scroll.y < state.mostScrolled().y : state.scroll.y > 0;
}

void HostEditText::dragged(const Touch& touch) { m_state->drag(touch); }

void HostEditText::State::drag(const Touch& touch) {
  if (touch.phase == Touch::Begin) {
    dragStart = touch.at;
    return drags.reset();
  }
  if (touch.phase != Touch::Move) return;
  const Point way = touch.at - dragStart;
  // The first move decides between selecting and scrolling, and this holds until the next finger
  // comes down, even if it changes direction.
  if (!drags) {
    drags = Drag{std::abs(way.x) > std::abs(way.y), scroll};
    if (drags->selects) moveCaret(spotAt(dragStart), false);
  }
  if (drags->selects) return moveCaret(spotAt(touch.at), true);
  // Counts from the scroll at the start, so steps don't add up errors: begun at 50 with the finger
  // 30 higher, the goal is 80; if 70 is reached already, 10 remain.
  scrollBy(drags->scrolled.y - way.y - scroll.y);
}

bool HostEditText::wheeled(Point delta) { return m_state->scrollBy(delta.y); }

// Tells whether anything moved: from 90 with a limit of 100, a distance of 30 gives 100 and true,
// and the next one false.
bool HostEditText::State::scrollBy(double distance) {
  const double before = scroll.y;
  scroll.y = std::clamp(before + distance, 0., mostScrolled().y);
  view.redraw();
  return scroll.y != before;
}

}  // namespace kx
