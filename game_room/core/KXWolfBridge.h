#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "foundation/page/AppBridge.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx {
class HostHttpClient;
}

namespace kx::room {

class RoomContext;

// The app's services for a room. For services that are alike on all phones use `room.host()`.
class KXWolfBridge : public AppBridge {
 public:
  explicit KXWolfBridge(RoomContext& room);

  // ---- Pages
  void enterWolfBusiness() const;

  // ---- Notes that the phone keeps until the user comes back into a room
  // The key of a note that is for this user and this room alone: others may use the phone meanwhile.
  std::string ownNoteKey(std::string_view what, const RoomId& room) const;
  std::string takeNote(std::string_view key) const;  // its text, which is gone then

  // ---- The device
  bool checkMediaIsBusy() const;
  void setupMediaBusyStatus(bool busy, bool isFloatWindow = false) const;
  void changeMediaBusinessKey(bool seated) const;
  void forbiddenAutoLockScreen(bool forbidden) const;
  void phoneVibrate(int kind) const;
  double getSystemVolumn() const;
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

  // A client of the game's services; nothing on a phone without one. On pages under development their debug panel keeps
  // all requests and answers.
  std::unique_ptr<HostHttpClient> kxVelaHttp(const std::string& service) const;

 private:
  void logLifecycle(std::string_view step) const;
  RoomContext& m_room;
};

}  // namespace kx::room
