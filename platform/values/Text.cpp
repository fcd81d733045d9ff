/*
 * Cuts, searches, hashes and encodes text held as plain bytes. Counting and cutting share
 * characterSize, which steps over one UTF-8 character or one broken byte, so they agree on where
 * characters end. The other functions go byte by byte or by whole matches and don't look at
 * characters.
 */
#include "platform/values/Text.h"

#include <openssl/evp.h>

#include <algorithm>

namespace kx {
namespace {

bool continues(unsigned char byte) { return (byte & 0xC0) == 0x80; }

// The bytes of the first character: one for a byte that starts no whole character.
std::size_t characterSize(std::string_view text) {
  // Past the end it gives 0, which continues nothing: a character cut off by the end fails the
  // tests below.
  const auto byte = [&](std::size_t at) { return static_cast<unsigned char>(at < text.size() ? text[at] : 0); };
  const unsigned char first = byte(0), second = byte(1);
  // C0 and C1 could start only longer forms than needed, and F5 upwards only code points past the
  // last one.
  if (first < 0xC2 || first > 0xF4 || !continues(second)) return 1;
  if (first < 0xE0) return 2;
  // Longer forms than needed, halves of surrogate pairs and code points past the last one are no characters.
  if (first == 0xE0 && second < 0xA0) return 1;
  if (first == 0xED && second > 0x9F) return 1;
  if (first == 0xF0 && second < 0x90) return 1;
  if (first == 0xF4 && second > 0x8F) return 1;
  if (!continues(byte(2))) return 1;
  if (first < 0xF0) return 3;
  return continues(byte(3)) ? 4 : 1;
}

// A count of zero or less takes nothing, one beyond the end takes the whole text.
std::size_t sizeOfFirst(std::string_view text, int count) {
  std::size_t size = 0;
  for (; count > 0 && size < text.size(); --count) size += characterSize(text.substr(size));
  return size;
}

int hexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  // Turns A to F into a to f by one bit; digits have returned already.
  c |= 0x20;
  return c >= 'a' && c <= 'f' ? c - 'a' + 10 : -1;
}

void putHex(std::string& text, unsigned char byte, std::string_view digits) {
  text += digits[byte >> 4];
  text += digits[byte & 15];
}

}  // namespace

int characterCount(std::string_view text) noexcept {
  int count = 0;
  for (; !text.empty(); ++count) text.remove_prefix(characterSize(text));
  return count;
}

std::string firstCharacters(std::string_view text, int count) {
  return std::string(text.substr(0, sizeOfFirst(text, count)));
}

std::string cutText(std::string_view text, int count, std::string_view mark) {
  std::string cut = firstCharacters(text, count);
  if (cut.size() < text.size()) cut += mark;
  return cut;
}

// There is one part more than separators: "a,,b," gives four, an empty text one empty part. An
// empty separator would be found again and again without getting on, so the text then stays whole.
std::vector<std::string> split(std::string_view text, std::string_view separator) {
  std::vector<std::string> parts;
  for (std::size_t end; !separator.empty() && (end = text.find(separator)) != text.npos;) {
    parts.emplace_back(text.substr(0, end));
    text.remove_prefix(end + separator.size());
  }
  parts.emplace_back(text);
  return parts;
}

std::string trimmed(std::string_view text) {
  constexpr std::string_view White = " \t\r\n\v\f";
  const auto first = text.find_first_not_of(White);
  if (first == text.npos) return "";
  return std::string(text.substr(first, text.find_last_not_of(White) - first + 1));
}

std::string replaced(std::string text, std::string_view from, std::string_view to) {
  if (from.empty() || text.find(from) == text.npos) return text;
  std::string result;
  std::size_t done = 0;
  // The search goes on behind the match in the original, so X to XY doesn't find its own result
  // again.
  for (std::size_t at; (at = text.find(from, done)) != text.npos; done = at + from.size()) {
    result.append(text, done, at - done).append(to);
  }
  return result.append(text, done);
}

std::string md5Hex(std::string_view text) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned int size = 0;
  std::string hex;
  if (!EVP_Digest(text.data(), text.size(), digest, &size, EVP_md5(), nullptr)) return hex;
  for (unsigned int i = 0; i < size; ++i) putHex(hex, digest[i], "0123456789abcdef");
  return hex;
}

std::string base64(std::string_view bytes) {
  // Four characters for each three bytes begun: one byte needs 4 + 1 = 5, and the resize below
  // drops the end again.
  std::string encoded((bytes.size() + 2) / 3 * 4 + 1, '\0');  // with the end that the encoder writes
  const int size = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(encoded.data()),
                                   reinterpret_cast<const unsigned char*>(bytes.data()), int(bytes.size()));
  encoded.resize(std::size_t(size));
  return encoded;
}

std::string urlEncoded(std::string_view text) {
  std::string encoded;
  encoded.reserve(text.size());
  for (const char c : text) {
    const bool stays =
        (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '.' || c == '-';
    if (stays) {
      encoded += c;
    } else if (c == ' ') {
      encoded += '+';
    } else {
      // Unsigned, as a negative char would give a wrong index into the digits.
      putHex(encoded += '%', static_cast<unsigned char>(c), "0123456789ABCDEF");
    }
  }
  return encoded;
}

std::string urlDecoded(std::string_view text) {
  std::string decoded;
  decoded.reserve(text.size());
  for (std::size_t at = 0; at < text.size(); ++at) {
    // An escape that is cut off or lacks two hex digits is kept as text, as is a plus.
    const bool escape =
        text[at] == '%' && at + 2 < text.size() && hexDigit(text[at + 1]) >= 0 && hexDigit(text[at + 2]) >= 0;
    if (escape) {
      decoded += static_cast<char>(hexDigit(text[at + 1]) << 4 | hexDigit(text[at + 2]));
      at += 2;
    } else {
      decoded += text[at];
    }
  }
  return decoded;
}

}  // namespace kx
