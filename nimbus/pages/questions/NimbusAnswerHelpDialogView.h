#pragma once
#include <memory>

#include "nimbus/pages/questions/NimbusEditAnswerView.h"
#include "nimbus/pages/questions/NimbusHelpUserContentView.h"

namespace kx::nimbus {

// A worry that drifted here, on a sheet above the page. The service decides for each user how it is answered: "A" by a
// private message, "B" in public, "C" in both ways. It is left by its own buttons alone; the view tree owns it.
class NimbusAnswerHelpDialogView : public Chained<NimbusAnswerHelpDialogView, HostView> {
 public:
  // `drift` is what the service gave: the post, "feed", and the way to answer, "helpMd5Group".
  NimbusAnswerHelpDialogView(NimbusContext& nimbus, const Value& drift);
  void showHelpDialog();

 private:
  void buildTitle();
  void buildInput();
  void throwBack();
  void report();

  void send(const std::string& text);
  void sendPublic(const std::string& text);
  void sendPrivate(const std::string& text);
  void dismissHelpDialog();

  NimbusContext& m_nimbus;
  const Value m_feed;
  const std::string m_way;
  bool m_isSending = false, m_isClosing = false;
  bool m_hasTold = false;  // him alone, where he is also answered in public
  Ref<HostView> m_card;
  std::unique_ptr<NimbusHelpUserContentView> m_worry;
  Ref<NimbusEditAnswerView> m_editor;
  Lifetime m_life;
};

void openReceivedWorry(NimbusContext& nimbus, const Value& drift);

}  // namespace kx::nimbus
