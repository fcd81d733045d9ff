#pragma once
#include "foundation/reactive/Cell.h"
#include "nimbus/cards/CardOwner.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::nimbus {

// How a voice looks, whoever plays it: its length, and waves while it is heard.
class VoiceBox {
 public:
  VoiceBox(HostView& parent, PageHost& page, Color ground, std::function<void()> tapped);

  void showSeconds(double seconds);
  void showPlaying(bool playing);
  HostView& view() const { return *m_view; }

 private:
  Ref<HostView> m_view;
  Ref<HostImageView> m_still;
  Ref<HostSvgaPlayer> m_waves;
  Ref<HostLabel> m_seconds;
};

// The voice of a post, played by the feature's own player.
class AudioView {
 public:
  AudioView(HostView& parent, NimbusContext& nimbus, std::function<void()> tapped);

  void setInfo(const Value& post);
  HostView& contentView() const { return m_box.view(); }

 private:
  void show();

  NimbusContext& m_nimbus;
  Value m_post;
  bool m_isPlaying = false;
  VoiceBox m_box;
  Binder m_binder;
  Lifetime m_filled;  // as long as it shows this post
};

}  // namespace kx::nimbus
