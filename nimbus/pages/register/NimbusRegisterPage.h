#pragma once
#include <string>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/pages/register/RegisterMainView.h"
#include "platform/services/HostNavigator.h"

namespace kx {
struct ApiReply;
}

namespace kx::nimbus {

// Makes somebody a user of the feature: an assistant asks a few questions, and the service makes a name and a face of
// the answers.
class NimbusRegisterPage final : public Page {
 public:
  NimbusRegisterPage(PageHost& page, const NimbusSettings& settings);

 private:
  void build();

  // ---- What the service says
  void requestCharacterList(bool byUser, int attempt = 1);
  void generateHead();
  void handleHead(const Value& identity);

  // ---- Ways out
  void enter();
  void quit();
  void doQuit();

  NimbusContext m_nimbus;
  Answers m_answers;     // kept for another try
  std::string m_action;  // where the service sends the new user
  bool m_isRegistered = false;
  Ref<RegisterMainView> m_body;
  Owned<> m_question;  // whether to lose what was answered
  Lifetime m_life;
};

}  // namespace kx::nimbus
