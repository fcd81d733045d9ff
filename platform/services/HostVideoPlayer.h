#pragma once
#include <memory>
#include <string>

#include "platform/services/MediaPlayer.h"
#include "platform/views/HostView.h"
#include "platform/views/Painter.h"

namespace kx {

// A view that shows what a player plays: covers, backgrounds, live previews. `host.makeVideoPlayer()` gives one.
class HostVideoPlayer : public Chained<HostVideoPlayer, HostView> {
 public:
  explicit HostVideoPlayer(std::unique_ptr<MediaPlayer> player);
  ~HostVideoPlayer() override;

  MediaPlayer& player() const { return *m_player; }
  void play(const std::string& source) { m_player->play(source); }
  void stop() { m_player->stop(); }
  HostVideoPlayer& fit(PictureFit fit);

 protected:
  void drawContent(Painter& painter, Rect box) const override;

 private:
  std::unique_ptr<MediaPlayer> m_player;
  PictureFit m_fit = PictureFit::Fill;
  Lifetime m_life;
};

}  // namespace kx
