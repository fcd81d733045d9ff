/*
 * Asks the host for functions that the app may have left unset, and checks each one before calling
 * it. Where one is missing, the answer is made here, taken from the page's window, or is empty.
 * Nothing is cached, so each call sees the host as it is then.
 */
#include "foundation/page/AppBridge.h"

#include <random>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/views/PageWindow.h"

namespace kx {

// Dashes go before the digits 8, 12, 16 and 20, which gives groups of 8, 4, 4, 4 and 12. Each
// thread seeds its generator once and has it to itself, so no lock is needed.
std::string randomId() {
  static thread_local std::mt19937_64 random{std::random_device{}()};
  std::string id;
  for (int i = 0; i < 32; ++i) {
    if (i == 8 || i == 12 || i == 16 || i == 20) id += '-';
    id += "0123456789abcdef"[random() % 16];
  }
  return id;
}

UserId AppBridge::getCurrentKanuId() const { return m_page.host().user.id; }
int AppBridge::getAppVersion() const { return m_page.host().system.appVersion; }

std::string AppBridge::uuid() const {
  const auto& unique = m_page.host().wolf.uniqueId;
  return unique ? unique() : randomId();
}

std::string AppBridge::substringToIndex(int index, std::string_view text) const {
  constexpr int CutsOnIos = 1822;  // from this build on
  const HostSystem& system = m_page.host().system;
  const auto& cut = m_page.host().wolf.cutText;
  // Android needs only the function; iOS needs build 1822 or later too, so 1821 returns the whole
  // text.
  return cut && (system.isAndroid() || system.appVersion >= CutsOnIos) ? cut(text, index) : std::string(text);
}

std::string AppBridge::getUrlWithGUID(std::string_view id, std::string_view kind) const {
  const auto& make = m_page.host().system.pictureUrl;
  return id.empty() || !make ? "" : make(id, kind);
}

std::string AppBridge::pictureUrl(std::string_view idOrAddress, std::string_view kind) const {
  // Anything with "://" in it counts as an address; `kind` has no effect on it.
  return idOrAddress.find("://") != idOrAddress.npos ? std::string(idOrAddress) : getUrlWithGUID(idOrAddress, kind);
}

std::optional<std::string> AppBridge::getBusinessDataFromNative(std::string_view key) const {
  const auto& get = m_page.host().wolf.get;
  return key.empty() || !get ? std::nullopt : get(key);
}

int AppBridge::setBusinessDataToNative(std::string_view key, std::string_view text) const {
  const auto& set = m_page.host().wolf.set;
  if (key.empty() || !set) return -1;
  set(key, text);
  // Says that the text was handed over; what became of it is not asked.
  return 0;
}

double AppBridge::homeBarHeight() const {
  const auto& height = m_page.host().wolf.homeBarHeight;
  return m_page.host().system.isIos() && height ? height() : m_page.window().homeBarHeight();
}

double AppBridge::windowBottomMargin() const { return m_page.host().system.isIos() ? homeBarHeight() : 0; }

}  // namespace kx
