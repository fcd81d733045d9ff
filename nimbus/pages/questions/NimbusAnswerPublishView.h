#pragma once
#include "nimbus/core/InPageViews.h"
#include "nimbus/core/Publication.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx {
struct ApiReply;
}

namespace kx::nimbus {

class ZoomCard;

// What an answer feels about the worry.
enum class EmojiSelect : std::uint8_t { Default = 0, Praise = 1, Angry = 2 };

inline constexpr int LongestAnswer = 1000;

// Where an answer to a worry is written, above whatever page asked for it. The view tree owns it. Pages hear of the
// answer by `Noti::Answered`.
class NimbusAnswerPublishView : public Chained<NimbusAnswerPublishView, HostView> {
 public:
  NimbusAnswerPublishView(NimbusContext& nimbus, const InPageViews::Answer& answer);
  void show();

 private:
  void buildTitle();
  void buildInput(const InPageViews::Answer& answer);
  void buildEmotions();
  void select(EmojiSelect emotion);

  void sendAnswer();
  void published(const ApiReply& reply, const std::string& text);
  void confirmDismiss();
  void dismiss();
  std::string written() const;

  NimbusContext& m_nimbus;
  const PostId m_feedId;
  EmojiSelect m_emotion = EmojiSelect::Default;
  bool m_isSending = false, m_isClosing = false;
  const Publication m_publication;
  Ref<HostLinearLayout> m_panel;
  Ref<HostLabel> m_publish;
  Ref<HostEditText> m_input;
  Ref<HostView> m_praise, m_angry;
  Ref<ZoomCard> m_question;  // whether to give up the words
  Lifetime m_life;
};

void openAnswerComposer(NimbusContext& nimbus, const InPageViews::Answer& answer);

}  // namespace kx::nimbus
