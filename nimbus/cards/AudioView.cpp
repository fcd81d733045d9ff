/*
 * Shows a voice post as a box with its length and with waves that move while the shared player
 * plays it. AudioView watches the player and compares what plays with its own post, and VoiceBox
 * only draws the result. Rows are filled again with other posts, so setInfo has to bring the waves
 * up to date as well.
 */
#include "nimbus/cards/AudioView.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::nimbus {
namespace {

constexpr double SettledAfter = 0.3;  // rows of Android's lists still move when they have just been filled

}  // namespace

VoiceBox::VoiceBox(HostView& parent, PageHost& page, Color ground, std::function<void()> tapped)
    : m_view(parent.add<HostView>().size(180, 50).corner(7).background(ground).onTap(std::move(tapped))),
      m_still(m_view->add<HostImageView>().image("nimbus_wave").fit(PictureFit::Fit).size(80, 26).left(10).centerY()),
      m_waves(m_view->add<HostSvgaPlayer>(page).size(80, 26).left(10).centerY().touchable(false)),
      m_seconds(addText(*m_view, "", 16, Ink, Weight::Semibold).width(58).align(Align::Center).right(0).centerY()) {}

// Cuts fractions off, so setInfo rounds up first: 3.2 seconds show as 4.
void VoiceBox::showSeconds(double seconds) { m_seconds->text(std::to_string(int(std::max(0., seconds))) + '"'); }

void VoiceBox::showPlaying(bool playing) {
  m_still->hidden(playing);
  if (playing) return m_waves->play("nimbus_wave");
  m_waves->stop();
}

AudioView::AudioView(HostView& parent, NimbusContext& nimbus, std::function<void()> tapped)
    : m_nimbus(nimbus), m_box(parent, nimbus.page(), Color::pair({243, 243, 243}, white(0.1)), std::move(tapped)) {
  m_binder.watch([this] { return m_nimbus.player().playing(); }, [this] { show(); });
}

void AudioView::setInfo(const Value& post) {
  m_post = post;
  m_box.showSeconds(std::ceil(post["audioFeedVo"]["duration"].num()));
  m_filled.restart();
  const bool settles = m_nimbus.host().system.isAndroid() && m_nimbus.player().isPlaying(post);
  // The wait is tied to m_filled, which starts anew with each filling. Other cases are shown at
  // once.
  if (settles) return m_nimbus.page().after(SettledAfter, m_filled, [this] { show(); });
  show();
}

void AudioView::show() {
  const bool playing = m_nimbus.player().isPlaying(m_post);
  // The player also changes for other posts; without this check the waves would be started or
  // stopped again each time.
  if (playing == m_isPlaying) return;
  m_isPlaying = playing;
  m_box.showPlaying(playing);
}

}  // namespace kx::nimbus
