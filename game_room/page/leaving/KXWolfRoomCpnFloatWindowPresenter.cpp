/*
 * Leaves the room page for a small window of the phone that goes on with the same sound engine. An
 * event on the room's bus starts it, and canSupportShowFloatWindow picks the newer window, the
 * older one or none. Both ways gather a record about the room, with the address that leads back,
 * then release microphone and camera, and hand over the engine last. The newer window also gets
 * what it needs for the message connection. Separately, a window for the app in the background is
 * shown and hidden through the bridge.
 */
#include "game_room/page/leaving/KXWolfRoomCpnFloatWindowPresenter.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/logs/TraceLogger.h"
#include "foundation/page/Gotos.h"
#include "foundation/page/PageParams.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/smallWindow.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostWolfBridge.h"

namespace kx::room {
namespace {

// The numbers in which a seat's microphone is compared and which the newer window receives as
// mediaType.
enum Microphone : int { NoSeat = 0, Open = 1, Closed = 2 };

}  // namespace

KXWolfRoomCpnFloatWindowPresenter::KXWolfRoomCpnFloatWindowPresenter(RoomContext& room) : m_room(room) {
  room.events().on<ShowFloatWindow>(m_life, [this](const ShowFloatWindow&) { showFloatWindow(); });
}

void KXWolfRoomCpnFloatWindowPresenter::showFloatWindow() {
  switch (canSupportShowFloatWindow(m_room)) {
    case SmallWindow::Newer: showNewFloatWindow(); break;
    case SmallWindow::Older: showOldFloatWindow(); break;
    case SmallWindow::None: break;
  }
  m_room.trace().logInfo(TRACE::LOG_TAG::LIFECYCLE, "open FloatView");
}

void KXWolfRoomCpnFloatWindowPresenter::showOldFloatWindow() {
  m_room.api().DDStatistic("xiaochuang001");
  // What goes into handOver becomes part of the way back into the room; what is set on its result
  // is for the window itself.
  Record room = handOver(Value::map({{"inner_source", "xiaochuangjinfang"}}));
  room.set("extDict", m_room.api().baseParams());
  // Own microphone and camera are given up before the engine changes hands, so the window does not
  // start with them still wanted.
  releaseMedia(false);
  room.set("rtcVersionType", m_room.running.sound->getRTCEngineVersionType());
  m_room.host().wolf.showFloat(m_room.running.sound->getRTCEngine(), room);
}

void KXWolfRoomCpnFloatWindowPresenter::showNewFloatWindow() {
  m_room.api().DDStatistic("new-xiaochuang001");
  const KXWolfRoomMsgDataPool& store = m_room.store();
  KXWolfRoomSoundManager& sound = *m_room.running.sound;
  Record room = handOver(Value::map({{"inner_source", "new-xiaochuang"}, {"ext", R"({"gototype":"1"})"}}));
  room.set("apiDict", m_room.api().baseParams().set("roomid", store.getRoomId()));
  // The window takes over the message connection as well, so it gets the ping parameters here and
  // the connection itself in the last call.
  room.set("imDict", m_room.running.im->getIMPingParams());
  room.set("quitWinMode", store.switches.getQuitWinMode());
  room.set("gameType", idOf(store.getGameMode()));
  room.set("server_type", store.media.getMediaServerType());
  releaseMedia(true);
  room.set("mediaType", closeMicrophone());
  // Only the pictures of the others are muted; their sound goes on.
  sound.muteAllRemoteVideo(true);
  room.set("rtcVersionType", sound.getRTCEngineVersionType());
  m_room.host().wolf.showFloatV2(sound.getRTCEngine(), m_room.running.im->getConnectImj(), room);
}

// Nobody shall speak into a room that he no longer sees, nor be seen there.
void KXWolfRoomCpnFloatWindowPresenter::releaseMedia(bool toNewerWindow) const {
  m_room.running.sound->own.wantMicrophone(false);
  m_room.running.sound->own.wantCamera(false);
  // Reads the flag and clears it in one step, so the bridge is told once, and a release without
  // busy media says nothing.
  if (std::exchange(m_room.store().media.hadMediaBusy, false))
    m_room.bridge().setupMediaBusyStatus(false, toNewerWindow);
}

// The seat waits in the room, so the server hears of its microphone.
int KXWolfRoomCpnFloatWindowPresenter::closeMicrophone() const {
  const OwnSeat seat = ownSeat(m_room);
  if (seat.kind == OwnSeat::None) return NoSeat;
  if (seat.microphone != Open) return seat.microphone;
  tellOwnMicrophone(m_room, 0);
  return Closed;
}

Record KXWolfRoomCpnFloatWindowPresenter::describeRoom() const {
  const KXWolfRoomMsgDataPool& store = m_room.store();
  return Value::map({{"roomid", store.getRoomId()}, {"name", "星沙夜局"}, {"cover", store.getRoomCover()}});
}

// With the way back into the room, which takes the parameters.
Record KXWolfRoomCpnFloatWindowPresenter::handOver(Record params) const {
  params.set("entry", "wolfMainRoom").set("source", m_room.params().text("source"));
  params.set("roomid", m_room.store().getRoomId()).set("allowSlideBack", "0");
  const VelaPageManager pages(m_room.page(), {PackageIdIos, PackageIdAndroid});
  const std::string back = pages.getActionMap("KXWolfMain", params, int(PageAnimation::RightToLeft));
  return describeRoom().set("gotoUrl", back).set("uid", m_room.store().media.getMediaUid());
}

// ---- The app in the background

void KXWolfRoomCpnFloatWindowPresenter::showAppExitWindow() {
  if (m_room.store().switches.getIMClientSwitch() != 0) m_room.bridge().showAppExitFloatWindow(describeRoom());
}

// Asks the same switch as showAppExitWindow: while it is 0, the bridge hears of neither showing
// nor hiding.
void KXWolfRoomCpnFloatWindowPresenter::hideAppExitWindow() {
  if (m_room.store().switches.getIMClientSwitch() != 0) m_room.bridge().hideAppExitFloatWindow();
}

}  // namespace kx::room
