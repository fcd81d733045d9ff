#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/time/Listeners.h"

namespace kx {

class HostHttpClient;
class PageHost;

// Effect and sound files, each fetched once and then played from the phone. A project is a folder of the cache.
class FilePreLoadUtil {
 public:
  using Done = std::function<void(bool ready)>;
  static constexpr std::string_view Effects = "VideoEffect";

  explicit FilePreLoadUtil(PageHost& page);
  ~FilePreLoadUtil();

  // Answers at once when the file is there. Several calls for one file share its download.
  void preload(std::string_view url, const LifeSign& owner, Done done, std::string_view project = Effects);
  bool isHavePreloaded(std::string_view url, std::string_view project = Effects) const;
  // Named by the address, with its ending: "file://KXWolf/offline/VideoEffect/0cc1....mp4".
  static std::string pathOf(std::string_view url, std::string_view project = Effects);
  std::string absolutePathOf(std::string_view url, std::string_view project = Effects) const;

 private:
  void fetched(const std::string& path, bool ok);
  void answer(const std::string& path, bool ready);

  PageHost& m_page;
  std::unique_ptr<HostHttpClient> m_http;
  std::map<std::string, Listeners<bool>, std::less<>> m_waiting;  // by path
  Lifetime m_life;
};

}  // namespace kx
