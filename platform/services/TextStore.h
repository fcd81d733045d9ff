#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace kx {

// Texts by key. What was set is read back at once; with a file it also survives a restart, and a crash at any moment
// leaves either the old texts or the new.
class TextStore {
 public:
  explicit TextStore(std::string file = "");

  std::optional<std::string> get(std::string_view key) const;  // "" was set; nothing was not
  std::string get(std::string_view key, std::string_view otherwise) const;
  void set(std::string_view key, std::string_view text);
  void remove(std::string_view key);

 private:
  void read();
  void write() const;

  std::string m_file;
  std::map<std::string, std::string, std::less<>> m_texts;
};

}  // namespace kx
