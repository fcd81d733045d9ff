#include "platform/services/TextStore.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <iterator>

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
  if (!m_file.empty()) read();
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
  write();
}

void TextStore::remove(std::string_view key) {
  const auto found = m_texts.find(key);
  if (found == m_texts.end()) return;
  m_texts.erase(found);
  write();
}

void TextStore::read() {
  std::ifstream in(m_file, std::ios::binary);
  const Value texts = parseJson(std::string(std::istreambuf_iterator<char>(in), {}));
  for (const auto& [key, text] : texts.entries()) m_texts.emplace(key, text.text());
}

void TextStore::write() const {
  if (m_file.empty()) return;
  Record texts = Value::map();
  for (const auto& [key, text] : m_texts) texts.set(withoutBrokenBytes(key), withoutBrokenBytes(text));
  std::error_code error;
  const std::filesystem::path file = m_file, next = m_file + ".new";
  std::filesystem::create_directories(file.parent_path(), error);
  if (writeWhole(next, toJson(texts))) std::filesystem::rename(next, file, error);
}

}  // namespace kx
