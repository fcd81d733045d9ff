/*
 * Makes, moves and removes files inside one folder. placeOf turns a path into a real place or
 * refuses it, fileOf also refuses the folder itself, and the operations touch the disk only with
 * what fileOf gave. The work is done during the call; just the answer waits for the loop.
 */
#include "platform/services/HostFiles.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "platform/time/Loop.h"

namespace kx {
namespace fs = std::filesystem;
namespace {

constexpr std::string_view Scheme = "file://";

// What follows the folder's own path; nothing when the path does not begin with it.
std::optional<std::string_view> pathInside(const std::string& folder, std::string_view path) {
  // The rest must be empty or begin with a slash: for the folder /x/app, "/x/app-other" is not
  // inside.
  if (!path.starts_with(folder)) return std::nullopt;
  path.remove_prefix(folder.size());
  return path.empty() || path.front() == '/' ? std::optional(path) : std::nullopt;
}

bool leadsOutOf(const std::string& folder, const fs::path& link) {
  std::error_code lost;  // also a link to nothing: whoever wrote to it would make a file outside
  const fs::path target = fs::canonical(link, lost), inside = fs::canonical(folder, lost);
  // Compares whole parts of the paths; the target is inside when all parts of the folder stand at
  // its beginning. A target that can't be found is an empty path and counts as outside.
  return lost || std::ranges::mismatch(inside, target).in1 != inside.end();
}

bool makeFolderOf(const fs::path& file) {
  std::error_code error;
  fs::create_directories(file.parent_path(), error);
  return !error;
}

// Opening to append makes a missing file and leaves the content of an existing one alone.
bool createFile(const fs::path& file) { return makeFolderOf(file) && std::ofstream(file, std::ios::app); }

// What lies at the target is given up only when the source has taken its place.
bool moveOver(const fs::path& from, const fs::path& to) {
  std::error_code error;
  if (!makeFolderOf(to)) return false;
  // Replaces a file in one step, but fails when the target is a folder with files; the steps below
  // then put that folder aside.
  fs::rename(from, to, error);
  if (!error) return true;
  if (!fs::exists(from, error)) return false;
  const fs::path aside = to.string() + ".old";
  fs::remove_all(aside, error);
  fs::rename(to, aside, error);
  if (error) return false;
  fs::rename(from, to, error);
  std::error_code ignored;
  if (!error) return fs::remove_all(aside, ignored), true;
  // Puts the old target back. This happens when "new/deep" is moved over "new": the source went
  // aside together with its folder, so the second rename failed.
  fs::rename(aside, to, ignored);
  return false;
}

// A path where nothing lies counts as removed. A link is removed without what it points to.
bool removeAll(const fs::path& path) {
  std::error_code error;
  fs::remove_all(path, error);
  return !error;
}

}  // namespace

// Adding an empty part and taking the parent strips a slash at the end, so "app" and "app/" give
// the same root, the form that pathInside compares with.
HostFiles::HostFiles(Loop& loop, std::string root)
    : m_loop(loop), m_root((fs::absolute(root) / "").lexically_normal().parent_path()) {}

std::optional<std::string> HostFiles::placeOf(std::string_view path) const {
  const bool named = path.starts_with(Scheme);
  if (named) path.remove_prefix(Scheme.size());
  const auto inner = pathInside(m_root, path);
  // System calls would end the path at a zero byte and so reach another file than the one checked.
  if ((!named && !inner) || path.find('\0') != path.npos) return std::nullopt;
  fs::path place = m_root;
  // "a/../b" has become "b" before the loop, so a ".." that is left leads out. relative_path()
  // drops the leading slash, since appending an absolute path would replace the root.
  for (const fs::path& part : fs::path(inner.value_or(path)).relative_path().lexically_normal()) {
    if (part == "..") return std::nullopt;
    if (part.empty() || part == ".") continue;
    place /= part;
    std::error_code missing;
    // Checked at each part, so a link in the middle counts too. Parts that don't exist are let
    // through: `create` needs them.
    if (fs::is_symlink(place, missing) && leadsOutOf(m_root, place)) return std::nullopt;
  }
  return place.string();
}

bool HostFiles::exists(std::string_view path) const {
  std::error_code error;
  const auto place = placeOf(path);
  return place && fs::exists(*place, error);
}

// The folder itself is no file to be moved or removed: an empty name from outside would end with all files.
std::optional<std::string> HostFiles::fileOf(std::string_view path) const {
  auto place = placeOf(path);
  return place == m_root ? std::nullopt : place;
}

void HostFiles::create(std::string_view path, const LifeSign& owner, Done done) {
  const auto file = fileOf(path);
  answer(!file ? Refused : createFile(*file) ? Success : Failed, path, owner, std::move(done));
}

void HostFiles::move(std::string_view from, std::string_view to, const LifeSign& owner, Done done) {
  const auto source = fileOf(from), target = fileOf(to);
  answer(!source || !target ? Refused : moveOver(*source, *target) ? Success : Failed, to, owner, std::move(done));
}

void HostFiles::remove(std::string_view path, const LifeSign& owner, Done done) {
  const auto file = fileOf(path);
  answer(!file ? Refused : removeAll(*file) ? Success : Failed, path, owner, std::move(done));
}

void HostFiles::answer(int code, std::string_view path, const LifeSign& owner, Done done) {
  if (!done) return;
  // The answer carries the path as the caller wrote it, copied because the view may end before the
  // later turn.
  m_loop.post(owner, [done = std::move(done), code, path = std::string(path)] { done(code, path); });
}

}  // namespace kx
