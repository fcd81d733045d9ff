#pragma once
#include "nimbus/cards/AudioView.h"
#include "nimbus/cards/CardOwner.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

// The tag of a discussion that many take part in, styled by the service.
class FeedCellHotDiscussionView {
 public:
  FeedCellHotDiscussionView(HostView& parent, NimbusContext& nimbus);
  void fillData(const Value& post, const Value& logmap);

 private:
  NimbusContext& m_nimbus;
  Ref<HostLinearLayout> m_pill;
};

// A strip under a post that leads elsewhere, such as to a party.
class FeedCellNimbPartyView {
 public:
  FeedCellNimbPartyView(HostView& parent, const CardOwner& owner);
  void fillData(const Value& tail, const Value& logmap);

 private:
  const CardOwner& m_owner;
  Ref<HostView> m_view;
  Ref<HostImageView> m_icon;
  Ref<HostLabel> m_title, m_words, m_button;
};

// Somebody's post inside the card of a party. Whatever is tapped leads to that post.
class FeedAudioPartyView {
 public:
  FeedAudioPartyView(HostView& parent, NimbusContext& nimbus);
  void fillData(const Value& post, const Value& logmap);

 private:
  void open();

  NimbusContext& m_nimbus;
  Value m_post, m_logmap;
  Ref<HostLinearLayout> m_view;
  Ref<HostImageView> m_photo;
  Ref<HostLabel> m_name, m_likes, m_text;
  std::unique_ptr<AudioView> m_audio;
};

}  // namespace kx::nimbus
