/*
 * Runs the talk as a chain of callbacks. Each greeting thinks, speaks and then starts the next,
 * and after the last one comes a bubble for the questions. Questions that arrive before that
 * bubble has finished thinking wait in m_questions and are shown when it has, otherwise it offers
 * another try. Chosen answers replace the questions with a bubble about the making, which later
 * turns into either a retry or the words before the pass.
 */
#include "nimbus/pages/register/RegisterMainView.h"

#include <utility>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "nimbus/pages/register/passCard.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view Greetings[] = {
    "新来的朋友，欢迎来到小云穹，我是你的云穹小助手。",
    "先介绍一下，小云穹是一个完全独立的空间，不会被附近的人看到，适合记录心情和走心聊天。",
    "为了帮你制作云穹通行证，先了解几个简单问题，别紧张，按你想的选就好:)"};
constexpr std::string_view Again = "请点击重试";
constexpr double Pause = 0.1;  // until what is new has its place

}  // namespace

RegisterMainView::RegisterMainView(NimbusContext& nimbus, RegisterActions actions)
    : m_nimbus(nimbus), m_actions(std::move(actions)) {
  indicator(false);
  m_column = add<HostLinearLayout>().width(Dim::match());
  // Scrolling waits a moment, since the bubbles need their new sizes before the end of the talk is
  // where it should be.
  nimbus.page().window().onSizeChanged(
      m_life, [this](Size) { m_nimbus.page().after(Pause, m_life, [this] { scrollToEnd(true); }); });
}

SystemConversationView& RegisterMainView::addBubble(HostView& column, bool hasFace) {
  SystemConversationView& bubble = column.add<SystemConversationView>(m_nimbus.page(), hasFace);
  scrollToEnd(true);
  return bubble;
}

void RegisterMainView::showGuide() { greet(0); }

void RegisterMainView::greet(std::size_t step) {
  if (step == std::size(Greetings)) return askQuestions();
  SystemConversationView& bubble = addBubble(*m_column);
  bubble.think([this, &bubble, step] { bubble.say(Greetings[step], [this, step] { greet(step + 1); }); });
}

// ---- Questions

void RegisterMainView::askQuestions() {
  // The bubble and the selector share a column of their own, so that chosen() can take both away
  // in one step.
  m_asking = m_column->add<HostLinearLayout>().width(Dim::match());
  m_question = addBubble(*m_asking, false);
  m_question->think([this] {
    constexpr double Fading = 0.2;
    // Here the questions come in while the bubble fades. After a retry they come 0.1 seconds after
    // the fade, 0.5 + 0.1 = 0.6 seconds in all.
    if (m_questions) return makeRoom(Fading, Fading);
    m_question->offer(Again, m_actions.askAgain);
  });
}

void RegisterMainView::bindCharacterData(const Value& questions, bool refreshImmediately) {
  m_questions = questions;
  constexpr double Fading = 0.5;
  // Without a bubble there is nothing to replace yet: the questions are kept, and askQuestions()
  // finds them.
  if (refreshImmediately && m_question) makeRoom(Fading, Fading + Pause);
}

void RegisterMainView::makeRoom(double fading, double until) {
  m_nimbus.page().animate(*m_question).alpha({}, 0).seconds(fading).start();
  m_nimbus.page().after(until, m_life, [this] { showCharacterPickView(); });
}

void RegisterMainView::showCharacterPickView() {
  // If two timers of makeRoom() run, the second finds the bubble taken and adds no second
  // selector.
  if (!m_question) return;
  silence(*std::exchange(m_question, {}));
  HostView& selector =
      m_asking->add<RegisterLabelSelector>(m_nimbus, m_questions, [this](const Answers& answers) { chosen(answers); });
  m_nimbus.page().animate(selector).alpha(0, 1).y(-20, 0).seconds(0.5).start();
  m_nimbus.page().after(Pause, m_life, [this] { scrollToEnd(true); });
}

// ---- The new identity

void RegisterMainView::chosen(const Answers& answers) {
  m_actions.chosen(answers);
  silence(*std::exchange(m_asking, {}));
  m_making = addBubble(*m_column);
  m_making->say("正在为你生成云穹通行证，请稍等…");
}

void RegisterMainView::retryGenerateHead() {
  // The offer is made once. It stays after a tap, so later failures leave it as it is, and it can
  // be tapped again.
  if (!std::exchange(m_offersRetry, true)) m_making->offer(Again, m_actions.makeAgain);
}

void RegisterMainView::generateHeadSuccess(std::string_view words, std::string_view photo, std::string_view name) {
  // Photo and name are copied into strings, because the views may point to text that is gone by
  // the time the bubble has grown.
  m_making->say(words, [this, photo = std::string(photo), name = std::string(name)] { showUserInfo(photo, name); });
}

void RegisterMainView::showUserInfo(std::string_view photo, std::string_view name) {
  HostView& pass = addPassCard(*m_column, m_nimbus, name, photo, m_actions.enter).alpha(0);
  m_nimbus.page().animate(pass).alpha(0, 1).after(Pause).seconds(1).start();
  m_nimbus.page().after(Pause, m_life, [this] { scrollToEnd(true); });
}

}  // namespace kx::nimbus
