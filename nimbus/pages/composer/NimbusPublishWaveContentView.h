#pragma once
#include <functional>
#include <memory>

#include "nimbus/cards/AudioView.h"
#include "nimbus/cards/InfoView.h"
#include "nimbus/pages/composer/NimbusVoteDetailView.h"
#include "nimbus/pages/composer/Wave.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostScrollView.h"

namespace kx::nimbus {

// What a wave is written with: its author, the words, what is attached, and the menu above the keyboard.
class NimbusPublishWaveContentView {
 public:
  enum Change : std::uint8_t { Typed, Attached, Removed };
  NimbusPublishWaveContentView(NimbusContext& nimbus, HostView& body, std::function<void(Change)> changed);

  void fillData(std::string_view userAvatar, std::string_view userName);
  void handleDraft();  // what an earlier visit left
  Wave wave() const;
  bool hasHadFile() const { return m_hasHadFile; }  // a picture or a voice, maybe removed since
  void showKeyboard() { m_input->showKeyboard(); }
  void hideKeyboard() { m_input->hideKeyboard(); }
  void stopAudio();

 private:
  void buildBody(HostView& rows);
  void buildMenu(HostView& rows);
  void followCaret();
  HostView& addClose(HostView& slot);
  void pickPicture();
  void pickVoice();
  bool refuses(bool isOther, double seconds);
  void attach(Wave::FileType kind, const std::string& path, const std::string& name = "", double time = 0);
  void attachVote(const Value& setup);
  void remove();
  void show();
  Value clip() const;
  void play();

  NimbusContext& m_nimbus;
  const std::function<void(Change)> m_changed;
  Wave m_wave;
  bool m_hasHadFile = false;
  bool m_isInSight = true;  // the editor of votes is a card above the wave that it writes for, and others may lie below
  std::unique_ptr<InfoView> m_author;
  std::unique_ptr<AudioView> m_audio;
  Ref<HostScrollView> m_body;
  Ref<HostEditText> m_input;
  Ref<HostView> m_pictureSlot, m_voiceSlot, m_pictureButton, m_voiceButton;
  Ref<HostImageView> m_picture;
  Ref<NimbusVoteDetailView> m_vote;
  Lifetime m_life;
};

}  // namespace kx::nimbus
