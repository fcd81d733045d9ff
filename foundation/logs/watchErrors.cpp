/*
 * Puts a handler on the host's loop that sorts errors by the page they belong to: a toast on a
 * test page, an uploaded record elsewhere. runFor names that page through host.logger.subject,
 * which the handler reads when an error arrives; without it the page on top is taken.
 */
#include "foundation/logs/watchErrors.h"

#include <cstdio>
#include <string>
#include <utility>

#include "foundation/page/PageParams.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostLogger.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double ReadingTime = 5;

// Without a page, or with one that has no version, the record says "-1".
std::string versionOf(const PageHost* page) {
  const std::string version = page ? page->window().packageVersion() : "";
  return version.empty() ? "-1" : version == "0" ? "hotReload" : version;
}

void upload(const Host& host, const PageHost* page, std::string_view what) {
  if (!host.logger.upload) return;
  const Value record =
      Value::map({{"url", page ? page->window().scriptUrl() : ""}, {"traceback", what}, {"version", versionOf(page)}});
  host.logger.upload(host.system.isIos() ? "release_vela_crash_ios" : "release_vela_crash_android", toJson(record));
}

}  // namespace

void watchErrors(Host& host, bool allowsTestPages) {
  // The old handler is moved into the new one before the assignment, so repeated calls of
  // watchErrors stack up and each handler reports for itself.
  host.loop.onError = [&host, allowsTestPages, before = std::move(host.loop.onError)](std::string_view what) {
    PageHost* page = host.logger.subject ? host.logger.subject : host.navigator.top();
    const bool isTest = page && PageParams(*page, allowsTestPages).isTestEnvironment();
    if (isTest) {
      page->toast(what, ReadingTime);
    } else {
      upload(host, page, what);
    }
    if (before) return before(what);
    std::fprintf(stderr, "traceback => %.*s\n", int(what.size()), what.data());
  };
}

void runFor(PageHost& page, const std::function<void()>& code) {
  Host& host = page.host();
  // The earlier subject is kept and put back, so that one runFor may lie inside another.
  PageHost* const before = std::exchange(host.logger.subject, &page);
  host.loop.run(code);
  host.logger.subject = before;
}

}  // namespace kx
