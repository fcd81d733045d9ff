#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"

namespace kx {

class Loop;

// The app's own folder. Paths start with "file://", which stands for that folder, or with the folder's own path; a path
// that leads out of it is refused. Answers come on a later turn.
class HostFiles {
 public:
  enum Code : int { Success = 0, Refused = -1, Failed = -2 };
  using Done = std::function<void(int code, const std::string& path)>;

  HostFiles(Loop& loop, std::string root);

  const std::string& root() const { return m_root; }
  bool exists(std::string_view path) const;
  // Makes an empty file, with its folders; an existing file stays as it is.
  void create(std::string_view path, const LifeSign& owner, Done done = {});
  void move(std::string_view from, std::string_view to, const LifeSign& owner, Done done = {});  // may replace a file
  void remove(std::string_view path, const LifeSign& owner, Done done = {});  // a folder with all that it holds

  // The real place of a path; nothing when it leads out of the folder.
  std::optional<std::string> placeOf(std::string_view path) const;

 private:
  std::optional<std::string> fileOf(std::string_view path) const;
  void answer(int code, std::string_view path, const LifeSign& owner, Done done);
  Loop& m_loop;
  std::string m_root;
};

}  // namespace kx
