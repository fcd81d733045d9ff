#pragma once
#include <memory>

#include "nimbus/cards/AudioView.h"
#include "platform/services/HostAudioPlayer.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

class NimbusContext;

// The voice of a post that is read outside the feature, where the feature's own player is not at home.
class NearbyAudioView {
 public:
  NearbyAudioView(HostView& parent, NimbusContext& nimbus);
  ~NearbyAudioView();

  void fillData(const Value& post);
  HostView& contentView() const { return m_box.view(); }

 private:
  void begin();
  void toggle();
  void start();
  void play();
  void stop();
  void heard(MediaPlayer::Status status);
  void rest();

  NimbusContext& m_nimbus;
  Value m_post;
  int m_status = 0;  // as the player told last; 0: never played
  std::unique_ptr<MediaPlayer> m_player;
  VoiceBox m_box;
  Lifetime m_life, m_turn;  // that the app gives on iOS
};

// A post as the app recommends it nearby: only what it says. Its author stands in the page's bar.
class NearbyCard {
 public:
  using Act = std::function<void(std::string_view action, const Value& info)>;
  NearbyCard(HostView& cell, NimbusContext& nimbus, std::string_view recommendation, Act act);
  void fillData(const Value& post);

 private:
  void tapped();
  void pictureTapped();

  NimbusContext& m_nimbus;
  const Act m_act;
  Value m_post;
  Ref<HostLinearLayout> m_column;
  Ref<HostLabel> m_text;
  Ref<HostImageView> m_picture;
  NearbyAudioView m_audio;
};

}  // namespace kx::nimbus
