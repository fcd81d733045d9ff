/*
 * Puts the phone's optional services behind plain calls for the room. Two questions decide what
 * happens: whether the host offers the operation at all, and for some features whether the app's
 * build is new enough. A missing operation is skipped or answered with a neutral value, so callers
 * needn't test for it; the HTTP client is the exception and may be null. The host is asked anew on
 * each call, and nothing is cached here.
 */
#include "game_room/core/KXWolfBridge.h"

#include <limits>

#include "foundation/logs/DebugLog.h"
#include "foundation/logs/TraceLogger.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/RoomContext.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostVolumeControl.h"
#include "platform/services/HostWolfBridge.h"

namespace kx::room {
namespace {

// Since which build of the app something works; the two systems count their builds apart.
struct Since {
  int ios, android;
};
// No real build reaches this number, so the comparison in has() fails; a 0 in the table below lets
// every build pass.
constexpr int Never = std::numeric_limits<int>::max();
constexpr Since ExpandsSvga{2408, 0}, NewGiftPanel{2624, 5962}, PlaysToSeveral{2664, 0}, Vibrates{2664, Never};

// The named build itself counts as new enough: on iOS 2624 has the new gift panel and 2623 the
// older one, while Android changes at 5962.
bool has(const Host& host, Since since) {
  return host.system.appVersion >= (host.system.isIos() ? since.ios : since.android);
}

// Drops whatever the operation returns. Calls that need an answer test the operation themselves
// and choose their own fallback.
template <class Operation, class... Args>
void callIfOffered(const Operation& operation, Args&&... args) {
  if (operation) operation(std::forward<Args>(args)...);
}

}  // namespace

KXWolfBridge::KXWolfBridge(RoomContext& room) : AppBridge(room.page()), m_room(room) {}

// ---- Pages

void KXWolfBridge::enterWolfBusiness() const { callIfOffered(m_room.host().wolf.enterBusiness, MainScript); }

// ---- Notes

std::string KXWolfBridge::ownNoteKey(std::string_view what, const RoomId& room) const {
  // For "seat", user 12 and room 34 the key is "seat 12 34".
  return std::string(what) + ' ' + getCurrentKanuId() + ' ' + room;
}

std::string KXWolfBridge::takeNote(std::string_view key) const {
  const std::string text = getBusinessDataFromNative(key).value_or("");
  // The note is emptied, not removed, so a second take gives "" just as a missing note does.
  // Nothing is written when there was no text.
  if (!text.empty()) setBusinessDataToNative(key, "");
  return text;
}

// ---- The device

bool KXWolfBridge::checkMediaIsBusy() const {
  const auto& busy = m_room.host().wolf.mediaBusy;
  return busy && busy(true);
}

void KXWolfBridge::setupMediaBusyStatus(bool busy, bool isFloatWindow) const {
  // The floating flag gets through on iOS only; Android is told false whatever the caller passes.
  callIfOffered(m_room.host().wolf.setMediaBusy, busy, m_room.host().system.isIos() && isFloatWindow);
}

void KXWolfBridge::changeMediaBusinessKey(bool seated) const { callIfOffered(m_room.host().wolf.setInSeat, seated); }
void KXWolfBridge::forbiddenAutoLockScreen(bool forbidden) const {
  callIfOffered(m_room.host().wolf.keepScreenOn, forbidden);
}

void KXWolfBridge::phoneVibrate(int kind) const {
  // Both tests are needed: a new enough build may still lack the operation, and Android is refused
  // even if it offers one.
  if (has(m_room.host(), Vibrates)) callIfOffered(m_room.host().wolf.vibrate, kind);
}

double KXWolfBridge::getSystemVolumn() const {
  const auto& get = m_room.host().volume.get;
  // -1 can't be mistaken for a muted phone, which reads 0.
  return get ? get() : -1;
}
void KXWolfBridge::listenToSystemVolumn(bool on) const { callIfOffered(m_room.host().volume.watch, on); }

void KXWolfBridge::listenToAppEnter(bool on) const {
  const auto& watch = m_room.host().wolf.watchApp;
  // Leaves before the log line, so the trace records only registrations that were really passed
  // on. The exit window's two calls do the same.
  if (!m_room.host().system.isAndroid() || !watch) return;
  watch(on);
  logLifecycle(on ? "registerAppEnterCallback" : "removeAppEnterCallback");
}

// ---- Floating windows

bool KXWolfBridge::canSupportOldFloatWindow() const { return bool(m_room.host().wolf.showFloat); }
bool KXWolfBridge::canSupportNewFloatWindow() const { return bool(m_room.host().wolf.showFloatV2); }

bool KXWolfBridge::checkFloatWindowPermission() const {
  const auto& permission = m_room.host().wolf.floatPermission;
  // Without a permission query the answer is yes. That says nothing about whether a floating
  // window is offered, which is a separate question.
  return !m_room.host().system.isAndroid() || !permission || permission();
}

void KXWolfBridge::hideFloatWindow() const { callIfOffered(m_room.host().wolf.hideFloat); }

void KXWolfBridge::showAppExitFloatWindow(const Value& room) const {
  const auto& show = m_room.host().wolf.showExitFloat;
  // Permission is asked last, once the system and the operation are known to fit. Hiding doesn't
  // ask for it.
  if (!m_room.host().system.isAndroid() || !show || !checkFloatWindowPermission()) return;
  show(room);
  logLifecycle("showAppExitWindow");
}

void KXWolfBridge::hideAppExitFloatWindow() const {
  const auto& hide = m_room.host().wolf.hideExitFloat;
  if (!m_room.host().system.isAndroid() || !hide) return;
  hide();
  logLifecycle("hideAppExitWindow");
}

void KXWolfBridge::logLifecycle(std::string_view step) const {
  m_room.trace().logInfo(TRACE::LOG_TAG::LIFECYCLE, step);
}

// ---- Gifts and animations

bool KXWolfBridge::isSupportSvgaExpand() const { return has(m_room.host(), ExpandsSvga); }
bool KXWolfBridge::usesOlderGiftPanel() const { return !has(m_room.host(), NewGiftPanel); }
bool KXWolfBridge::isGiftPlaySupportMultiPlay() const {
  // The build alone isn't enough: the host must also be able to make a gift player.
  return has(m_room.host(), PlaysToSeveral) && m_room.host().makeGiftPlayer;
}

// ---- The clan's chat

bool KXWolfBridge::supportFamilyIMBussiness() const { return bool(m_room.host().wolf.clan.send); }
int KXWolfBridge::unreadMessageCount() const {
  const auto& unread = m_room.host().wolf.clan.unread;
  return unread ? unread() : 0;
}

void KXWolfBridge::mediaLogReport(const Value& record) const { callIfOffered(m_room.host().wolf.mediaLog, record); }

std::unique_ptr<HostHttpClient> KXWolfBridge::kxVelaHttp(const std::string& service) const {
  if (!m_room.host().makeHttp) return nullptr;
  auto http = m_room.host().makeHttp();
  http->setBaseUrl(service);
  if (DebugLog* log = m_room.debugLog()) {
    // The callback holds bare pointers to this bridge and the log, so it is tied to the room's
    // life.
    http->log(m_room.life(), [this, log](const std::string& url, const Value& params, const HttpReply& reply) {
      const std::string trace = params["parentTraceId"].text();
      // An exchange without a trace id gets a fresh one, so it still has an id in the log.
      log->addExchange(trace.empty() ? uuid() : trace, url, params, int(reply.error["errcode"].whole()), reply.data);
    });
  }
  return http;
}

}  // namespace kx::room
