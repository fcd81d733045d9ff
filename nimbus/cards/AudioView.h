#pragma once
#include "foundation/reactive/Cell.h"
#include "nimbus/cards/CardOwner.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::nimbus {

// The voice of a post: its length, and waves while it is heard.
class AudioView {
 public:
  AudioView(HostView& parent, NimbusContext& nimbus, std::function<void()> tapped);

  void setInfo(const Value& post);
  HostView& contentView() const { return *m_view; }

 private:
  void show();

  NimbusContext& m_nimbus;
  Value m_post;
  bool m_isPlaying = false;
  Ref<HostView> m_view;
  Ref<HostImageView> m_still;
  Ref<HostSvgaPlayer> m_waves;
  Ref<HostLabel> m_seconds;
  Binder m_binder;
};

}  // namespace kx::nimbus
