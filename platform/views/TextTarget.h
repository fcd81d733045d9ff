#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/views/Geometry.h"

namespace kx {

enum class EditKey : std::uint8_t {
  Left,
  Right,
  Up,
  Down,
  LineStart,
  LineEnd,
  TextStart,
  TextEnd,
  WordLeft,
  WordRight,
  Backspace,
  Delete,
  Return,
  SelectAll,
  Undo,
  Redo,
};

// What a keyboard writes into: the side of a text field that the window's driver sees.
class TextTarget {
 public:
  virtual ~TextTarget() = default;
  virtual void type(std::string_view text) = 0;  // also what was pasted, or chosen from an input method
  // The unfinished text of an input method, with its own caret after so many characters. The field shows it in place of
  // the selection; it isn't part of the text until it is typed. Empty: no unfinished text any more.
  virtual void compose(std::string_view unfinished, int caret) = 0;
  virtual void press(EditKey key, bool selecting = false) = 0;
  virtual std::string selection() const = 0;
  virtual bool isEmpty() const = 0;
  virtual Rect caretInWindow() const = 0;
  virtual bool isNumeric() const = 0;
};

}  // namespace kx
