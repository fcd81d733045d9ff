#include "platform/services/TextStore.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx {
namespace {

// Nobody else on the machine may read it. It is on the disk when this returns true.
bool writeWhole(const std::string& file, std::string_view text) {
  const int out = ::open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (out < 0) return false;
  while (!text.empty()) {
    const auto written = ::write(out, text.data(), text.size());
    if (written <= 0) break;
    text.remove_prefix(static_cast<std::size_t>(written));
  }
  const bool whole = text.empty() && ::fdatasync(out) == 0;
  return ::close(out) == 0 && whole;
}

// As long as it lives, every other window of the program waits that wants to write the same file.
class FileLock {
 public:
  explicit FileLock(const std::string& file)
      : m_lock(::open((file + ".lock").c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600)) {
    ::flock(m_lock, LOCK_EX);
  }
  ~FileLock() { ::close(m_lock); }
  FileLock(const FileLock&) = delete;
  FileLock& operator=(const FileLock&) = delete;

 private:
  int m_lock;
};

// A broken byte counts as a character of its own. In JSON it would make the whole file unreadable.
std::string withoutBrokenBytes(std::string_view text) {
  std::string whole;
  while (!text.empty()) {
    const std::string next = firstCharacters(text, 1);
    if (next.size() > 1 || !(next[0] & 0x80)) whole += next;
    text.remove_prefix(next.size());
  }
  return whole;
}

}  // namespace

TextStore::TextStore(std::string file) : m_file(std::move(file)) {
  if (!m_file.empty()) m_texts = read().value_or(Texts());
}

std::optional<std::string> TextStore::get(std::string_view key) const {
  const auto found = m_texts.find(key);
  return found == m_texts.end() ? std::nullopt : std::optional(found->second);
}

std::string TextStore::get(std::string_view key, std::string_view otherwise) const {
  const auto found = m_texts.find(key);
  return found == m_texts.end() ? std::string(otherwise) : found->second;
}

void TextStore::set(std::string_view key, std::string_view text) {
  const auto [place, isNew] = m_texts.try_emplace(std::string(key), text);
  if (!isNew && place->second == text) return;
  place->second = text;
  write(key);
}

void TextStore::remove(std::string_view key) {
  const auto found = m_texts.find(key);
  if (found == m_texts.end()) return;
  m_texts.erase(found);
  write(key);
}

// None when the file can't be read, or isn't there.
std::optional<TextStore::Texts> TextStore::read() const {
  std::ostringstream whole;
  whole << std::ifstream(m_file, std::ios::binary).rdbuf();  // which throws nothing, whatever the disk does
  const Value kept = parseJson(whole.str());
  if (!kept.isMap()) return std::nullopt;
  Texts texts;
  for (const auto& [key, text] : kept.entries()) texts.emplace(key, text.text());
  return texts;
}

// Another window of the program may have written since: what was set there stays.
void TextStore::write(std::string_view changed) {
  if (m_file.empty()) return;
  m_unwritten.emplace(changed);
  std::error_code error;
  const std::filesystem::path file = m_file, next = m_file + ".new";
  std::filesystem::create_directories(file.parent_path(), error);
  const FileLock lock(m_file);
  if (std::optional<Texts> now = read()) {
    for (const std::string& key : m_unwritten) {
      now->erase(key);
      now->insert(m_texts.extract(key));
    }
    m_texts = std::move(*now);
  }
  Record texts = Value::map();
  for (const auto& [key, text] : m_texts) texts.set(withoutBrokenBytes(key), withoutBrokenBytes(text));
  if (!writeWhole(next, toJson(texts))) return;
  std::filesystem::rename(next, file, error);
  if (!error) m_unwritten.clear();
}

}  // namespace kx
