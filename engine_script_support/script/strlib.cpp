/*
 * Text helpers that take views and hand back new strings, counts or truth values, with no state
 * between calls. Replacing goes through `replaceAll` and padding through `repeated`, so limits and
 * edge cases are settled in those two. `startWith`, `count` and `partition` read their second
 * argument as a pattern for `findPattern`, while `split` and `replaceAll` take it literally. Where
 * one helper feeds another, `.first` drops the inner count, so a `Replaced` result reports its
 * last step alone.
 */
#include "engine_script_support/script/strlib.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "engine_script_support/script/Pattern.h"

namespace kx::engine::strlib {
namespace {

constexpr std::string_view Blanks = " \t\n\r";
// In bytes, and a double, so that a width such as 1e300 can be compared before it is turned into a
// size.
constexpr double MaxPadding = 1e9;

std::string eachByte(std::string_view text, char (*change)(char)) {
  std::string result(text);
  std::ranges::transform(result, result.begin(), change);
  return result;
}

// `what` must not be empty: it would be found at 0 again and again without shortening the text.
// What was put in is not searched, so "\n" can become "\r\n" without end trouble.
Replaced replaceAll(std::string_view text, std::string_view what, std::string_view by) {
  std::string result;
  int count = 0;
  for (std::size_t at; (at = text.find(what)) != text.npos; ++count) {
    result.append(text.substr(0, at)).append(by);
    text.remove_prefix(at + what.size());
  }
  return {result.append(text), count};
}

// A fraction is dropped and a negative or NaN count gives nothing: 2.5 runs for i = 1 and 2, -1
// not at all.
std::string repeated(std::string_view text, double times) {
  // An empty text passes the size check below with any count, and the loop would then turn that
  // many times for nothing.
  if (text.empty()) return {};
  if (times * double(text.size()) > MaxPadding) throw std::length_error("resulting string too large");
  std::string result;
  for (double i = 1; i <= times; ++i) result += text;
  return result;
}

}  // namespace

std::string lower(std::string_view text) {
  // `isupper` is the one of this namespace, so bytes above 127 stay as they are. 'A' is 65, and 65
  // + 32 is 'a'.
  return eachByte(text, [](char c) { return isupper(c) ? char(c + 32) : c; });
}

std::string upper(std::string_view text) {
  return eachByte(text, [](char c) { return islower(c) ? char(c - 32) : c; });
}

std::string ucfirst(std::string_view text) {
  // The test for empty is needed because `substr(1)` throws on a text without bytes.
  return text.empty() ? "" : upper(text.substr(0, 1)).append(text.substr(1));
}

bool startWith(std::string_view text, std::string_view pattern) {
  const auto match = findPattern(text, pattern);
  return match && match->begin == 0;
}

int count(std::string_view text, std::string_view pattern, double from, double to) {
  // Keeps a place within 0 and size + 1, so the conversion to an unsigned number can't overflow.
  // `fmax` passes over a NaN, which thus becomes 0.
  const auto place = [&text](double number) {
    return std::size_t(std::fmin(std::fmax(number, 0), double(text.size() + 1)));
  };
  // `from` counts from 1, so one less is the offset, while `to` is included and therefore is the
  // length to keep. For "ababab" from 2 to 5 the search starts at offset 1 in "ababa" and finds
  // "ab" once.
  std::size_t at = place(from - 1);
  text = text.substr(0, place(to));
  int found = 0;
  while (const auto match = findPattern(text, pattern, at)) {
    ++found;
    at = std::max(match->end, match->begin + 1);  // an empty match must not hold it up
  }
  return found;
}

std::array<std::string, 3> partition(std::string_view text, std::string_view pattern) {
  const auto match = findPattern(text, pattern);
  if (!match || match->end == text.size()) return {std::string(text), "", ""};
  return {std::string(text.substr(0, match->begin)), std::string(text.substr(match->begin, match->end - match->begin)),
          std::string(text.substr(match->end))};
}

std::string join(std::string_view text, std::string_view between) {
  std::string result;
  // The result is empty just before the first byte, so `between` never leads: "abc" with "-" goes
  // "a", "a-b", "a-b-c".
  for (const char c : text) (result.empty() ? result : result.append(between)) += c;
  return result;
}

std::string expendtabs(std::string_view text, int spaces) {
  // A tab becomes the same number of spaces wherever it stands; columns are not aligned.
  return replaceAll(text, "\t", repeated(" ", spaces)).first;
}

std::string ljust(std::string_view text, double width, std::string_view padding) {
  // The difference is a number of repetitions, not of bytes: "ab" to width 4 with "<>" gets two of
  // them and ends six bytes long. A text that is wide enough gives zero or less and stays as it
  // is.
  return repeated(padding, width - double(text.size())).append(text);
}

std::string rjust(std::string_view text, double width, std::string_view padding) {
  return std::string(text) + repeated(padding, width - double(text.size()));
}

std::string center(std::string_view text, double width, std::string_view padding) {
  // An odd rest goes behind the text: width 5 for "ab" misses 3, so one goes before and two after.
  const double missing = width - double(text.size()), before = std::floor(missing / 2);
  return repeated(padding, before).append(text).append(repeated(padding, missing - before));
}

std::optional<std::vector<std::string>> split(std::string_view text, std::string_view delimiter) {
  // An empty delimiter would be found at 0 forever.
  if (delimiter.empty()) return {};
  std::vector<std::string> pieces;
  for (std::size_t at; (at = text.find(delimiter)) != text.npos; text.remove_prefix(at + delimiter.size()))
    pieces.emplace_back(text.substr(0, at));
  // The rest is a piece even when empty, so there is one piece more than delimiters: "a,,b" gives
  // three, and an empty text gives one.
  pieces.emplace_back(text);
  return pieces;
}

std::string htmlspecialchars(std::string_view text) {
  std::string result;
  // One pass over the source bytes, so the '&' of an entity just written is not escaped again.
  for (const char c : text) {
    const auto entity = std::ranges::find(Entities, c, [](const auto& row) { return row.first; });
    if (entity == std::end(Entities)) {
      result += c;
    } else {
      result += entity->second;
    }
  }
  return result;
}

std::string restorehtmlspecialchars(std::string_view text) {
  std::string result;
  while (!text.empty()) {
    const auto entity = std::ranges::find_if(Entities, [&](const auto& row) { return text.starts_with(row.second); });
    const bool found = entity != std::end(Entities);
    result += found ? entity->first : text[0];
    // Moving past the whole entity keeps its outcome from being read again: "&amp;lt;" becomes
    // "&lt;" and not "<".
    text.remove_prefix(found ? entity->second.size() : 1);
  }
  return result;
}

Replaced nl2br(std::string_view text) { return replaceAll(text, "\n", "<br />"); }

Replaced text2html(std::string_view text) {
  // The order matters. Tabs turn into spaces before spaces turn into entities, escaping comes
  // before any markup is put in, and the line breaks come last because "<br />" holds a space
  // itself.
  return nl2br(replaceAll(htmlspecialchars(expendtabs(text, 4)), " ", "&nbsp;").first);
}

Replaced ltrim(std::string_view text) {
  // Without `min`, a text of blanks alone would pass `npos` to `substr`, which throws.
  const std::size_t begin = std::min(text.find_first_not_of(Blanks), text.size());
  return {std::string(text.substr(begin)), begin > 0};
}

Replaced rtrim(std::string_view text) {
  const std::size_t end = text.find_last_not_of(Blanks) + 1;  // none + 1 is 0
  return {std::string(text.substr(0, end)), end < text.size()};
}

Replaced trim(std::string_view text) { return rtrim(ltrim(text).first); }

Replaced urlencode(std::string_view text) {
  constexpr std::string_view Digits = "0123456789ABCDEF";
  std::string encoded;
  for (const char c : replaceAll(text, "\n", "\r\n").first) {
    // A plain char may be negative and would then index before `Digits`. '_' is 95, which gives 5
    // and 15, so "%5F".
    const auto byte = static_cast<unsigned char>(c);
    if (isalnum(c) || c == '.' || c == '-' || c == ' ')
      encoded += c;
    else
      encoded.append(1, '%').append(1, Digits[byte / 16]).append(1, Digits[byte % 16]);
  }
  // Spaces wait until here so that their number becomes the count. A '+' of the text is already
  // "%2B" by now.
  return replaceAll(encoded, " ", "+");
}

std::string urldecode(std::string_view text) {
  std::string decoded;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const std::string_view digits = text.substr(i + 1, text[i] == '%' ? 2 : 0);
    unsigned char byte = 0;
    // Both digits must be used up, so "%zz" and a cut off "%4" stay as written.
    const bool isByte =
        digits.size() == 2 && std::from_chars(digits.data(), digits.data() + 2, byte, 16).ptr == digits.data() + 2;
    decoded += isByte ? char(byte) : text[i] == '+' ? ' ' : text[i];
    if (isByte) i += 2;
  }
  return replaceAll(decoded, "\r\n", "\n").first;
}

int utf8len(std::string_view text) {
  constexpr unsigned char Leads[] = {0xC0, 0xE0, 0xF0, 0xF8, 0xFC};  // each announces one byte more
  int characters = 0;
  for (std::size_t at = 0; at < text.size(); ++characters)
    at += 1 + std::size_t(std::ranges::upper_bound(Leads, static_cast<unsigned char>(text[at])) - Leads);
  return characters;
}

std::string formatnumberthousands(std::string_view number) {
  std::string result(number);
  const auto begin = std::ranges::find_if(result, [](char c) { return isdigit(c) || c == '.'; });
  // Stops at the point, so decimals are not grouped. In ".5678" the number begins at the point,
  // the range is empty and nothing is inserted.
  const auto end = std::find_if_not(begin, result.end(), isdigit);
  const std::ptrdiff_t first = begin - result.begin();
  // From right to left, so an insertion doesn't move the places still to come: 1234567 gets its
  // commas at 4 and then at 1. The index is signed because it may fall below zero.
  for (std::ptrdiff_t at = end - result.begin() - 3; at > first; at -= 3) result.insert(std::size_t(at), 1, ',');
  return result;
}

}  // namespace kx::engine::strlib
