#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace kx {
class TextStore;
}

namespace kx::hall {

// The last room numbers that a user has looked for, kept on the phone. The oldest comes first.
class SearchHistory {
 public:
  SearchHistory(TextStore& preferences, std::string_view user);

  std::vector<std::string> read() const;
  void add(std::string_view number) const;  // a known one becomes the newest
  void clear() const;

 private:
  static constexpr std::size_t Most = 6;
  TextStore& m_preferences;
  const std::string m_key;
};

}  // namespace kx::hall
