#include "nimbus/cards/AudioView.h"

#include <cmath>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/core/look.h"

namespace kx::nimbus {

AudioView::AudioView(HostView& parent, NimbusContext& nimbus, std::function<void()> tapped) : m_nimbus(nimbus) {
  m_view = parent.add<HostView>()
               .size(180, 50)
               .corner(7)
               .background(Color::pair({243, 243, 243}, white(0.1)))
               .onTap(std::move(tapped));
  m_still = m_view->add<HostImageView>().image("nimbus_wave").fit(PictureFit::Fit).size(80, 26).left(10).centerY();
  m_waves = m_view->add<HostSvgaPlayer>(nimbus.page()).size(80, 26).left(10).centerY().touchable(false);
  m_seconds = addText(*m_view, "", 16, Ink, Weight::Semibold).width(58).align(Align::Center).right(0).centerY();
  m_binder.watch([this] { return m_nimbus.player().playing(); }, [this] { show(); });
}

void AudioView::setInfo(const Value& post) {
  m_post = post;
  m_seconds->text(std::to_string(int(std::ceil(post["audioFeedVo"]["duration"].num()))) + '"');
  show();
}

void AudioView::show() {
  const bool playing = m_nimbus.player().isPlaying(m_post);
  if (playing == m_isPlaying) return;
  m_isPlaying = playing;
  m_still->hidden(playing);
  playing ? m_waves->play("nimbus_wave") : m_waves->stop();
}

}  // namespace kx::nimbus
