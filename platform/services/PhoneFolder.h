#pragma once
#include <string>

namespace kx {

// Where a phone keeps its files. Without a given place it gets a folder that is deleted at its end, and keeps its texts
// in memory.
class PhoneFolder {
 public:
  explicit PhoneFolder(std::string place);
  ~PhoneFolder();
  PhoneFolder(const PhoneFolder&) = delete;
  PhoneFolder& operator=(const PhoneFolder&) = delete;

  const std::string& path() const { return m_path; }
  std::string file(const std::string& name) const { return m_passing ? "" : m_path + '/' + name; }

 private:
  bool m_passing;
  std::string m_path;
};

}  // namespace kx
