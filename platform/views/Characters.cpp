#include "platform/views/Characters.h"

#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/utf16.h>

#include <cctype>
#include <limits>
#include <string>
#include <utility>

namespace kx {
namespace {

constexpr char32_t Joiner = 0x200D;

bool isContinuation(unsigned char byte) { return (byte & 0xC0) == 0x80; }

// The rules of the Unicode standard, as Chinese texts want them. Reading them takes a while, so that each thread keeps
// its own.
class Rules {
 public:
  static Rules& ofCharacters() {
    static thread_local Rules rules(UBRK_CHARACTER);
    return rules;
  }
  static Rules& ofLines() {
    static thread_local Rules rules(UBRK_LINE);
    return rules;
  }

  // Stays with this text until the next call.
  void read(const std::u16string& text) {
    UErrorCode error = U_ZERO_ERROR;
    ubrk_setText(m_rules, text.data(), std::int32_t(text.size()), &error);
  }
  // The next place where the text may be divided; its end comes last, then nothing.
  std::size_t next() {
    const std::int32_t at = ubrk_next(m_rules);
    return at == UBRK_DONE ? std::numeric_limits<std::size_t>::max() : std::size_t(at);
  }

 private:
  explicit Rules(UBreakIteratorType type) {
    UErrorCode error = U_ZERO_ERROR;
    m_rules = ubrk_open(type, "zh", nullptr, 0, &error);
  }
  ~Rules() { ubrk_close(m_rules); }
  Rules(const Rules&) = delete;
  Rules& operator=(const Rules&) = delete;

  UBreakIterator* m_rules;
};

std::size_t unitsOf(char32_t code) { return code > 0xFFFF ? 2 : 1; }

void append(std::u16string& units, char32_t code) {
  if (unitsOf(code) == 2) units += char16_t(U16_LEAD(code));
  units += unitsOf(code) == 2 ? char16_t(U16_TRAIL(code)) : char16_t(code);
}

}  // namespace

Character characterAt(std::string_view text, std::size_t at) {
  constexpr Character Broken{0xFFFD, 1};
  constexpr char32_t Least[] = {0, 0, 0x80, 0x800, 0x10000};
  const auto first = static_cast<unsigned char>(text[at]);
  if (first < 0x80) return {first, 1};
  const int bytes = first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;
  if (first < 0xC2 || first > 0xF4 || at + std::size_t(bytes) > text.size()) return Broken;
  char32_t code = first & (0x7F >> bytes);
  for (int i = 1; i < bytes; ++i) {
    const auto byte = static_cast<unsigned char>(text[at + std::size_t(i)]);
    if (!isContinuation(byte)) return Broken;
    code = code << 6 | (byte & 0x3F);
  }
  const bool whole = code >= Least[bytes] && code <= 0x10FFFF && (code < 0xD800 || code > 0xDFFF);
  return whole ? Character{code, bytes} : Broken;
}

bool isFullWidth(char32_t code) {
  const int width = u_getIntPropertyValue(UChar32(code), UCHAR_EAST_ASIAN_WIDTH);
  return width == U_EA_FULLWIDTH || width == U_EA_WIDE;
}

bool isSpace(char32_t code) {
  return code == ' ' || (code >= '\t' && code <= '\r') || code == 0x3000 ||
         (code >= 0x2000 && code <= 0x200B && code != 0x2007);
}

bool staysWith(char32_t before, char32_t code) {
  if (code < 0x300) return false;
  const int kind = u_getIntPropertyValue(UChar32(code), UCHAR_GRAPHEME_CLUSTER_BREAK);
  return before == Joiner || kind == U_GCB_EXTEND || kind == U_GCB_ZWJ || kind == U_GCB_SPACING_MARK;
}

std::vector<std::uint8_t> divisionsOf(std::u32string_view text) {
  std::u16string units;
  units.reserve(text.size());
  for (const char32_t code : text) append(units, code);
  std::vector<std::uint8_t> divisions(text.size() + 1);
  for (const auto& [rules, mark] : {std::pair(&Rules::ofCharacters(), CaretStop), {&Rules::ofLines(), LineEnd}}) {
    rules->read(units);
    std::size_t unit = 0, next = rules->next();
    for (std::size_t at = 0; at < text.size(); ++at) {
      if (unit == next) {
        divisions[at] |= mark;
        next = rules->next();
      }
      unit += unitsOf(text[at]);
    }
  }
  divisions.front() |= CaretStop;
  divisions.back() = CaretStop | LineEnd;
  return divisions;
}

// Most that are seen as one character are short: the part that is looked at grows until it holds the next one too.
std::size_t nextStop(std::string_view text, std::size_t at) {
  for (std::size_t most = 8;; most *= 8) {
    std::u16string units;
    std::size_t end = at;
    for (std::size_t i = 0; i < most && end < text.size(); ++i) {
      const Character character = characterAt(text, end);
      append(units, character.code);
      end += std::size_t(character.bytes);
    }
    if (units.empty()) return text.size();
    Rules& rules = Rules::ofCharacters();
    rules.read(units);
    const std::size_t stop = rules.next();
    if (stop == units.size() && end < text.size()) continue;
    for (std::size_t unit = 0; unit < stop;) {
      const Character character = characterAt(text, at);
      unit += unitsOf(character.code);
      at += std::size_t(character.bytes);
    }
    return at;
  }
}

// Whether two characters belong together shows only from the front: flags are pairs of letters. A letter of the Latin
// alphabet is surely a stop.
std::size_t previousStop(std::string_view text, std::size_t at) {
  if (at == 0) return 0;
  std::size_t stop = at - 1;
  while (stop > 0 && !std::isalnum(static_cast<unsigned char>(text[stop]))) --stop;
  for (std::size_t next; (next = nextStop(text, stop)) < at;) stop = next;
  return stop;
}

}  // namespace kx
