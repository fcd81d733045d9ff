/*
 * Matches text patterns by trying and taking back. findPattern makes a fresh Attempt for each
 * start; there matchHere walks the pattern item by item while nothing is to be chosen. At a repeat
 * or a capture bracket it hands the whole rest of the pattern to a deeper match, so a result is
 * the end of the entire match and an empty one means that this choice failed. Throughout, `at`
 * counts in the text and `step` in the pattern.
 */
#include "engine_script_support/script/Pattern.h"

#include <algorithm>
#include <vector>

#include "engine_script_support/script/Any.h"

namespace kx::engine {
namespace {

using Place = std::optional<std::size_t>;

constexpr bool between(char c, char low, char high) { return low <= c && c <= high; }
constexpr char lowered(char c) { return between(c, 'A', 'Z') ? char(c + 32) : c; }

// Whether c belongs to the class that a letter names; a capital names all others.
bool isInClass(char c, char name) {
  const bool letter = between(lowered(c), 'a', 'z'), digit = between(c, '0', '9'), printed = between(c, '!', '~');
  const auto among = [&]() -> std::optional<bool> {
    switch (lowered(name)) {
      case 'a': return letter;
      case 'c': return between(c, 0, 31) || c == 127;
      case 'd': return digit;
      case 'g': return printed;
      case 'l': return between(c, 'a', 'z');
      case 'p': return printed && !letter && !digit;
      case 's': return c == ' ' || between(c, '\t', '\r');
      case 'u': return between(c, 'A', 'Z');
      case 'w': return letter || digit;
      case 'x': return digit || between(lowered(c), 'a', 'f');
      case 'z': return c == 0;
      default: return {};
    }
  }();
  // A small name wants true, a capital wants false: for 'D' and '7', true == false gives no match.
  // A name that is no class stands for itself, so %. is a plain full stop.
  return among ? *among == (name == lowered(name)) : c == name;
}

// One try to match at one place. Repeats and captures take a deeper call for what follows them, so that they can be
// taken back.
class Attempt {
 public:
  Attempt(std::string_view text, std::string_view pattern) : m_text(text), m_pattern(pattern) {}

  // The depth counts nested calls, not tries. After a throw it stays raised, which does no harm,
  // since the Attempt ends with it.
  Place match(std::size_t at, std::size_t step) {
    if (++m_depth > MaxDepth) throw ScriptError("pattern too complex");
    const Place end = matchHere(at, step);
    --m_depth;
    return end;
  }

 private:
  struct Capture {
    std::size_t begin = 0;
    Place end;  // none while it is open
  };
  // Depth grows with the repeats and capture brackets passed in the pattern, not with the length
  // of the text. The first call takes one level, so 199 of them can be nested and the next one
  // throws.
  static constexpr int MaxDepth = 200;

  Place matchHere(std::size_t at, std::size_t step) {
    while (step < m_pattern.size()) {
      const char first = m_pattern[step], second = step + 1 < m_pattern.size() ? m_pattern[step + 1] : '\0';
      if (first == '(') return open(at, step + 1);
      if (first == ')') return close(at, step + 1);
      // Only as the last character is $ an anchor; elsewhere it is compared like any other.
      if (first == '$' && step + 1 == m_pattern.size()) return at == m_text.size() ? Place(at) : Place();
      // These items take no repeat: in "%1*" the star is a plain character.
      if (first == '%' && (second == 'b' || second == 'f' || between(second, '0', '9'))) {
        const Place next = second == 'b'   ? balanced(at, step + 2)
                           : second == 'f' ? edge(at, step + 2)
                                           : again(at, second);
        if (!next) return {};
        at = *next;
        // %bxy is four characters long, %f ends with its set, and %1 is two long.
        step = second == 'b' ? step + 4 : second == 'f' ? endOfItem(step + 2) : step + 2;
        continue;
      }
      const std::size_t after = endOfItem(step);
      const char repeat = after < m_pattern.size() ? m_pattern[after] : '\0';
      if (repeat == '*' || repeat == '+' || repeat == '?') return longest(at, step, after, repeat);
      if (repeat == '-') return shortest(at, step, after);
      if (!fits(at, step, after)) return {};
      ++at;
      step = after;
    }
    return at;
  }

  // Takes as many as fit, then gives back one at a time until the rest matches. With "a+ab" on
  // "aaab" it takes three, the rest fails at 3, and with two it ends at 4.
  Place longest(std::size_t at, std::size_t step, std::size_t after, char repeat) {
    const std::size_t least = repeat == '+' ? 1 : 0, most = repeat == '?' ? 1 : m_text.size();
    std::size_t count = 0;
    while (count < most && fits(at + count, step, after)) ++count;
    for (; count >= least; --count) {
      if (const Place end = match(at + count, after + 1)) return end;
      // The count is unsigned: one step below zero would wrap to a huge number and keep the loop
      // going.
      if (count == 0) break;
    }
    return {};
  }

  // Tries the rest first and takes one more character only when that fails. So "<.->" on "<a><b>"
  // ends at 3, where "<.*>" would end at 6.
  Place shortest(std::size_t at, std::size_t step, std::size_t after) {
    for (;; ++at) {
      if (const Place end = match(at, after + 1)) return end;
      if (!fits(at, step, after)) return {};
    }
  }

  Place open(std::size_t at, std::size_t step) {
    m_captures.push_back({at, {}});
    const Place end = match(at, step);
    // Deeper calls that failed have removed their own captures, so the last one is the one added
    // here.
    if (!end) m_captures.pop_back();
    return end;
  }

  Place close(std::size_t at, std::size_t step) {
    const auto last = std::find_if(m_captures.rbegin(), m_captures.rend(), [](const Capture& c) { return !c.end; });
    if (last == m_captures.rend()) throw ScriptError("invalid pattern capture");
    // An index, not a pointer, because the deeper match may add captures and move the vector's
    // contents.
    const auto index = std::size_t(m_captures.rend() - last) - 1;
    m_captures[index].end = at;
    const Place end = match(at, step);
    // Open again, so that another try can close it at another place.
    if (!end) m_captures[index].end.reset();
    return end;
  }

  // The text of an earlier capture once more.
  Place again(std::size_t at, char number) const {
    // '1' becomes 0. '0' wraps to a huge index and throws below, as does a capture that is still
    // open.
    const auto index = std::size_t(number - '1');
    if (index >= m_captures.size() || !m_captures[index].end) throw ScriptError("invalid capture index");
    const Capture& capture = m_captures[index];
    const std::string_view before = m_text.substr(capture.begin, *capture.end - capture.begin);
    return m_text.substr(at).starts_with(before) ? Place(at + before.size()) : Place();
  }

  // From an opening character to the closing one that belongs to it.
  Place balanced(std::size_t at, std::size_t pair) const {
    if (pair + 1 >= m_pattern.size()) throw ScriptError("missing arguments to '%b'");
    if (at >= m_text.size() || m_text[at] != m_pattern[pair]) return {};
    std::size_t depth = 1;
    while (++at < m_text.size()) {
      // The closing character is tested first, so a pair of two equal characters ends at the next
      // one. With %b() on "(a(b)c)" the depth goes 1, 2, 1, 0 and the result is 7.
      if (m_text[at] == m_pattern[pair + 1]) {
        if (--depth == 0) return at + 1;
      } else if (m_text[at] == m_pattern[pair]) {
        ++depth;
      }
    }
    return {};
  }

  // Where a set begins to fit. Both ends of the text count as a zero byte.
  Place edge(std::size_t at, std::size_t set) const {
    if (set >= m_pattern.size() || m_pattern[set] != '[') throw ScriptError("missing '[' after '%f' in pattern");
    const std::size_t after = endOfItem(set);
    const char before = at > 0 ? m_text[at - 1] : '\0', here = at < m_text.size() ? m_text[at] : '\0';
    // Takes up no text: %f[%w] fits before the c of "cat", even at the very start.
    return !isInSet(before, set, after) && isInSet(here, set, after) ? Place(at) : Place();
  }

  // Gives the step just behind one item, without its repeat. It also checks the form, so that fits
  // and isInSet can read an escaped character without a test.
  std::size_t endOfItem(std::size_t step) const {
    const bool escaped = m_pattern[step] == '%';
    if (escaped && step + 1 >= m_pattern.size()) throw ScriptError("malformed pattern (ends with '%')");
    if (m_pattern[step] != '[') return step + (escaped ? 2 : 1);
    std::size_t at = step + 1;
    if (at < m_pattern.size() && m_pattern[at] == '^') ++at;
    do {  // a bracket that comes first belongs to the set
      // Skips the escaped character too, so that %] does not end the set.
      if (at < m_pattern.size() && m_pattern[at] == '%') ++at;
      ++at;
    } while (at < m_pattern.size() && m_pattern[at] != ']');
    if (at >= m_pattern.size()) throw ScriptError("malformed pattern (missing ']')");
    return at + 1;
  }

  bool fits(std::size_t at, std::size_t step, std::size_t after) const {
    if (at >= m_text.size()) return false;
    switch (m_pattern[step]) {
      case '.': return true;
      case '%': return isInClass(m_text[at], m_pattern[step + 1]);
      case '[': return isInSet(m_text[at], step, after);
      default: return m_text[at] == m_pattern[step];
    }
  }

  bool isInSet(char c, std::size_t step, std::size_t after) const {
    // Leaves out both brackets: "[a-z]" at step 0 has after = 5, which gives the three characters
    // "a-z".
    std::string_view set = m_pattern.substr(step + 1, after - step - 2);
    const bool others = set.starts_with('^');
    if (others) set.remove_prefix(1);
    while (!set.empty()) {
      // A range needs a character on both sides, so a hyphen at either end of the set is plain.
      const bool escaped = set[0] == '%', range = !escaped && set.size() > 2 && set[1] == '-';
      // Where char is signed, bytes above 127 would be negative and ranges across that limit would
      // fail.
      const auto byte = [](char value) { return static_cast<unsigned char>(value); };
      if (escaped ? isInClass(c, set[1]) : range ? byte(set[0]) <= byte(c) && byte(c) <= byte(set[2]) : c == set[0])
        return !others;
      set.remove_prefix(escaped ? 2 : range ? 3 : 1);
    }
    return others;
  }

  const std::string_view m_text, m_pattern;
  std::vector<Capture> m_captures;
  int m_depth = 0;
};

}  // namespace

std::optional<Match> findPattern(std::string_view text, std::string_view pattern, std::size_t from) {
  // The anchor ties the match to `from`, not to the start of the text.
  const bool anchored = pattern.starts_with('^');
  if (anchored) pattern.remove_prefix(1);
  // The end of the text is a start too, as an empty match can lie there.
  for (std::size_t at = from; at <= text.size(); ++at) {
    if (const Place end = Attempt(text, pattern).match(at, 0)) return Match{at, *end};
    if (anchored) break;
  }
  return {};
}

}  // namespace kx::engine
