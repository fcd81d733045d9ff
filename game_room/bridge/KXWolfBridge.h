#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {
class HostHttpClient;
class HostView;
}

namespace kx::room {

class RoomContext;

// The app's own services for the game, where a phone may lack them or where its two systems and its versions differ:
// each call finds the best that this phone has, or gives a neutral answer. What every phone offers alike is asked of
// `room.host()`.
class KXWolfBridge {
 public:
  explicit KXWolfBridge(RoomContext& room) : m_room(room) {}

  std::string getCurrentKanuId() const;
  int getAppVersion() const;  // the two systems count apart

  std::string uuid() const;
  // The first characters of a name. Phones that can't cut show it whole.
  std::string substringToIndex(int index, std::string_view text) const;
  void setViewRoundCorner(HostView& view, double radius) const;
  std::string getUrlWithGUID(std::string_view id, std::string_view kind = "") const;
  // The same for values that may hold an address already.
  std::string pictureUrl(std::string_view idOrAddress, std::string_view kind = "") const;

  // ---- Texts that the app's native side reads too. -1: not stored.
  std::optional<std::string> getBusinessDataFromNative(std::string_view key) const;
  int setBusinessDataToNative(std::string_view key, std::string_view text) const;

  // ---- Pages
  void enterWolfBusiness() const;
  void exitWolfBusiness() const;
  void closeRoom(std::string_view page, int animation = 0) const;
  bool hadRemovePage() const;
  void removePage(std::string_view page) const;
  void removePageInTop(std::string_view page) const;

  // ---- The device
  bool checkMediaIsBusy() const;
  void setupMediaBusyStatus(bool busy, bool isFloatWindow = false) const;
  void changeMediaBusinessKey(bool seated) const;
  void forbiddenAutoLockScreen(bool forbidden) const;
  double homeBarHeight() const;
  double windowBottomMargin() const;  // below a sheet's content
  void phoneVibrate(int kind) const;
  double getSystemVolumn() const;
  void setSystemVolumn(double volume) const;
  void listenToSystemVolumn(bool on) const;
  void listenToAppEnter(bool on) const;

  // ---- Floating windows
  bool canSupportOldFloatWindow() const;
  bool canSupportNewFloatWindow() const;
  bool canShowFloatWindow() const { return canSupportOldFloatWindow() || canSupportNewFloatWindow(); }
  bool checkFloatWindowPermission() const;
  void hideFloatWindow() const;
  void showAppExitFloatWindow(const Value& room) const;
  void hideAppExitFloatWindow() const;

  // ---- Gifts and animations
  bool isSupportSvgaExpand() const;
  bool usesOlderGiftPanel() const;
  bool isGiftPlaySupportMultiPlay() const;

  // ---- The clan's chat
  bool supportFamilyIMBussiness() const;
  int unreadMessageCount() const;

  void mediaLogReport(const Value& record) const;

  // A client of the game's services. On pages under development all that it asks and hears is kept for their debug
  // panel. Nothing on phones that offer none.
  std::unique_ptr<HostHttpClient> kxVelaHttp(const std::string& service) const;

 private:
  void logLifecycle(std::string_view step) const;
  RoomContext& m_room;
};

}  // namespace kx::room
