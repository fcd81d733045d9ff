#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace kx {

// Characters are code points of UTF-8. Broken bytes count as one character each and are never split further.
int characterCount(std::string_view text) noexcept;
std::string firstCharacters(std::string_view text, int count);
// The first `count` characters, followed by `mark` when something was cut.
std::string cutText(std::string_view text, int count, std::string_view mark = "");
std::vector<std::string> split(std::string_view text, std::string_view separator);
std::string trimmed(std::string_view text);
std::string replaced(std::string text, std::string_view from, std::string_view to);

std::string md5Hex(std::string_view text);  // lower case
std::string base64(std::string_view bytes);

// Percent-encoding of one form field or query value.
std::string urlEncoded(std::string_view text);
std::string urlDecoded(std::string_view text);

}  // namespace kx
