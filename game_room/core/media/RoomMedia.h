#pragma once
#include <functional>
#include <map>
#include <set>
#include <vector>

#include "game_room/core/RoomActions.h"
#include "game_room/core/media/KXWolfRoomVideoLivePreviewUtils.h"
#include "platform/services/HostMediaEngine.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::room {

class RunningMode;
class KXWolfRoomSoundManager;
class RoomContext;
struct PageState;

// How a room's page uses the voice channel. Once the page has begun to leave, nothing here joins it any more.
class RoomMedia {
 public:
  using Volumes = std::map<HostMediaEngine::Uid, double>;
  // `heard` gets the volumes too, besides the game.
  RoomMedia(RoomContext& room, KXWolfRoomSoundManager& sound, PageState& state,
            std::function<void(const Volumes& volumes)> heard = {});

  void setupRtcData(const Value& roomInfo);  // joins as soon as the phone has the media's resources
  void joinMediaChannel(const Value& roomInfo);

  // Another part of the app needs microphone and speaker for a while.
  void pauseMediaBusiness();
  void resumeMediaBusiness();

  // Does nothing while the page is out of the channel.
  void openVideoLivePreviewProcess(const LifeSign& owner, KXWolfRoomVideoLivePreviewUtils::Preview preview);

 private:
  using Uid = HostMediaEngine::Uid;
  RunningMode* mode() const;
  void listen();
  void joined();
  void failed();
  bool isPaused() const;  // for a phone call, or another app that needs the microphone
  bool isInChannel() const;
  void showVolumes(const std::vector<HostMediaEngine::Speaking>& speaking);

  RoomContext& m_room;
  KXWolfRoomSoundManager& m_sound;
  PageState& m_state;
  const std::function<void(const Volumes&)> m_heard;
  KXWolfRoomVideoLivePreviewUtils m_preview;

  std::set<Uid> m_muted;       // others who have closed their microphones
  bool m_triedAgain = false;   // since the last join
  bool m_toldFailure = false;  // on this page
  Lifetime m_joining;          // the way to one join: resources, or another try after an error
  Lifetime m_life;
};

}  // namespace kx::room
