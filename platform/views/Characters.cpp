#include "platform/views/Characters.h"

#include <algorithm>
#include <iterator>

namespace kx {
namespace {

struct Range {
  char32_t first, last;
};

template <std::size_t N>
bool isIn(const Range (&sorted)[N], char32_t code) {
  const Range* range = std::lower_bound(std::begin(sorted), std::end(sorted), code,
                                        [](const Range& r, char32_t c) { return r.last < c; });
  return range != std::end(sorted) && range->first <= code;
}

constexpr Range FullWidth[] = {
    {0x1100, 0x115F},   {0x231A, 0x231B},   {0x23E9, 0x23EC},   {0x2614, 0x2615},   {0x26A1, 0x26A1},
    {0x26BD, 0x26BE},   {0x2705, 0x2705},   {0x2728, 0x2728},   {0x274C, 0x274C},   {0x2753, 0x2757},
    {0x2B50, 0x2B50},   {0x2E80, 0x303E},   {0x3041, 0x4DBF},   {0x4E00, 0xA4CF},   {0xA960, 0xA97F},
    {0xAC00, 0xD7A3},   {0xF900, 0xFAFF},   {0xFE30, 0xFE6F},   {0xFF01, 0xFF60},   {0xFFE0, 0xFFE6},
    {0x1F004, 0x1F004}, {0x1F0CF, 0x1F0CF}, {0x1F18E, 0x1F19A}, {0x1F1E6, 0x1F1FF}, {0x1F200, 0x1F64F},
    {0x1F680, 0x1F6FF}, {0x1F7E0, 0x1F7EB}, {0x1F900, 0x1F9FF}, {0x1FA70, 0x1FAFF}, {0x20000, 0x3FFFD}};

constexpr Range Marks[] = {
    {0x0300, 0x036F}, {0x0483, 0x0489}, {0x0591, 0x05BD}, {0x064B, 0x065F},   {0x0E31, 0x0E31},   {0x0E34, 0x0E3A},
    {0x0E47, 0x0E4E}, {0x1AB0, 0x1AFF}, {0x1DC0, 0x1DFF}, {0x200D, 0x200D},   {0x20D0, 0x20FF},   {0x302A, 0x302F},
    {0x3099, 0x309A}, {0xFE00, 0xFE0F}, {0xFE20, 0xFE2F}, {0x1F3FB, 0x1F3FF}, {0xE0020, 0xE007F}, {0xE0100, 0xE01EF}};

constexpr char32_t Joiner = 0x200D;

constexpr char32_t BeginsNoLine[] =
    U"!%),.:;?]}°·»‐–—’”‥…‰›℃、。々〉》」』】〕〗〞ぁぃぅぇぉっゃゅょァィゥェォッャュョー"
    U"！％），．：；？］｝～";
constexpr char32_t EndsNoLine[] = U"#$([{£¥«‘“‹〈《「『【〔〖〝＃＄（［｛￡￥";

template <std::size_t N>
constexpr bool isSorted(const char32_t (&literal)[N]) {
  return std::is_sorted(std::begin(literal), std::end(literal) - 1);
}
static_assert(isSorted(BeginsNoLine) && isSorted(EndsNoLine));

template <std::size_t N>
bool isOneOf(const char32_t (&sorted)[N], char32_t code) {
  return std::binary_search(std::begin(sorted), std::end(sorted) - 1, code);
}

bool isFlagLetter(char32_t code) { return code >= 0x1F1E6 && code <= 0x1F1FF; }

bool isContinuation(unsigned char byte) { return (byte & 0xC0) == 0x80; }

// The start of the character that ends before `at`.
std::size_t characterBefore(std::string_view text, std::size_t at) {
  for (std::size_t bytes = 2; bytes <= 4 && bytes <= at; ++bytes) {
    if (characterAt(text.substr(0, at), at - bytes).bytes == int(bytes)) return at - bytes;
  }
  return at - 1;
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

bool isFullWidth(char32_t code) { return code >= 0x1100 && isIn(FullWidth, code); }

bool isSpace(char32_t code) {
  return code == ' ' || (code >= '\t' && code <= '\r') || code == 0x3000 ||
         (code >= 0x2000 && code <= 0x200B && code != 0x2007);
}

bool staysWith(char32_t before, char32_t code) { return (code >= 0x300 && isIn(Marks, code)) || before == Joiner; }

bool mayBreakBetween(char32_t before, char32_t after) {
  if (isSpace(after) || staysWith(before, after)) return false;
  if (isSpace(before)) return true;
  if (isFlagLetter(before) && isFlagLetter(after)) return false;
  if (isOneOf(BeginsNoLine, after) || isOneOf(EndsNoLine, before)) return false;
  return isFullWidth(before) || isFullWidth(after) || before == 0xFFFC || after == 0xFFFC;
}

std::size_t nextStop(std::string_view text, std::size_t at) {
  if (at >= text.size()) return text.size();
  Character current = characterAt(text, at);
  bool flag = isFlagLetter(current.code);
  at += std::size_t(current.bytes);
  while (at < text.size()) {
    const Character next = characterAt(text, at);
    const bool secondOfFlag = flag && isFlagLetter(next.code);
    if (!staysWith(current.code, next.code) && !secondOfFlag) break;
    flag = false;
    current = next;
    at += std::size_t(next.bytes);
  }
  return at;
}

std::size_t previousStop(std::string_view text, std::size_t at) {
  // Whether two characters stay together shows only from the front (flags are pairs of letters), so this walks back
  // to a place that is surely a stop and comes forward again.
  if (at == 0) return 0;
  std::size_t sure = characterBefore(text, at);
  while (sure > 0) {
    const std::size_t before = characterBefore(text, sure);
    const char32_t left = characterAt(text, before).code, right = characterAt(text, sure).code;
    if (!staysWith(left, right) && !isFlagLetter(right)) break;
    sure = before;
  }
  std::size_t stop = sure;
  while (nextStop(text, stop) < at) stop = nextStop(text, stop);
  return stop;
}

}  // namespace kx
