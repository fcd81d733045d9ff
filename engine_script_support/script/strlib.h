#pragma once
#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Operations on texts. They count bytes and know the letters of ASCII only.
namespace kx::engine::strlib {

using Replaced = std::pair<std::string, int>;  // a text, and how often something was replaced in it

constexpr std::pair<char, std::string_view> Entities[] = {
    {'&', "&amp;"}, {'"', "&quot;"}, {'\'', "&#039;"}, {'<', "&lt;"}, {'>', "&gt;"}};

constexpr bool islower(char c) { return 'a' <= c && c <= 'z'; }
constexpr bool isupper(char c) { return 'A' <= c && c <= 'Z'; }
constexpr bool isalpha(char c) { return islower(c) || isupper(c); }
constexpr bool isdigit(char c) { return '0' <= c && c <= '9'; }
constexpr bool isalnum(char c) { return isalpha(c) || isdigit(c); }

std::string lower(std::string_view text);
std::string upper(std::string_view text);
std::string ucfirst(std::string_view text);

bool startWith(std::string_view text, std::string_view pattern);
// How many matches lie side by side between two places, counted from 1 and both included.
int count(std::string_view text, std::string_view pattern, double from, double to);
// What stands before the first match, the match, and what follows. Where nothing follows there is only the text.
std::array<std::string, 3> partition(std::string_view text, std::string_view pattern);

std::string join(std::string_view text, std::string_view between);  // between its bytes
std::string expendtabs(std::string_view text, int spaces = 8);
// Padded to a width: `ljust` before the text, `rjust` after it. A longer padding is repeated as a whole.
std::string ljust(std::string_view text, double width, std::string_view padding = " ");
std::string rjust(std::string_view text, double width, std::string_view padding = " ");
std::string center(std::string_view text, double width, std::string_view padding = " ");

std::optional<std::vector<std::string>> split(std::string_view text, std::string_view delimiter);  // none if it's empty

std::string htmlspecialchars(std::string_view text);
std::string restorehtmlspecialchars(std::string_view text);
Replaced nl2br(std::string_view text);
Replaced text2html(std::string_view text);

Replaced ltrim(std::string_view text);
Replaced rtrim(std::string_view text);
Replaced trim(std::string_view text);  // counts the end alone

Replaced urlencode(std::string_view text);  // counts the spaces
std::string urldecode(std::string_view text);
int utf8len(std::string_view text);
std::string formatnumberthousands(std::string_view number);

}  // namespace kx::engine::strlib
