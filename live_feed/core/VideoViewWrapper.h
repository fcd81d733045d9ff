#pragma once
#include <string>

#include "platform/services/HostVideoPlayer.h"
#include "platform/time/Lifetime.h"

namespace kx {
class PageHost;
}

namespace kx::live {

// A muted video in place of a picture. The picture fades away once the video moves, and comes back when it stops.
class VideoViewWrapper {
 public:
  VideoViewWrapper(PageHost& page, double secondsToFade, double corner)
      : m_page(page), m_secondsToFade(secondsToFade), m_corner(corner) {}
  ~VideoViewWrapper() { stop(); }

  bool available() const;
  void play(HostView& cover, const std::string& source);  // whatever played before stops, unless it was here
  void stop();
  void stopUnder(const HostView& cover);
  bool isUnder(const HostView& cover) const { return m_cover.get() == &cover; }

 private:
  void makeVideo();
  void uncover();

  PageHost& m_page;
  const double m_secondsToFade, m_corner;
  Ref<HostVideoPlayer> m_video;
  Ref<HostView> m_cover;  // in whose place it plays
  bool m_isUncovered = false;
  Lifetime m_life;
};

}  // namespace kx::live
