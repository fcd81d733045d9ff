#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/services/Slot.h"
#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

namespace kx {

class HostView;

// One talk channel with sound and pictures. `host.makeMediaEngine` gives the older generation, `host.makeLiveEngine`
// the newer. Functions that a generation lacks are empty.
struct HostMediaEngine {
  using Uid = std::int64_t;
  using Text = std::string_view;
  enum Role : std::uint8_t { Speaker = 1, Listener = 2 };
  enum class Stream : std::uint8_t { Audio, Video };
  struct Speaking {
    Uid uid = 0;  // 0: the own user
    double volume = 0;
  };

  // Settings for the next join.
  struct Settings {
    int vendor = 0;
    std::string appId, channelKey, userSign, channel, business;
    Uid uid = 0;
    int role = Listener;
    bool video = false;
    int videoBitRate = 0, frameRate = 0;
    Size resolution;
    int audioProfile = 0, audioScenario = 0, profile = 0, scenario = 0;
    int audioVideoFlag = 0, businessType = 0, provider = 0;
    double volumeReportSeconds = 0;
    int volumeSmoothing = 0;
    bool reconnects = false, webInterop = false, logOn = false;
    std::string serviceType;
    Record log;  // the media log's credentials and parameters
  } settings;
  bool isNewGeneration = false;

  std::function<void(bool video)> join;
  std::function<void()> leave;
  std::function<void()> release;  // the newer generation on Android
  std::function<void(int role)> changeRole;
  std::function<void(Text key)> renewKey;
  std::function<void(Stream stream, bool mute)> muteLocal;
  std::function<void(Stream stream, Uid uid, bool mute)> muteRemote;
  std::function<void(Stream stream, bool mute)> muteAllRemote;
  std::function<void()> startCapture;

  std::function<void(Text url, bool publish, int repeats)> playMusic;  // -1: endless
  std::function<void()> stopMusic, pauseMusic, resumeMusic;
  std::function<void(double volume)> musicVolume, recordVolume, effectsVolume;
  std::function<void(int id, Text url, bool loop, bool publish)> playEffect;
  std::function<void(int id)> stopEffect;
  std::function<void(int id, double volume)> effectVolume;

  std::function<void(Size resolution, int frameRate, int bitRate)> encodeVideo;
  std::function<void(HostView& container, Uid uid, double radius)> showVideo;
  std::function<void(Uid uid)> hideVideo;
  std::function<void()> openPreview, closePreview, switchCamera;

  // ---- Events of the engine
  Slot<std::string, Uid> onJoined;      // channel and user; the own join comes with the own id or 0
  Slot<Uid, int> onLeft;                // user and reason
  Slot<int, int, std::string> onError;  // code, detail, message
  Slot<> onKeyNeeded;
  Slot<const std::vector<Speaking>&> onVolumes;
  Slot<Stream, bool, Uid> onRemoteMuted;
  Slot<Uid> onFirstVideo;
  Slot<> onMusicEnd;
  Slot<> onPreviewEnd;
  Slot<> onPreviewCancel;
  Slot<const Value&> onLog;
};

}  // namespace kx
