#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "nimbus/pages/register/RegisterLabelSelector.h"
#include "nimbus/pages/register/SystemConversationView.h"
#include "platform/views/HostScrollView.h"

namespace kx::nimbus {

struct RegisterActions {
  std::function<void(const Answers&)> chosen;
  std::function<void()> askAgain, makeAgain;  // for the questions, and for the new identity
  std::function<void()> enter;
};

// The talk with the assistant: greetings, questions, and at last the pass. Each step begins when the one before is
// over.
class RegisterMainView : public Chained<RegisterMainView, HostScrollView> {
 public:
  RegisterMainView(NimbusContext& nimbus, RegisterActions actions);

  void showGuide();
  // The questions may come at any time. Those that the user has asked for are shown at once.
  void bindCharacterData(const Value& questions, bool refreshImmediately);
  void retryGenerateHead();
  void generateHeadSuccess(std::string_view words, std::string_view photo, std::string_view name);

 private:
  SystemConversationView& addBubble(HostView& column, bool hasFace = true);
  void greet(std::size_t step);
  void askQuestions();
  void makeRoom(double fading, double until);  // the bubble goes before they come
  void showCharacterPickView();
  void chosen(const Answers& answers);
  void showUserInfo(std::string_view photo, std::string_view name);

  NimbusContext& m_nimbus;
  const RegisterActions m_actions;
  Value m_questions;
  Ref<HostLinearLayout> m_column, m_asking;
  Ref<SystemConversationView> m_question, m_making;
  bool m_offersRetry = false;
  Lifetime m_life;
};

}  // namespace kx::nimbus
