/*
 * Brings a room page into its voice channel, tries again after an error, steps out and back around
 * a pause, and passes mute, camera and volume reports to the running game. setupRtcData may wait
 * for resources before it reaches joinMediaChannel; the engine's answer then arrives in joined or
 * failed through the handlers that listen registers. Whether the page still wants in is kept
 * outside this class, in the shared PageState and the store's isPaused, so these flags are read
 * again at the moment a join or a delayed retry is due.
 */
#include "game_room/core/media/RoomMedia.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/PageState.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/planExit.h"
#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/smallRoom.h"
#include "platform/Host.h"
#include "platform/services/HostPackageManager.h"
#include "platform/services/HostSystem.h"

namespace kx::room {
namespace {

constexpr std::string_view NoMedia = "音视频服务接入失败，请退出重试",
                           NoMediaInSmallRoom = "音频服务接入失败，请退出重试";

}  // namespace

RoomMedia::RoomMedia(RoomContext& room, KXWolfRoomSoundManager& sound, PageState& state,
                     std::function<void(const Volumes&)> heard)
    : m_room(room), m_sound(sound), m_state(state), m_heard(std::move(heard)), m_preview(room, sound, [this] {
        // Evaluated when the preview calls it, so it sees the seat and the channel of that moment
        // and not those at construction.
        const OwnSeat seat = ownSeat(m_room);
        return isInChannel() && seat.isInGame && seat.camera != ForbidVideo;
      }) {
  listen();
}

// Looked up at each call and not kept, so a handler that fires late gets the game of that moment,
// or null.
RunningMode* RoomMedia::mode() const { return m_room.running.mode; }

bool RoomMedia::isPaused() const { return m_room.store().media.isPaused; }
// A pause in a small room leaves leaveChannel false, so isPaused has to be asked here as well.
bool RoomMedia::isInChannel() const { return !m_state.leaveChannel && !isPaused() && m_sound.isJoined(); }

// The handlers are bound to m_life, the member declared last and so destroyed first, ahead of
// m_muted, which they use.
void RoomMedia::listen() {
  m_sound.onRoomJoinChannel(m_life, [this] { joined(); });
  m_sound.onRoomEngineError(m_life, [this](int, const std::string&) { failed(); });
  m_sound.onRoomAudioVolumeReport(m_life, [this](const auto& speaking) { showVolumes(speaking); });
  m_sound.onAudioDidMute(m_life, [this](bool mute, Uid uid) {
    if (mute) {
      // Remembered for showVolumes, which leaves these users out where the system is not iOS.
      m_muted.insert(uid);
    } else {
      m_muted.erase(uid);
    }
    if (mode()) mode()->audioDidMute(mute, uid);
  });
  // A pause silences the engine alone: the game keeps whether the microphone is open, for the time after it.
  m_sound.onAudioLocalDidMute(m_life, [this](bool mute, Uid uid) {
    if (mode() && !isPaused()) mode()->audioDidMute(mute, uid);
  });
  m_sound.onVideoMute(m_life, [this](bool mute, Uid uid) {
    if (mode()) mode()->onVideoMute(mute, uid);
  });
  m_sound.onVideoChannelAdded(m_life, [this](Uid uid) {
    if (mode()) mode()->onVideoChannelAdded(uid);
  });
  m_sound.onLeaveChannel(m_life, [this](Uid uid) {
    // Whoever comes back later counts as unmuted until a new report says otherwise.
    m_muted.erase(uid);
    if (mode()) mode()->onLeaveChannel(uid);
  });
}

// ---- Joining

void RoomMedia::setupRtcData(const Value& roomInfo) {
  // Gives up a resource check or a delayed retry that still belongs to an earlier way in.
  m_joining.restart();
  const Host& host = m_room.host();
  const auto& check = host.packages.checkResources;
  if (host.system.isIos() || !check) return joinMediaChannel(roomInfo);

  Record names = Value::list({"record_effects_video", "quick_chat_video", "vela_source"});
  if (host.makeLiveEngine) names.add("media_effect");
  HostPackageManager::Check waiting;
  // roomInfo is captured by value, as the caller's reference may be gone when the check ends. A
  // failed check does nothing here; leaving the room is up to closed.
  waiting.done = [this, roomInfo](bool ok) {
    if (ok) joinMediaChannel(roomInfo);
  };
  waiting.closed = [this] {
    m_room.page().after(0.2, m_life, [this] {
      // The page is looked up after the delay, since it may have gone in the meantime.
      if (m_room.running.page) m_room.running.page->closeRoom({.quitType = NoMediaResources, .leaveReason = 1014});
    });
  };
  // True means that the resources are there already; otherwise the join waits for done.
  const bool isThere = check(names, m_joining, std::move(waiting));
  if (isThere) joinMediaChannel(roomInfo);
}

void RoomMedia::joinMediaChannel(const Value& roomInfo) {
  m_joining.restart();
  // The gate for a first join, a late resource check and a resume alike. It stands before the
  // resets below, so a refused join leaves the flags as they were.
  if (m_state.hadDestroy || isPaused()) return;
  if (!isSmallRoom(m_room)) m_state.leaveChannel = false;  // an error brings him back from now on
  m_triedAgain = false;                                    // whatever has failed before, or outside
  m_muted.clear();
  const KXWolfRoomMsgDataPool& store = m_room.store();
  const MediaSettings& server = store.media;
  // A type of 0 becomes 1, and the app id is looked up with the same number so that the two fit.
  const int maker = server.getMediaServerType() ? server.getMediaServerType() : 1;
  // Host, guest and player join as Speaker even with a closed microphone; the role says who may
  // speak, not who does.
  const bool speaks = ownSeat(m_room).kind != OwnSeat::None;
  m_sound.joinChannel({.channelId = store.getRoomId(),
                       .channelKey = server.getMediaChannelKey(),
                       .userSign = server.getMediaUserSign(),
                       .serverType = maker,
                       .appId = server.getMediaAppID(maker),
                       .logAppId = server.getMediaLogAppid(),
                       .logSecret = server.getMediaLogSecret(),
                       .uid = roomInfo["user_info"]["uid"].whole(),
                       .role = speaks ? HostMediaEngine::Speaker : HostMediaEngine::Listener,
                       .video = mode() && mode()->getGameMediaType() == 1,
                       .gameMode = store.getGameMode(),
                       .parentRoomId = store.getParentId()});
}

void RoomMedia::joined() {
  // After a success the next error gets a retry of its own.
  m_triedAgain = m_state.leaveChannel = false;
  if (m_state.muteAudio) m_room.toast("游戏已静音, 按音量键+即可听到对方声音", 2);
  // Sent with false too, so that the engine follows the page's state after a join.
  m_sound.muteAllRemoteAudio(m_state.muteAudio);
  m_sound.updateLocalBlackList(m_sound.getLocalBlackList());  // this engine has not heard of it

  const std::string self = m_room.store().self.getKanuId();
  const OwnSeat seat = ownSeat(m_room);
  if (seat.isInGame && seat.camera == OpenVideo && mode()->getGameMediaType() == 1) {
    tellOwnCamera(m_room, 0);  // as a join closes it
  }
  if (mode()) mode()->refreshUserMediaStatus(self);
  m_room.events().post(RefreshMicStatus{self});
  if (mode()) mode()->gameToJoinChannelSuccess();
}

// One more try for each join. A small room says each time that it was in vain.
void RoomMedia::failed() {
  // The retry calls the sound manager directly and does not pass joinMediaChannel, so the flag
  // survives it: a second error before joined ends here.
  if (m_triedAgain) {
    if (isSmallRoom(m_room)) return m_room.toast(NoMediaInSmallRoom, 2);
    if (!std::exchange(m_toldFailure, true)) m_room.toast(NoMedia, 2);
    return;
  }
  m_triedAgain = true;
  // Asked now and again when the 0.5 s are over, as the user may leave or a pause may begin in
  // between.
  const auto staysOut = [this] { return m_state.hadDestroy || m_state.leaveChannel || isPaused(); };
  if (staysOut()) return;
  m_room.page().after(0.5, m_joining, [this, staysOut] {
    if (!staysOut()) m_sound.reJoinChannel();
  });
}

// A small room tries again after an error even in the first join after the pause.
void RoomMedia::pauseMediaBusiness() {
  // Set before the engine is touched, so that the local mute this causes is not taken for the
  // user's own wish and passed to the game.
  m_room.store().media.isPaused = true;
  if (!isSmallRoom(m_room)) m_state.leaveChannel = true;
  m_sound.own.update();
  m_sound.closePreviewView();
  m_sound.leaveChannel();
  if (!ownSeat(m_room).isInGame) return;
  m_room.page().after(0.1, m_life, [this] {
    if (mode()) mode()->refreshUserMediaStatus(m_room.store().self.getKanuId());
    // A volume of 0 for the own user, so that no speaking effect stays on his seat.
    if (mode()) mode()->displayVoiceEffect({{m_sound.getUserID(), 0}});
  });
}

void RoomMedia::resumeMediaBusiness() {
  // Has to come before the join, which refuses while paused, and before the return below, so that
  // a later setupRtcData can get in.
  m_room.store().media.isPaused = false;
  if (m_room.store().roomStatus == KX_WOLF_ROOM_STATUS::UnInit) return;  // the door is still closed
  joinMediaChannel(m_room.store().getRoomInfo());
  if (m_state.hadDestroy || !m_room.host().system.isIos()) return;
  m_room.bridge().setupMediaBusyStatus(true);
  m_room.store().media.hadMediaBusy = true;
}

// ---- Who speaks

void RoomMedia::showVolumes(const std::vector<HostMediaEngine::Speaking>& speaking) {
  const bool isIos = m_room.host().system.isIos();
  const Uid self = m_sound.getUserID();
  std::map<Uid, double> volumes;
  // The engine reports the own user as 0: with the own id 11, {0, 0.3} becomes {11, 0.3}.
  for (const auto& [uid, volume] : speaking) volumes[uid ? uid : self] = volume;
  if (!m_sound.getRtcMicStatus()) {
    // Adds the own user even if the report lacks him, so a closed microphone shows as 0.
    volumes[self] = 0;
  } else if (isIos && !isSmallRoom(m_room) && m_room.store().media.getMediaServerType() == 3) {
    volumes[self] = 0.5;  // this maker's engine does not measure the own voice there
  }
  if (!isIos) std::erase_if(volumes, [this](const auto& each) { return m_muted.contains(each.first); });

  if (m_heard) m_heard(volumes);
  if (mode()) mode()->displayVoiceEffect(volumes);
  // Moved last, as the listener and the game read the map before.
  m_room.store().media.uid_volumes = std::move(volumes);
}

void RoomMedia::openVideoLivePreviewProcess(const LifeSign& owner, KXWolfRoomVideoLivePreviewUtils::Preview preview) {
  if (!isInChannel()) return m_room.page().toast(NoMedia);
  m_preview.openVideoLivePreviewProcess(owner, std::move(preview));
}

}  // namespace kx::room
