#pragma once
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/views/HostEditText.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

class NimbusContext;

// A small card for one short line, which then drifts to somebody. The view tree owns it.
class FeedAttractionPublish : public Chained<FeedAttractionPublish, HostView> {
 public:
  // What the service proposes to write about, and its id.
  struct Prompt {
    std::string text;
    std::int64_t id = 0;
  };
  FeedAttractionPublish(NimbusContext& nimbus, const Prompt& prompt);
  void show();

 private:
  void buildTitle();
  void buildUser();
  void buildInput(const std::string& placeholder);
  void textChanged(const std::string& text);
  void send();
  void tappedOutside();
  void dismiss();

  NimbusContext& m_nimbus;
  const std::int64_t m_promptId;
  bool m_isUp = false, m_isClosing = false;
  Ref<HostLinearLayout> m_card;
  Ref<HostEditText> m_input;
  Ref<HostLabel> m_send, m_count;
  Lifetime m_life;
};

}  // namespace kx::nimbus
