/*
 * Holds one engine wrapper from the first join until destroy() and passes the engine's events on
 * to the room through slots. Calls go down through engine(), or through joinedEngine() where the
 * own join must have been confirmed first. When the engine needs a new key, the key is fetched
 * from the server, stored in the media settings and handed to the engine, followed by a new join
 * or a report to the room. Listeners, key requests and delayed sounds are tied to the wrapper's
 * life, so dropping the wrapper ends them too.
 */
#include "game_room/core/media/KXWolfRoomSoundManager.h"

#include <algorithm>
#include <utility>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"

namespace kx::room {
namespace {

using Engine = HostMediaEngine;

constexpr double KeyReportPause = 1;  // an expired key is told once in this time
constexpr int KeyExpired = 109;

}  // namespace

// The store gets callbacks that hold `this`, so the destructor has to take them back.
KXWolfRoomSoundManager::KXWolfRoomSoundManager(RoomContext& room) : own(room, *this), m_room(room) {
  room.running.sound = this;
  room.store().media.micOpen = [this] { return getRtcMicStatus(); };
  room.store().media.cameraOpen = [this] { return getRtcVideoStatus(); };
}

KXWolfRoomSoundManager::~KXWolfRoomSoundManager() {
  // Comes first, while the room's pointers to this object still stand; the engine is told to close
  // while it is still there.
  destroy();
  m_room.store().media.micOpen = m_room.store().media.cameraOpen = nullptr;
  m_room.running.sound = nullptr;
}

std::shared_ptr<Engine> KXWolfRoomSoundManager::getRTCEngine() const { return m_rtc ? m_rtc->getRTCEngine() : nullptr; }
int KXWolfRoomSoundManager::getRTCEngineVersionType() const { return m_rtc ? m_rtc->getRTCEngineVersionType() : -1; }
// The raw pointer is meant for use within one call: destroy() drops the wrapper that it comes
// from.
Engine* KXWolfRoomSoundManager::engine() const { return m_rtc ? m_rtc->getRTCEngine().get() : nullptr; }
Engine* KXWolfRoomSoundManager::joinedEngine() const { return m_joined ? engine() : nullptr; }

// ---- The channel

void KXWolfRoomSoundManager::joinChannel(const MediaChannel& channel) {
  // Kept even when no engine can be made: getUserID(), isOwn() and the choice of the key request
  // read it.
  m_channel = channel;
  m_isEntering = true;
  // A new join may report an expired key at once, however recent the last report was.
  m_keyReported.reset();
  // A later join uses the same wrapper again and skips listen(), so the listeners are not bound
  // twice.
  if (!m_rtc) {
    m_rtc = makeMediaEngineWrapper(m_room, channel);
    if (!m_rtc) return;
    listen();
  }
  m_rtc->joinChannel(channel);
}

void KXWolfRoomSoundManager::listen() {
  Engine& engine = *m_rtc->getRTCEngine();
  const Lifetime& life = m_rtc->life;
  engine.onJoined(life, [this](const std::string&, Uid uid) {
    // Others who join are ignored here; uid 0 counts as the own user, as isOwn() says.
    if (!isOwn(uid)) return;
    // Has to be set before own.joined(), because switchRole() does nothing until joinedEngine()
    // has an engine. The room is told last, when the own role and devices have been dealt with.
    m_joined = true;
    m_isEntering = false;
    m_rtc->noteOwnJoin();
    own.joined();
    onRoomJoinChannel.fire();
  });
  engine.onLeft(life, [this](Uid uid, int) {
    // The room hears of whoever leaves, but only the own leaving ends the joined state.
    if (isOwn(uid)) m_joined = false;
    onLeaveChannel.fire(uid);
  });
  engine.onError(life, [this](int code, int detail, const std::string& message) {
    // isError() is asked first, so an engine that logs its errors there does so even while a key
    // is awaited and the room is kept out of it.
    if (m_rtc->isError(code, detail, message) && !m_awaitsKey) onRoomEngineError.fire(code, message);
  });
  engine.onKeyNeeded(life, [this] { keyNeeded(); });
  engine.onVolumes(life,
                   [this](const std::vector<Engine::Speaking>& speaking) { onRoomAudioVolumeReport.fire(speaking); });
  engine.onRemoteMuted(life, [this](Stream stream, bool mute, Uid uid) {
    (stream == Stream::Audio ? onAudioDidMute : onVideoMute).fire(mute, uid);
  });
  engine.onFirstVideo(life, [this](Uid uid) { onVideoChannelAdded.fire(uid); });
  engine.onPreviewEnd(life, [this] { onPreviewViewCountEnd.fire(); });
  engine.onPreviewCancel(life, [this] { onPreviewViewCancel.fire(); });
  engine.onLog(life, [this](const Value& batch) { reportLog(batch); });
}

void KXWolfRoomSoundManager::reJoinChannel() {
  // Marks the join as unconfirmed, so a key that turns out to have expired leads to one more try
  // in refreshChannelKey().
  m_isEntering = true;
  if (m_rtc) m_rtc->reJoinChannel();
}
void KXWolfRoomSoundManager::leaveChannel() {
  // A key that arrives after this no longer causes a new join. m_joined stays as it is until the
  // engine reports the leaving.
  m_isEntering = false;
  if (m_rtc) m_rtc->leaveChannel();
}

void KXWolfRoomSoundManager::destroy(bool isSmallWindow) {
  // Needs the engine, so it comes before the wrapper is dropped, also when the small window takes
  // over.
  closePreviewView();
  m_joined = m_isEntering = m_awaitsKey = false;  // an engine that ends no longer says that it has left
  if (m_rtc && !isSmallWindow) {
    // An engine that has `release` is ended with it; otherwise leaving the channel has to do.
    if (engine()->release) {
      engine()->release();
    } else {
      m_rtc->leaveChannel();
    }
  }
  // Ends the wrapper's life and with it the listeners, a pending key request and a sound not yet
  // started. Whoever took the shared pointer from getRTCEngine() before keeps the engine itself.
  m_rtc.reset();
}

void KXWolfRoomSoundManager::switchRole(int role) {
  if (joinedEngine()) m_rtc->changeRole(role);
}

void KXWolfRoomSoundManager::keyNeeded() {
  m_rtc->noteKeyNeeded();
  // One request at a time: the flag stays set until the reply, and further calls in between are
  // only noted by the wrapper.
  if (!std::exchange(m_awaitsKey, true)) refreshChannelKey();
}

// The room hears of an expired key as of an error, and joins again. It has one try, so it hears of nothing before the
// new key is there.
void KXWolfRoomSoundManager::reportKey() {
  const double now = m_room.page().now();
  // A dropped report doesn't move the time. With keys expiring at 0, 0.5 and 1.2 seconds the room
  // hears of the first and the third, since 1.2 is past 0 + 1.
  if (m_keyReported && now < *m_keyReported + KeyReportPause) return;
  m_keyReported = now;
  onRoomEngineError.fire(KeyExpired, "token失效");
}

void KXWolfRoomSoundManager::refreshChannelKey() {
  // A channel with a parent room gets its key from another request, which names that room, and its
  // reply doesn't touch the stored user signature.
  const bool isSmall = !m_channel.parentRoomId.empty();
  const auto renew = [this, isSmall](const ApiReply& reply) {
    // Cleared whatever the reply says; otherwise a failed request would block later ones and keep
    // errors from the room.
    m_awaitsKey = false;
    const std::string key = reply.data["channelkey"].text();
    if (reply.ok && !key.empty()) {
      MediaSettings& media = m_room.store().media;
      // Stored before the new join below, because the wrapper's reJoinChannel() takes the key from
      // the store and not from here.
      media.setMediaChannelKey(key);
      if (!isSmall) media.setMediaUserSign(reply.data["user_sign"]);
      tell(engine(), &Engine::renewKey, key);
      // The exchange allows this once per entry: if the next key fails as well, the room is told.
      // A user who was already in skips this and goes on to reportKey().
      if (std::exchange(m_isEntering, false)) return m_rtc->reJoinChannel();  // it came with a key of long ago
    }
    reportKey();
  };
  if (isSmall) {
    m_room.api().call(op::cabinrefreshChannelKey, {{"parent_roomid", m_channel.parentRoomId}}, m_rtc->life, renew);
  } else {
    m_room.api().call(op::refreshChannelKey, {}, m_rtc->life, renew);
  }
}

void KXWolfRoomSoundManager::reportLog(const Value& batch) const {
  const RoomId roomId = m_room.store().getRoomId();
  // Without a room id there is nothing to file the log under, so the batch is dropped.
  if (roomId.empty()) return;
  m_room.bridge().mediaLogReport(Value::map({{"type", batch["type"].text()},
                                             {"roomid", roomId},
                                             {"body", batch["body"]},
                                             {"publisherType", batch["publisherType"]},
                                             {"sessiontime", ""},
                                             {"provider", std::to_string(idOf(m_channel.gameMode))},
                                             {"servicetype", "newGameLiveLog"}}));
}

// ---- Microphones and cameras

void KXWolfRoomSoundManager::muteLocalAudio(bool mute) {
  // Without an engine the listener isn't told of a change either, since none took place.
  if (!engine()) return;
  // On Android capturing is started before the microphone is unmuted; muting doesn't need it.
  if (!mute && m_room.host().system.isAndroid()) tell(engine(), &Engine::startCapture);
  m_rtc->muteLocal(Stream::Audio, mute);
  onAudioLocalDidMute.fire(mute, m_channel.uid);
}

void KXWolfRoomSoundManager::muteLocalVideo(bool mute) {
  if (m_rtc) m_rtc->muteLocal(Stream::Video, mute);
}
void KXWolfRoomSoundManager::muteRemoteAudio(bool mute, Uid uid) {
  tell(engine(), &Engine::muteRemote, Stream::Audio, uid, mute);
}
void KXWolfRoomSoundManager::muteRemoteVideo(bool mute, Uid uid) {
  tell(engine(), &Engine::muteRemote, Stream::Video, uid, mute);
}
void KXWolfRoomSoundManager::muteAllRemoteAudio(bool mute) {
  tell(engine(), &Engine::muteAllRemote, Stream::Audio, mute);
}
void KXWolfRoomSoundManager::muteAllRemoteVideo(bool mute) {
  tell(engine(), &Engine::muteAllRemote, Stream::Video, mute);
}
bool KXWolfRoomSoundManager::getRtcMicStatus() const { return m_rtc && m_rtc->isOpen(Stream::Audio); }
bool KXWolfRoomSoundManager::getRtcVideoStatus() const { return m_rtc && m_rtc->isOpen(Stream::Video); }

void KXWolfRoomSoundManager::updateLocalBlackList(std::vector<Uid> uids) {
  // The whole new list is muted again, also those who were muted before. From {2, 3} to {3}, user
  // 3 is muted once more and then 2 is unmuted.
  for (const Uid uid : uids) muteRemoteAudio(true, uid);
  for (const Uid uid : m_blackList) {
    // In a room entered without sound, leaving the list doesn't make a user audible.
    if (!m_silent && std::ranges::find(uids, uid) == uids.end()) muteRemoteAudio(false, uid);
  }
  // Replaced last, since the loop above compares the old list with the new one.
  m_blackList = std::move(uids);
}

// ---- Sounds

void KXWolfRoomSoundManager::playSound(std::string_view url, bool publish, bool forcePlay) {
  // A preference that was never set counts as "1", so sounds are on by default. `forcePlay`
  // overrules both this switch and m_silent, but not the need to have joined.
  const bool wanted = !m_silent && Value(m_room.host().preferences.get("global_music_switch", "1")).num() == 1;
  if (joinedEngine() && (forcePlay || wanted)) play(url, publish, 1);
}
void KXWolfRoomSoundManager::playMusic(std::string_view url, bool publish) {
  if (m_rtc) play(url, publish, -1);
}

void KXWolfRoomSoundManager::play(std::string_view url, bool publish, int repeats) {
  // The old sound stops at once and the new one starts in a later turn of the page. If destroy()
  // comes in between, it never starts. The url is copied, because the caller's text may be gone by
  // then.
  tell(engine(), &Engine::stopMusic);
  m_room.page().post(m_rtc->life, [this, url = std::string(url), publish, repeats] {
    tell(engine(), &Engine::playMusic, url, publish, repeats);
  });
}

void KXWolfRoomSoundManager::stopSound() { tell(joinedEngine(), &Engine::stopMusic); }

void KXWolfRoomSoundManager::playEffect(int effectId, std::string_view url) {
  if (getRTCEngineVersionType() == 1) tell(joinedEngine(), &Engine::playEffect, effectId, url, false, false);
}
void KXWolfRoomSoundManager::setEffectVolume(int effectId, double volume) {
  tell(joinedEngine(), &Engine::effectVolume, effectId, volume);
}

// ---- Pictures

void KXWolfRoomSoundManager::showSurfaceView(HostView& container, Uid uid, double radius) {
  tell(engine(), &Engine::showVideo, container, uid, radius);
}
void KXWolfRoomSoundManager::hideSurfaceView(Uid uid) { tell(engine(), &Engine::hideVideo, uid); }
void KXWolfRoomSoundManager::showPreviewView() { tell(engine(), &Engine::openPreview); }
void KXWolfRoomSoundManager::closePreviewView() { tell(engine(), &Engine::closePreview); }
void KXWolfRoomSoundManager::setVideoEncodingBitRate(int width, int height, int rate, int frameRate) {
  // The frame rate goes before the bit rate here, the reverse of this method's own parameters.
  tell(engine(), &Engine::encodeVideo, Size{double(width), double(height)}, frameRate, rate);
}

}  // namespace kx::room
