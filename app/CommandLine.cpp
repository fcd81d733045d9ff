/*
 * Turns the words of a command line into pages with their parameters, and names the pictures of
 * each page. The words are read once from left to right, so a key=value goes to the last page
 * before it. What isn't understood goes into `fault`, a later one over an earlier one, and reading
 * goes on.
 */
#include "app/CommandLine.h"

#include <algorithm>
#include <cstdio>

namespace kx {
namespace {

std::optional<Size> readSize(const std::string& text) {
  int width = 0, height = 0;
  char rest = 0;
  // The %c catches what follows the height: 800x1000 gives 2, but 800x1000px gives 3 and is
  // refused.
  const bool isSize = std::sscanf(text.c_str(), "%dx%d%c", &width, &height, &rest) == 2 && width > 0 && height > 0;
  return isSize ? std::optional(Size{double(width), double(height)}) : std::nullopt;
}

}  // namespace

CommandLine CommandLine::read(const std::vector<std::string>& words) {
  CommandLine line;
  for (std::size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    const auto equals = word.find('=');
    // As the last word, the option fails this test and ends as a fault below, since it begins with
    // '-'.
    if (word == "--pictures" && i + 1 < words.size()) {
      line.pictures = words[++i];
    } else if (word == "--screen" && i + 1 < words.size()) {
      line.screen = readSize(words[++i]);
      if (!line.screen) line.fault = words[i];
    } else if (word == "--dark") {
      line.dark = true;
    } else if (word == "--help" || word == "-h" || word == "help") {
      line.help = true;
    } else if (word.starts_with('-')) {
      line.fault = word;
    } else if (equals == word.npos) {
      line.pages.push_back({word});
    } else if (line.pages.empty()) {
      line.fault = word + " comes before its page";
    } else {
      line.pages.back().params.set(word.substr(0, equals), word.substr(equals + 1));
    }
  }
  return line;
}

std::string CommandLine::nameOf(const Page& page) const {
  // `page` must be an element of `pages`, not a copy: its address ends the count.
  const auto before =
      std::count_if(pages.data(), &page, [&page](const Page& other) { return other.name == page.name; });
  return before > 0 ? page.name + std::to_string(before + 1) : page.name;
}

}  // namespace kx
