/*
 * Fills the engine's settings from a channel and the server's media settings, then joins, leaves
 * and joins again with them. Two subclasses cover the two engine generations: joinChannel() calls
 * their prepare() between the common settings and the join, and they differ in how they treat
 * roles, errors and logs. The factory at the end chooses between them. A delayed new join hangs on
 * m_rejoin, which joining, joining again and leaving restart to cancel it.
 */
#include "game_room/core/media/MediaEngineWrapper.h"

#include "foundation/logs/TraceLogger.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/RoomSwitches.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::room {
namespace {

using Stream = HostMediaEngine::Stream;

// The older generation. It needs special treatment for iOS in its settings and its role changes.
class KXWolfComponentAV final : public MediaEngineWrapper {
 public:
  using MediaEngineWrapper::MediaEngineWrapper;
  int getRTCEngineVersionType() const override { return 0; }

  void leaveChannel() override {
    // joinChannel() sets both again. reJoinChannel() tells the engine to leave directly and
    // doesn't pass here, so it keeps them.
    m_engine->settings.audioProfile = m_engine->settings.audioScenario = 0;
    MediaEngineWrapper::leaveChannel();
  }

  void changeRole(int role) override {
    // On iOS a change to the role that the settings already hold isn't passed on; Android gets the
    // call in either case.
    if (!isIos() || m_engine->settings.role != role) MediaEngineWrapper::changeRole(role);
  }

  void noteKeyNeeded() override {
    const HostSystem& phone = m_room.host().system;
    // One line, separated by commas: system, app version, device, room user, channel uid and a
    // fixed mark. The key itself is not in it.
    const std::string line = std::string(isIos() ? "iOS" : "Android") + ", " + std::to_string(phone.appVersion) + ", " +
                             phone.device + ", " + m_room.bridge().getCurrentKanuId() + ", " +
                             std::to_string(m_engine->settings.uid) + ", request_channel_key_av_component";
    m_room.api().log2Kibana("AGORA_LOG", line, "agora_error", false, std::int64_t(m_room.host().unixTime()));
  }

 private:
  bool isIos() const { return m_room.host().system.isIos(); }

  void prepare() override {
    HostMediaEngine::Settings& with = m_engine->settings;
    with.reconnects = isIos();
    with.webInterop = with.logOn = true;
    with.serviceType = "newGameLiveLog";
    with.volumeReportSeconds = 0.5;
    // Merged, not assigned: joinChannel() has already put the log's id and secret into this map.
    if (!isIos()) with.log.merge(Value::map({{"interval", 5000}, {"count", 6}}));  // lines for `onLog`, in batches
  }
};

// The newer generation, which traces the own join and its errors.
class KXWolfLiveEngine final : public MediaEngineWrapper {
 public:
  using MediaEngineWrapper::MediaEngineWrapper;
  int getRTCEngineVersionType() const override { return 1; }

  void noteOwnJoin() override { m_room.trace().logTrace(entity(TRACE::BIZ2::RTC_SUCCESS)); }

  bool isError(int code, int detail, const std::string& message) override {
    constexpr int Harmless = 10000;
    // Neither logged nor passed on to the room.
    if (code == Harmless) return false;
    TraceEntity error = entity(TRACE::BIZ2::RTC_ERROR);
    error.msg = code;
    error.errorCode = detail;
    error.errorMsg = message;
    // Logged here, before the sound manager decides whether the room may hear of it.
    m_room.trace().logTrace(error);
    return true;
  }

 private:
  void prepare() override {
    m_engine->settings.logOn = !m_room.store().switches.getSocketEnv();
    m_engine->settings.volumeReportSeconds = 1;
  }

  // Keys and signatures stay out of the logs.
  TraceEntity entity(std::string_view what) const {
    // Read from the settings, so it describes the channel of the last joinChannel().
    const HostMediaEngine::Settings& with = m_engine->settings;
    return {.biz1 = TRACE::BIZ1::RTC,
            .biz2 = what,
            .biz3 = with.vendor,
            .content = Value::map({{"rtcType", with.vendor},
                                   {"channelId", with.channel},
                                   {"role", with.role},
                                   {"media_type", with.video ? 1 : 0},
                                   {"game_mode", with.businessType}})};
  }
};

}  // namespace

void MediaEngineWrapper::joinChannel(const MediaChannel& channel) {
  // Cancels a new join that is still waiting; it would otherwise enter a second time on top of
  // this one.
  m_rejoin.restart();
  HostMediaEngine* engine = m_engine.get();
  HostMediaEngine::Settings& with = engine->settings;
  // Reads the vendor that the settings held before this call, as the channel's own is written
  // below. Moving that line up would change which joins get this.
  if (with.vendor == 1) tell(engine, &HostMediaEngine::recordVolume, 1);
  // A listener enters with the microphone shut. This comes before the join, so nothing is sent in
  // between.
  if (channel.role == HostMediaEngine::Listener) muteLocal(Stream::Audio, true);
  with.role = channel.role;
  with.vendor = channel.serverType;
  with.appId = channel.appId;
  with.channelKey = channel.channelKey;
  with.userSign = channel.userSign;
  with.channel = channel.channelId;
  with.uid = channel.uid;
  with.video = channel.video;
  if (channel.video) {
    with.videoBitRate = 500'000;
    with.frameRate = 15;
    with.resolution = {176, 176};
    tell(engine, &HostMediaEngine::muteAllRemote, Stream::Video, false);
  }
  with.audioVideoFlag = channel.video ? 1 : 2;
  with.businessType = with.provider = static_cast<int>(idOf(channel.gameMode));
  with.log = Value::map({{"media_log_appid", channel.logAppId}, {"media_log_secret", channel.logSecret}});

  const MediaSettings& server = m_room.store().media;
  // No profile from the server means 0.
  with.audioProfile = server.getAudioProfile().value_or(0);
  with.audioScenario = server.getAgAudioScenario();
  with.profile = server.getProfile();
  with.scenario = server.getScenario();
  with.volumeSmoothing = 3;
  // Has to follow the lines above, because a subclass adds to the log map and sets further fields,
  // and to precede enter(), so that the join finds the settings complete.
  prepare();
  enter();
}

void MediaEngineWrapper::enter() {
  tell(m_engine.get(), &HostMediaEngine::join, m_engine->settings.video);
  // The camera starts shut after a first join and after a repeated one; opening it is a step of
  // its own.
  muteLocal(Stream::Video, true);
}

void MediaEngineWrapper::reJoinChannel() {
  // Two calls in quick succession lead to two leaves but one join, as the second cancels the first
  // one's wait.
  m_rejoin.restart();
  tell(m_engine.get(), &HostMediaEngine::leave);
  m_room.page().after(0.1, m_rejoin, [this] {
    // Read after the wait and not at the call, so a key stored in the meantime is the one used.
    m_engine->settings.channelKey = m_room.store().media.getMediaChannelKey();
    m_engine->settings.userSign = m_room.store().media.getMediaUserSign();
    enter();
  });
}

void MediaEngineWrapper::leaveChannel() {
  // Without this a waiting join would bring the user back into the channel just left.
  m_rejoin.restart();
  tell(m_engine.get(), &HostMediaEngine::leave);
}

void MediaEngineWrapper::changeRole(int role) { tell(m_engine.get(), &HostMediaEngine::changeRole, role); }

void MediaEngineWrapper::muteLocal(Stream stream, bool mute) {
  (stream == Stream::Audio ? m_micOpen : m_cameraOpen) = !mute;
  // The flags above record what was asked for, without waiting for the engine to confirm it.
  tell(m_engine.get(), &HostMediaEngine::muteLocal, stream, mute);
}

std::unique_ptr<MediaEngineWrapper> makeMediaEngineWrapper(RoomContext& room, const MediaChannel& channel) {
  const Host& host = room.host();
  // The newer engine is preferred when the host offers both. The older one has to know the
  // channel's server type and app id when it is made. With neither there is no wrapper, and the
  // sound manager's joinChannel() stops there.
  if (host.makeLiveEngine) return std::make_unique<KXWolfLiveEngine>(room, host.makeLiveEngine("wolf"));
  if (!host.makeMediaEngine) return nullptr;
  return std::make_unique<KXWolfComponentAV>(room, host.makeMediaEngine(channel.serverType, channel.appId));
}

}  // namespace kx::room
