#pragma once
#include <string>

#include "platform/services/HostVideoPlayer.h"
#include "platform/time/Lifetime.h"

namespace kx::live {

class LiveContext;

// A muted video in place of a picture. The picture fades away once the video moves, and comes back when it stops.
class VideoViewWrapper {
 public:
  VideoViewWrapper(LiveContext& live, double secondsToFade, double corner)
      : m_live(live), m_secondsToFade(secondsToFade), m_corner(corner) {}
  ~VideoViewWrapper() { stop(); }

  bool available() const;
  // Stops the video that played before, unless it was here. Below another page no video begins.
  void play(HostView& cover, const std::string& source);
  void stop();
  void stopUnder(const HostView& cover);
  bool isUnder(const HostView& cover) const { return m_cover.get() == &cover; }

 private:
  void makeVideo();
  void uncover();

  LiveContext& m_live;
  const double m_secondsToFade, m_corner;
  Ref<HostVideoPlayer> m_video;
  Ref<HostView> m_cover;  // the picture that the video replaces
  bool m_isUncovered = false;
  Lifetime m_life;
};

}  // namespace kx::live
