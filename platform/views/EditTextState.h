#pragma once
// Shared by the parts of a text field: its setters, its typing and its looks.
#include <memory>
#include <optional>

#include "platform/services/Slot.h"
#include "platform/time/Loop.h"
#include "platform/views/CaretPlaces.h"
#include "platform/views/EditedText.h"
#include "platform/views/HostEditText.h"
#include "platform/views/TextTarget.h"

namespace kx {

struct HostEditText::State : TextTarget {
  explicit State(HostEditText& itsView) : view(itsView) {}

  // ---- Called by the keyboard
  void type(std::string_view typed) override;
  void compose(std::string_view unfinished, int caret) override;
  void press(EditKey key, bool selecting) override;
  std::string selection() const override { return edited.selected(); }
  bool isEmpty() const override { return edited.text().empty() && composed.empty(); }
  Rect caretInWindow() const override;
  bool isNumeric() const override { return numeric; }

  void reportChange(bool changed);  // may end the field: nothing of it may be touched afterwards
  void moveCaret(CaretPlaces::Spot spot, bool selecting);
  void pressReturn();

  // ---- Called by touches
  CaretPlaces::Spot spotAt(Point inView) const;
  void drag(const Touch& touch);
  bool scrollBy(double distance);

  // ---- Painting
  // The text with the unfinished text of an input method, broken for a box of this width.
  const TextLines& linesIn(double width) const;
  TextLines placeholderIn(Rect place) const;
  CaretPlaces places() const { return {linesIn(box.width), fonts()}; }
  CaretPlaces::Spot shownCaret() const;
  StyledText shownText() const;
  const FontMetrics& fonts() const;
  double lineHeight() const { return fonts().ascent(style.font) + fonts().descent(style.font); }
  bool holdsOneLine(Rect place) const { return single || place.height < 2 * lineHeight(); }
  double startIn(const TextLines& lines, Rect place) const;
  Point originIn(Rect place) const;  // of the text, scrolled
  Point mostScrolled() const;
  void paint(Painter& painter, Rect place) const;
  void paintCaret(Painter& painter, Point origin) const;

  void lookChanged();  // lines must be broken anew
  void followCaret();
  void showCaretNow();  // it blinks only while the user doesn't type

  HostEditText& view;
  EditedText edited;
  std::string composed;
  std::size_t composedCaret = 0;
  bool endsLine = false;         // the caret, as in CaretPlaces
  std::optional<double> column;  // that Up and Down keep to

  TextStyle style;
  std::string placeholder;
  Color placeholderColor{153, 153, 153};
  Color cursorColor = Color::rgb(0x2F6BFF);
  bool single = false, numeric = false, editable = true;
  ReturnKey returnKey = ReturnKey::Default;
  Slot<const std::string&> onChange;
  Slot<> onReturn;
  Slot<bool> onFocus;

  Rect box;              // for the text, as laid out last
  Point scroll;          // how much of it has left the box at its left and top
  bool follows = false;  // the caret has moved since: the box must show it
  mutable TextLines lines;
  mutable bool isBroken = false;

  struct Drag {
    bool selects;
    Point scrolled;
  };
  Point pressed;
  Point dragStart;
  std::optional<Drag> drags;

  bool focused = false;
  bool wantsFocus = false;
  bool caretOn = false;
  std::unique_ptr<HostTimer> blink;
  Lifetime life;
};

}  // namespace kx
