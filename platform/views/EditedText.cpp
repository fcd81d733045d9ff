/*
 * Holds the text of a field with its caret and selection, and keeps both valid through typing,
 * erasing, undo and moves by key. Places are byte offsets; the selection runs between m_anchor and
 * m_caret, and the two are equal when nothing is selected. New text is filtered, cut to the
 * allowed length and put in place of the selection. Before typing or erasing alters the text,
 * remember() stores the old one, and undo and redo pass such moments between two lists.
 */
#include "platform/views/EditedText.h"

#include <algorithm>
#include <utility>

#include "platform/values/Text.h"
#include "platform/views/Characters.h"

namespace kx {
namespace {

// Words are runs of one kind, so "abc中文" is two words.
enum class Kind { Space, Mark, Wide, Narrow };

Kind kindOf(char32_t code) {
  if (isSpace(code)) return Kind::Space;
  // Setting bit 32 turns 'A' into 'a', so one range covers both cases. An ASCII character that is
  // neither letter nor digit is a mark, the underscore included.
  const bool ascii = code < 0x80, letter = (code | 32) >= 'a' && (code | 32) <= 'z', digit = code >= '0' && code <= '9';
  if (ascii ? !letter && !digit : (code >= 0x3001 && code <= 0x303F) || (code >= 0xFF01 && code <= 0xFF0F))
    return Kind::Mark;
  return isFullWidth(code) ? Kind::Wide : Kind::Narrow;
}

// Skips spaces, then one run of a kind. In "ab, cd" it stops at 2, 3 and 6. The end is checked
// before each look at a character.
std::size_t nextWord(std::string_view text, std::size_t at) {
  const auto kind = [&] { return kindOf(characterAt(text, at).code); };
  while (at < text.size() && kind() == Kind::Space) at = nextStop(text, at);
  if (at == text.size()) return at;
  for (const Kind word = kind(); at < text.size() && kind() == word;) at = nextStop(text, at);
  return at;
}

// Looks at the character before the place, so it stops where words begin: from the end of "ab, cd"
// at 4, then at 2.
std::size_t previousWord(std::string_view text, std::size_t at) {
  const auto kind = [&] { return kindOf(characterAt(text, previousStop(text, at)).code); };
  while (at > 0 && kind() == Kind::Space) at = previousStop(text, at);
  if (at == 0) return at;
  for (const Kind word = kind(); at > 0 && kind() == word;) at = previousStop(text, at);
  return at;
}

}  // namespace

// A text set by code is a new beginning: undo can't go back past it. The same text again leaves
// caret and history alone.
bool EditedText::set(std::string_view text) {
  std::string now = within(allowed(text), m_most);
  if (now == m_text) return false;
  m_text = std::move(now);
  m_caret = m_anchor = m_text.size();
  m_past.clear();
  m_future.clear();
  return true;
}

bool EditedText::type(std::string_view typed) {
  // The selection is about to go and doesn't count: with at most 5, "abcd" and "bc" selected,
  // there is room for 3.
  const int others = characterCount(m_text) - characterCount(selected());
  if (m_most > 0 && others >= m_most) return false;
  const std::string fits = within(typable(typed), m_most - others);
  if (fits.empty()) return false;
  // Typing just what is selected reports no change and stores no step, but still puts the caret
  // behind it.
  const bool changes = fits != selected();
  const std::size_t start = begin();
  // Only single narrow characters typed without a selection may join the step before; a space, a
  // mark or a pasted word starts its own.
  if (changes)
    remember(true, !selects() && characterCount(fits) == 1 && kindOf(characterAt(fits, 0).code) == Kind::Narrow);
  m_text.replace(start, end() - start, fits);
  moveTo(start + fits.size());
  m_changedAt = m_caret;
  return changes;
}

bool EditedText::erase(EditKey key) {
  const bool single = !selects();
  // Without a selection the neighbouring character is selected first and then erased like any
  // other. At the edge of the text the selection stays empty, and nothing happens.
  if (single) moveTo(key == EditKey::Delete ? nextStop(m_text, m_caret) : previousStop(m_text, m_caret), true);
  if (!selects()) return false;
  remember(false, single);
  const std::size_t start = begin();
  m_text.erase(start, end() - start);
  moveTo(start);
  m_changedAt = m_caret;
  return true;
}

// Before a change. One that goes on where the last of its kind ended is taken back together with it.
void EditedText::remember(bool types, bool goesOn) {
  // Each step keeps the whole text, so their number is limited and the oldest goes first.
  constexpr std::size_t Most = 200;
  m_future.clear();
  const bool sameKind = std::exchange(m_hasTyped, types) == types;
  // The anchor is compared because erase() has already moved the caret, while the anchor is still
  // where the user left it. Typing "abc" in one go thus stores one moment, and one undo removes
  // all three.
  if (goesOn && sameKind && m_anchor == m_changedAt && !m_past.empty()) return;
  if (m_past.size() == Most) m_past.erase(m_past.begin());
  m_past.push_back({m_text, end()});
}

bool EditedText::undo() { return goTo(m_past, m_future); }
bool EditedText::redo() { return goTo(m_future, m_past); }

// Serves both directions: the present state goes onto one list before the last of the other
// replaces it.
bool EditedText::goTo(std::vector<Moment>& from, std::vector<Moment>& to) {
  if (from.empty()) return false;
  to.push_back({std::move(m_text), m_caret});
  m_text = std::move(from.back().text);
  m_caret = m_anchor = from.back().caret;
  from.pop_back();
  m_changedAt = m_text.npos;  // what comes now is a step of its own
  return true;
}

bool EditedText::maxLength(int characters) {
  m_most = characters;
  // Goes through set(), so the present text is cut at once, and if that alters it, the history is
  // cleared.
  return set(std::string(m_text));
}

bool EditedText::singleLine(bool single) {
  m_single = single;
  return set(std::string(m_text));
}

std::size_t EditedText::after(EditKey key, bool selecting) const {
  switch (key) {
    // Without selecting, Left and Right only drop a selection and go to its near edge; they don't
    // step a character further.
    case EditKey::Left: return selects() && !selecting ? begin() : previousStop(m_text, m_caret);
    case EditKey::Right: return selects() && !selecting ? end() : nextStop(m_text, m_caret);
    case EditKey::WordLeft: return previousWord(m_text, m_caret);
    case EditKey::WordRight: return nextWord(m_text, m_caret);
    case EditKey::TextStart: return 0;
    case EditKey::TextEnd: return m_text.size();
    default: return m_caret;
  }
}

// A place inside what is seen as one character becomes the one behind it.
void EditedText::moveTo(std::size_t at, bool selecting) {
  // One stop back and one forward leaves a valid place as it is. Place 4 within the 8 bytes of a
  // thumb with a skin tone goes back to 0 and on to 8.
  m_caret = at >= m_text.size() ? m_text.size() : at == 0 ? 0 : nextStop(m_text, previousStop(m_text, at));
  if (!selecting) m_anchor = m_caret;
}

void EditedText::selectAll() {
  m_anchor = 0;
  m_caret = m_text.size();
}

// The filter for digits applies to what is typed or composed; set() uses allowed() alone.
std::string EditedText::typable(std::string_view typed) const {
  std::string text = allowed(typed);
  if (m_digits) std::erase_if(text, [](char byte) { return byte < '0' || byte > '9'; });
  return text;
}

// For a single line "a\r\nb\n" becomes "a b": breaks at the end vanish, those inside turn into
// spaces.
std::string EditedText::allowed(std::string_view text) const {
  std::string lines(text);
  std::erase(lines, '\r');
  if (!m_single) return lines;
  while (lines.ends_with('\n')) lines.pop_back();
  std::replace(lines.begin(), lines.end(), '\n', ' ');
  return lines;
}

// Cuts before a character that would be left without its other half.
std::string EditedText::within(std::string text, int room) const {
  // A limit of 0 or less means none, whatever the room says.
  if (m_most <= 0 || characterCount(text) <= room) return text;
  const std::size_t most = firstCharacters(text, room).size();
  std::size_t end = 0;
  // Goes from stop to stop while a whole one fits. An "e" with a separate accent doesn't fit into
  // a room of 1, so neither is kept.
  for (std::size_t next; end < most && (next = nextStop(text, end)) <= most;) end = next;
  text.resize(end);
  return text;
}

}  // namespace kx
