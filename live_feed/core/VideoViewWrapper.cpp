/*
 * Lays one reused, muted player beneath a cover and fades the cover out at the first progress.
 * play() puts the player into the cover's parent, uncover() starts the fade once, and stop()
 * undoes both. m_cover is set just as long as a cover is in use.
 */
#include "live_feed/core/VideoViewWrapper.h"

#include <algorithm>
#include <utility>

#include "live_feed/core/LiveContext.h"
#include "platform/Host.h"

namespace kx::live {

bool VideoViewWrapper::available() const { return bool(m_live.host().makeVideoPlayer); }

void VideoViewWrapper::makeVideo() {
  m_video = m_live.host().makeVideoPlayer();
  m_video->fill().corner(m_corner).touchable(false);
  MediaPlayer& player = m_video->player();
  player.mute(true);
  player.loops(MediaPlayer::Forever);
  // A player says that it has started while it still waits for the first frame.
  player.onProgress(m_life, [this](double, double) { uncover(); });
  player.onStatus(m_life, [this](MediaPlayer::Status status) {
    const bool streamIsOver = status == MediaPlayer::Completed;  // films go on for ever
    if (status == MediaPlayer::Failed || streamIsOver) stop();
  });
}

void VideoViewWrapper::play(HostView& cover, const std::string& source) {
  if (isUnder(cover) || source.empty() || !available() || !m_live.isInSight()) return;
  // Must come before m_cover changes, or the earlier cover would stay faded out.
  stop();
  if (!m_video) makeVideo();
  m_cover = cover;
  const auto& around = cover.parent()->children();
  // The cover's own index puts the video right before it, and so beneath it.
  cover.parent()->insert(m_video, int(std::ranges::find(around, m_cover) - around.begin()));
  m_video->play(source);
}

void VideoViewWrapper::uncover() {
  if (m_cover && !std::exchange(m_isUncovered, true))
    m_live.page().animate(*m_cover).alpha({}, 0).seconds(m_secondsToFade).curve(Curve::Accel).start();
}

void VideoViewWrapper::stop() {
  // Emptying m_cover first lets a repeated call return early, also while m_video is still null.
  const Ref<HostView> cover = std::exchange(m_cover, nullptr);
  if (!cover) return;
  m_isUncovered = false;
  m_video->stop();
  m_video->removeFromParent();
  // A fade still running would take the alpha down again.
  clearAnimations(*cover);
  cover->alpha(1);
}

void VideoViewWrapper::stopUnder(const HostView& cover) {
  if (isUnder(cover)) stop();
}

}  // namespace kx::live
