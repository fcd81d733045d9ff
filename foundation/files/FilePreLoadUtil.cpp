/*
 * Fetches files by address into a cache on the phone and tells everyone who asked when a file is
 * ready. A preload that finds no file joins the waiting list of its path; the first one there
 * starts the download, fetched moves the result to its final name, and answer empties the list.
 * Packed addresses skip all this and count as ready.
 */
#include "foundation/files/FilePreLoadUtil.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Text.h"

namespace kx {
namespace {

constexpr std::string_view Cache = "file://KXWolf/offline/";

// Packed with the app: there is nothing to fetch.
bool isPacked(std::string_view url) { return url.starts_with("asset:"); }

// The letters and digits after the last dot; none when the address ends in anything else.
std::string_view endingOf(std::string_view url) {
  const std::size_t dot = url.rfind('.');
  if (dot == url.npos || dot + 1 == url.size()) return {};
  const std::string_view ending = url.substr(dot + 1);
  return std::ranges::all_of(ending, [](unsigned char c) { return std::isalnum(c); }) ? ending : std::string_view();
}

}  // namespace

FilePreLoadUtil::FilePreLoadUtil(PageHost& page) : m_page(page) {
  if (page.host().makeHttp) m_http = page.host().makeHttp();
}
FilePreLoadUtil::~FilePreLoadUtil() = default;

std::string FilePreLoadUtil::pathOf(std::string_view url, std::string_view project) {
  if (isPacked(url)) return std::string(url);
  std::string path(Cache);
  if (!project.empty()) path += std::string(project) + '/';
  path += md5Hex(url);
  if (const std::string_view ending = endingOf(url); !ending.empty()) path += '.' + std::string(ending);
  return path;
}

std::string FilePreLoadUtil::absolutePathOf(std::string_view url, std::string_view project) const {
  if (isPacked(url)) return std::string(url);
  // Empty when the host knows no place for the path.
  return m_page.host().files.placeOf(pathOf(url, project)).value_or("");
}

bool FilePreLoadUtil::isHavePreloaded(std::string_view url, std::string_view project) const {
  return isPacked(url) || m_page.host().files.exists(pathOf(url, project));
}

void FilePreLoadUtil::preload(std::string_view url, const LifeSign& owner, Done done, std::string_view project) {
  const std::string path = pathOf(url, project);
  if (isHavePreloaded(url, project)) return done(true);
  // Must be read before the next line, which creates the entry and would make every download look
  // started.
  const bool isUnderWay = m_waiting.contains(path);
  m_waiting[path].add(owner, std::move(done));
  if (isUnderWay) return;
  // Posted instead of called, so a failure reaches the caller after preload has returned, as one
  // from a download would.
  if (url.empty() || !m_http) return m_page.post(m_life, [this, path] { answer(path, false); });
  m_http->download(url, path + ".tmp", m_life, {}, [this, path](const HttpReply& reply) { fetched(path, reply.ok); });
}

// The file gets its name when it is whole, so that a broken one is never played.
void FilePreLoadUtil::fetched(const std::string& path, bool ok) {
  HostFiles& files = m_page.host().files;
  if (!ok) return answer(path, false);
  files.move(path + ".tmp", path, m_life, [this, path, &files](int code, const std::string&) {
    // A file that couldn't be moved is not left behind under its temporary name.
    if (code != HostFiles::Success) files.remove(path + ".tmp", m_life);
    // Keeps the phone's own gallery from showing effects as films of the user's.
    const std::string mark = path.substr(0, path.rfind('/')) + "/.nomedia";
    const bool isFilm = code == HostFiles::Success && path.ends_with(".mp4");
    if (isFilm && m_page.host().system.isAndroid() && !files.exists(mark)) files.create(mark, m_life);
    answer(path, code == HostFiles::Success);
  });
}

void FilePreLoadUtil::answer(const std::string& path, bool ready) {
  // Takes the list out before telling it, so that a listener who calls preload again for this path
  // starts a new download instead of joining a finished one.
  if (const auto waiting = m_waiting.extract(path)) waiting.mapped().tell(ready);
}

}  // namespace kx
