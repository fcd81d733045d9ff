#pragma once
#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "platform/views/TextTarget.h"

namespace kx {

// A text that is being edited: its caret, its selection, and the limits of what it may hold. Places count bytes, and
// only places where a caret may stand, so that nothing comes between an emoji and its skin tone.
class EditedText {
 public:
  const std::string& text() const { return m_text; }
  std::size_t caret() const { return m_caret; }
  std::size_t begin() const { return std::min(m_caret, m_anchor); }  // of what is selected
  std::size_t end() const { return std::max(m_caret, m_anchor); }
  bool selects() const { return m_caret != m_anchor; }
  std::string selected() const { return m_text.substr(begin(), end() - begin()); }

  // True when the text has changed.
  bool set(std::string_view text);    // all of it; the caret goes to its end
  bool type(std::string_view typed);  // replaces the selection, as far as there is room
  bool erase(EditKey key);            // Backspace or Delete
  bool undo();                        // what was typed or erased last, a word at a time
  bool redo();                        // what was taken back last
  bool maxLength(int characters);     // 0: no limit
  bool singleLine(bool single);
  void digitsOnly(bool digits) { m_digits = digits; }  // for what is typed

  // Where keys lead that don't depend on lines, such as Left, WordLeft and TextStart.
  std::size_t after(EditKey key, bool selecting) const;
  void moveTo(std::size_t at, bool selecting = false);
  void selectAll();

  std::string typable(std::string_view typed) const;  // the part of it that this field accepts at all

 private:
  std::string allowed(std::string_view text) const;
  std::string within(std::string text, int room) const;

  struct Moment {
    std::string text;
    std::size_t caret;
  };
  void remember(bool types, bool goesOn);
  bool goTo(std::vector<Moment>& from, std::vector<Moment>& to);

  std::string m_text;
  std::size_t m_caret = 0, m_anchor = 0;
  std::vector<Moment> m_past, m_future;
  std::size_t m_changedAt = 0;  // where the last change left the caret
  bool m_hasTyped = false;      // it was typed, not erased
  int m_most = 0;
  bool m_single = false, m_digits = false;
};

}  // namespace kx
