#pragma once
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>

namespace kx {

// Texts by key. What was set is read back at once; with a file it also survives a restart, and a crash at any moment
// leaves either the old texts or the new. Several stores may share a file: each writes what it has changed.
class TextStore {
 public:
  explicit TextStore(std::string file = "");

  std::optional<std::string> get(std::string_view key) const;  // nothing: the key was never set; it may be set to ""
  std::string get(std::string_view key, std::string_view otherwise) const;
  void set(std::string_view key, std::string_view text);
  void remove(std::string_view key);

 private:
  using Texts = std::map<std::string, std::string, std::less<>>;
  std::optional<Texts> read() const;
  void write(std::string_view changed);

  std::string m_file;
  Texts m_texts;
  std::set<std::string> m_unwritten;  // keys; the disk may be full
};

}  // namespace kx
