#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game_room/core/media/MediaEngineWrapper.h"
#include "game_room/core/media/OwnMedia.h"
#include "platform/services/Slot.h"

namespace kx::room {

// The room's voice and video channel. The own microphone, camera and role, and sounds, work only after the own join has
// been confirmed; before that, and without an engine, these calls do nothing.
class KXWolfRoomSoundManager {
 public:
  using Uid = HostMediaEngine::Uid;

  explicit KXWolfRoomSoundManager(RoomContext& room);
  ~KXWolfRoomSoundManager();

  // ---- The channel
  void joinChannel(const MediaChannel& channel);
  void reJoinChannel();
  void leaveChannel();
  // Leaves and ends the engine. For the small window the channel goes on, with the engine that the window got.
  void destroy(bool isSmallWindow = false);
  bool isJoined() const { return m_joined; }
  Uid getUserID() const { return m_channel.uid; }
  std::shared_ptr<HostMediaEngine> getRTCEngine() const;  // nothing before the first join
  int getRTCEngineVersionType() const;                    // 1 the newer generation, 0 the older one, -1 no engine

  // ---- Microphones and cameras
  OwnMedia own;
  void muteRemoteAudio(bool mute, Uid uid);
  void muteRemoteVideo(bool mute, Uid uid);
  void muteAllRemoteAudio(bool mute);
  void muteAllRemoteVideo(bool mute);
  bool getRtcMicStatus() const;  // open
  bool getRtcVideoStatus() const;
  // The users whom the game keeps the own user from hearing.
  void updateLocalBlackList(std::vector<Uid> uids);
  const std::vector<Uid>& getLocalBlackList() const { return m_blackList; }

  // ---- Sounds. There is one at a time.
  // Plays once, if the user wants to hear the game's sounds. `publish`: the others in the channel hear it too.
  void playSound(std::string_view url, bool publish = false, bool forcePlay = false);
  void playMusic(std::string_view url, bool publish = false);  // without end, whatever the user wants
  void stopSound();
  void updateMuteAudio(bool mute) { m_silent = mute; }  // the room was entered without sound
  // Short effects beside them; only the newer generation has these.
  void playEffect(int effectId, std::string_view url);
  void setEffectVolume(int effectId, double volume);

  // ---- Pictures
  void showSurfaceView(HostView& container, Uid uid, double radius = 0);
  void hideSurfaceView(Uid uid);
  void showPreviewView();
  void closePreviewView();
  void setVideoEncodingBitRate(int width, int height, int rate, int frameRate = 15);

  // ---- Events of the channel. Each has one listener, the latest.
  Slot<> onRoomJoinChannel;  // the own user is in
  Slot<int, std::string> onRoomEngineError;
  Slot<const std::vector<HostMediaEngine::Speaking>&> onRoomAudioVolumeReport;
  Slot<bool, Uid> onAudioDidMute, onVideoMute;  // of others
  Slot<bool, Uid> onAudioLocalDidMute;
  Slot<Uid> onVideoChannelAdded;
  Slot<Uid> onLeaveChannel;
  Slot<> onPreviewViewCountEnd, onPreviewViewCancel;

 private:
  using Stream = HostMediaEngine::Stream;
  HostMediaEngine* engine() const;        // nothing: there is none
  HostMediaEngine* joinedEngine() const;  // nothing before the own join either
  friend OwnMedia;                        // alone switches these three
  void switchRole(int role);              // HostMediaEngine::Speaker or Listener
  void muteLocalAudio(bool mute);
  void muteLocalVideo(bool mute);
  bool isOwn(Uid uid) const { return uid == 0 || uid == m_channel.uid; }
  void listen();
  void play(std::string_view url, bool publish, int repeats);
  void keyNeeded();
  void refreshChannelKey();
  void reportKey();
  void reportLog(const Value& batch) const;

  RoomContext& m_room;
  MediaChannel m_channel;  // of the last join
  std::unique_ptr<MediaEngineWrapper> m_rtc;
  bool m_joined = false;
  bool m_isEntering = false;  // the page asked to join, which is neither confirmed nor tried again with a newer key
  bool m_silent = false;
  bool m_awaitsKey = false;             // meanwhile errors are not passed on
  std::optional<double> m_keyReported;  // when the room last heard, since the join, that the key had expired
  std::vector<Uid> m_blackList;
  Lifetime m_life;
};

}  // namespace kx::room
