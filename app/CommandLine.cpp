#include "app/CommandLine.h"

namespace kx {

CommandLine CommandLine::read(const std::vector<std::string>& words) {
  CommandLine line;
  for (std::size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    const auto equals = word.find('=');
    if (word == "--pictures" && i + 1 < words.size()) {
      line.pictures = words[++i];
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

}  // namespace kx
