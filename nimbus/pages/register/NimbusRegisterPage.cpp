/*
 * Leads a new user from a few questions to an identity in the feed, and then into the feed. The
 * questions are requested while the greetings still run, so the two proceed side by side and the
 * view brings them together. Chosen answers go to the service, its reply becomes the pass, and the
 * pass button leads on through enter(). The page keeps the last answers for a repeated try and the
 * service's action for the way in. Once registration is recorded, leaving asks no more questions.
 */
#include "nimbus/pages/register/NimbusRegisterPage.h"

#include <algorithm>
#include <utility>

#include "foundation/page/PageParams.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/register/registerNimUser.h"
#include "nimbus/core/widgets/FeedNormalAlert.h"
#include "nimbus/core/widgets/NavView.h"
#include "nimbus/core/widgets/ZoomCard.h"
#include "nimbus/pages/register/RecordLog.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

// The first request counts too: with a failing service they go out at about 0, 2 and 4 seconds,
// and then it is over.
constexpr int MostAttempts = 3;
constexpr double BetweenAttempts = 2, ShortestMaking = 1;
constexpr std::string_view HomeExperiment = "nimbus_home_page";  // the app's home has a place for the feed

}  // namespace

// build() has to come first, because it sets m_body, which both the reply with the questions and
// showGuide() use.
NimbusRegisterPage::NimbusRegisterPage(PageHost& page, const NimbusSettings& settings) : m_nimbus(page, settings) {
  build();
  requestCharacterList(false);
  m_body->showGuide();
  PageWindow& window = page.window();
  window.onAppear(m_life, [this] { RecordLog(m_nimbus).logPageExposure(); });
  window.onDisappear(m_life, [this] { RecordLog(m_nimbus).logPageExit(); });
  window.onBackKey(m_life, [this] { quit(); });
}

void NimbusRegisterPage::build() {
  PageWindow& window = m_nimbus.page().window();
  window.background(Gradient{{Night, Dusk}, Gradient::TopToBottom}).statusBarLight(true);
  HostLinearLayout& column = window.add<HostLinearLayout>().fill();
  NavView& bar = column.add<NavView>(m_nimbus.page());
  bar.titleText("小云穹").lightText().titleAlpha(0.8).groundAlpha(0).hideBack();
  HostView& close = bar.add<HostView>().size(40, 40).left(7).bottom(2).onTap([this] { quit(); });
  close.add<HostImageView>().image("close").size(24, 24).center();
  const RegisterActions actions{.chosen =
                                    [this](const Answers& answers) {
                                      // Kept before sending, since makeAgain calls generateHead()
                                      // without any answers of its own.
                                      m_answers = answers;
                                      generateHead();
                                    },
                                .askAgain = [this] { requestCharacterList(true); },
                                .makeAgain =
                                    [this] {
                                      // Only a repeated try shows the loading sign. On the first
                                      // one the view has its own bubble that asks for patience.
                                      m_nimbus.page().showLoading();
                                      generateHead();
                                    },
                                .enter = [this] { enter(); }};
  m_body = column.add<RegisterMainView>(m_nimbus, actions).width(Dim::match()).weight(1);
}

// ---- What the service says

void NimbusRegisterPage::requestCharacterList(bool byUser, int attempt) {
  // A request of the user's keeps the loading sign through all its attempts. It is hidden below,
  // when there are questions or no further attempt follows.
  if (byUser) m_nimbus.page().showLoading();
  m_nimbus.api().call(URLType::RegisterLabel, {}, m_life, [this, byUser, attempt](const ApiReply& reply) {
    const Value questions = reply.data["questions"];
    const bool isThere = reply.ok && questions.isList();
    // A service that says it has no questions is not asked again. Other failures, and a reply
    // without a list, are repeated until the third attempt.
    if (!isThere && reply.code != Refusal::NoQuestions && attempt < MostAttempts) {
      return m_nimbus.page().after(BetweenAttempts, m_life,
                                   [this, byUser, attempt] { requestCharacterList(byUser, attempt + 1); });
    }
    if (byUser) m_nimbus.page().hideLoading();
    // After a failure nothing is bound, and the view's offer to try again stays as it is.
    if (isThere) m_body->bindCharacterData(questions, byUser);
  });
}

// The pass seems to be made with care: it is never there at once.
void NimbusRegisterPage::generateHead() {
  RecordLog(m_nimbus).produce();
  // The feed's id may come under either spelling. "feedid" is looked up first, and "feedId" serves
  // when it is missing.
  const Value fields = Value::map({{"questionIds", m_answers.questionIds},
                                   {"answerIds", m_answers.answerIds},
                                   {"feedId", m_nimbus.params().text("feedid", m_nimbus.params().text("feedId"))}});
  const double sent = m_nimbus.page().now();
  const auto made = [this, sent](const ApiReply& reply) {
    m_nimbus.page().hideLoading();
    // This has to stand before the check for failure, which would offer a known user another try
    // instead of letting them in.
    if (reply.code == Refusal::AlreadyRegistered) return enter();
    // A reply that succeeds but carries nothing can't make a pass, so it counts as a failure.
    if (!reply.ok || reply.data.empty()) return m_body->retryGenerateHead();
    m_action = reply.data["action"].text();
    // A reply after 0.3 seconds waits another 0.7, one after 1.4 seconds doesn't wait. Failures
    // and known users have returned above and are not held up.
    const double left = std::max(0., sent + ShortestMaking - m_nimbus.page().now());
    m_nimbus.page().after(left, m_life, [this, identity = reply.data] { handleHead(identity); });
  };
  // The request goes by the host's life and the handler by the page's. Someone who closes the page
  // before the reply still becomes a member, while nothing touches the page that is gone.
  m_nimbus.api().call(URLType::Register, fields, m_nimbus.host().life(), joinedAfterAll(m_nimbus), m_life, made);
}

void NimbusRegisterPage::handleHead(const Value& identity) {
  // Set before anything is shown, so that quit() leaves at once from here on. The reset then takes
  // down a question that is already open, as there is nothing left to lose.
  m_isRegistered = true;
  m_question.reset();
  // The mark is set on a copy, as the identity itself is still read for the view below.
  m_nimbus.user().syncUserInfo(identity.copy().set("register", 1));
  m_nimbus.app().registerDone();
  registerDoneNotify(m_nimbus.host(), true);
  // A reply without an "attribute" gets this general sentence, so that the bubble before the pass
  // is never without words.
  m_body->generateHeadSuccess(identity["attribute"].text("根据你的选择，我们为你分配了最契合的头像和昵称。"),
                              identity["photo"].text(), identity["name"].text());
}

// ---- Ways out

void NimbusRegisterPage::enter() {
  const Host& host = m_nimbus.host();
  if (host.system.isIos()) {
    m_nimbus.app().closeSpecialVelaPage("NimbusFeedPage.vela");
  } else {
    host.events.post("NIMBUS_BUSINESS_FEED_PAGE_CLOSE", eventMessage({}, ScriptSide));
  }
  RecordLog(m_nimbus).enter();
  // The host may leave this function unset. Then nobody counts as being in the experiment.
  const auto& inExperiment = host.nimbus.inExperiment;
  // The action is empty for users who were registered before, since it is only read from a
  // successful reply. Their way in depends on the system and the experiment.
  switch (wayIn(host.system, inExperiment && inExperiment(HomeExperiment), m_action)) {
    case RegisterWay::ServersGoto: return void(m_nimbus.app().openGoto(m_action));
    case RegisterWay::FeedList: return m_nimbus.open().gotoFeedList();
    case RegisterWay::AppHome:
      host.events.post("NIMBUS_OPEN_HOME_NOTI", host.system.isIos() ? Value() : eventMessage({}, NativeSide));
  }
}

void NimbusRegisterPage::quit() {
  if (m_isRegistered) return doQuit();
  // The roles are turned round: the alert's cancel button reads "退出" and leaves the page, while
  // its confirm button reads "取消" and has nothing to do but stay.
  m_question = showFeedNormalAlert(m_nimbus.page(),
                                   {.title = "是否继续退出？",
                                    .message = "退出后将无法保存当前进度",
                                    .cancel = "退出",
                                    .confirm = "取消",
                                    .onConfirm = {},
                                    .onCancel = [this] { doQuit(); },
                                    .closesOutside = false},
                                   {.ground = black(0.4)});
}

void NimbusRegisterPage::doQuit() {
  // Told before the page closes. Both ways through quit() end here, so the event goes out whether
  // or not somebody has registered.
  m_nimbus.host().events.post("NIMBUS_BUSINESS_REGISTER_CLOSE_NOTI", eventMessage({}, NativeSide));
  m_nimbus.page().close();
}

}  // namespace kx::nimbus
