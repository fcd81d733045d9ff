#pragma once
#include <memory>

#include "nimbus/cards/AudioView.h"
#include "nimbus/cards/CardOwner.h"
#include "nimbus/cards/VoteView.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

// What a post says: its text, first picture, voice and vote. A worry has a title and no picture.
class ContentView {
 public:
  enum Kind : bool { Wave, Worry };
  // `act` hears of taps on the text and on pictures, with the number of a vote's picture.
  ContentView(HostView& parent, NimbusContext& nimbus, CardAct act, Kind kind = Wave);

  void updateDataAndView(const Value& post, std::string_view source = "", const Value& logmap = {}, int row = 0);
  HostLinearLayout& contentView() const { return *m_column; }
  HostLabel& messageLabel() const { return *m_message; }

 private:
  void showText();
  void textTapped();
  void pictureTapped();

  NimbusContext& m_nimbus;
  const CardAct m_act;
  const Kind m_kind;
  Value m_post, m_logmap;
  std::string_view m_source;

  Ref<HostLinearLayout> m_column, m_titleRow;
  Ref<HostLabel> m_title, m_message;
  Ref<HostImageView> m_picture;
  AudioView m_audio;
  VoteView m_vote;
};

// The end of a text that goes on elsewhere.
StyledText foldingTail(double size = 15);

}  // namespace kx::nimbus
