#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "platform/values/Ids.h"

namespace kx {

class PageHost;

// 32 digits in groups, like "0c1f6b6e-....": 36 characters.
std::string randomId();

// The app's own services for the game, where a phone may lack them or where its two systems and its versions differ:
// each call finds the best that this phone has, or gives a neutral answer.
class AppBridge {
 public:
  explicit AppBridge(PageHost& page) : m_page(page) {}

  UserId getCurrentKanuId() const;
  int getAppVersion() const;  // each system numbers its versions by itself

  std::string uuid() const;  // the phone's own form, where it makes them
  // The first characters of a name. Phones that can't cut show it whole.
  std::string substringToIndex(int index, std::string_view text) const;
  std::string getUrlWithGUID(std::string_view id, std::string_view kind = "") const;
  // The address of a picture from its id. A value that is an address already is returned as it is.
  std::string pictureUrl(std::string_view idOrAddress, std::string_view kind = "") const;

  // ---- Texts that the app's native side reads too. -1: not stored.
  std::optional<std::string> getBusinessDataFromNative(std::string_view key) const;
  int setBusinessDataToNative(std::string_view key, std::string_view text) const;

  double homeBarHeight() const;
  double windowBottomMargin() const;  // below a sheet's content

 private:
  PageHost& m_page;
};

}  // namespace kx
