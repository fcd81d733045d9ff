/*
 * Draws the current frame of the media player it owns, and asks for a redraw when the player
 * reports a change.
 */
#include "platform/services/HostVideoPlayer.h"

namespace kx {

HostVideoPlayer::HostVideoPlayer(std::unique_ptr<MediaPlayer> player) : m_player(std::move(player)) {
  m_player->onFrame(m_life, [this] { redraw(); });
}

HostVideoPlayer::~HostVideoPlayer() = default;

HostVideoPlayer& HostVideoPlayer::fit(PictureFit fit) {
  m_fit = fit;
  redraw();
  return *this;
}

void HostVideoPlayer::drawContent(Painter& painter, Rect box) const {
  const PicturePtr frame = m_player->frame();
  // Before the first frame there is no picture to draw.
  if (frame && !box.empty()) painter.picture(*frame, box, look().corners, m_fit, 0);
}

}  // namespace kx
