/*
 * Shows one worry at a time and carries the user's answer to the service. An answer passes through
 * send, check and publish, which hand on its text and the worry's id as arguments, because another
 * worry may be on the page before the replies are in. It ends in answered, which loads the next
 * worry, closes the page or leaves it alone, or in refused. The open question, the publication and
 * the typed text belong to the worry on screen, and load renews them together when another one
 * arrives.
 */
#include "nimbus/pages/questions/NimbusAnswerHelpPage.h"

#include <algorithm>
#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/PageParams.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NormalRemindAlert.h"
#include "nimbus/core/widgets/rideKeyboard.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Text.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view AnswerPageName = "orbelleemotion.answer_publishment";
constexpr double BarHeight = 50, CardTop = 65;
// An answer of 4 characters raises a question first, one of 5 goes straight on. The other two are
// compared with the service's count for equality: 9 ends the page for a man, 10 does not.
constexpr int ShortAnswer = 5, LastAnswer = 9, LastOfWomen = 14;

}  // namespace

// m_isActivity and m_views are read from the params in m_nimbus, so m_nimbus has to stay declared
// before both of them.
NimbusAnswerHelpPage::NimbusAnswerHelpPage(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings),
      m_isActivity(m_nimbus.params().text("source") == "act"),
      m_views(m_nimbus, "15806", std::string(AnswerPageName),
              Value::map({{"source", m_nimbus.params().text("type")}})) {
  // The views must exist before begin, because the reply to its request fills the worry and the
  // editor.
  build();
  page.window().onBackKey(m_life, [this] { leave(); });
  begin();
}

void NimbusAnswerHelpPage::build() {
  PageWindow& window = m_nimbus.page().window();
  const HostSystem& system = m_nimbus.host().system;
  window.background(Paper).statusBarByLook();
  HostView& bar = window.add<HostView>().left(0).right(0).top(system.statusBarHeight).height(BarHeight);
  const auto button = [&bar](std::string_view text) -> HostLabel& {
    return addText(bar, text, 15).height(BarHeight).padding({15, 0, 15, 0});
  };
  button("扔回").left(0).onTap([this] {
    click("15808", "tab.throwback");
    leave();
  });
  addText(bar, "对方烦恼", 17, Ink, Weight::Semibold).center();
  button("换一条").color(Brand).right(0).onTap([this] { skip(); });

  // With a status bar of 44 the bar reaches from 44 to 94 and the worry starts at 109, 15 below
  // it.
  const double top = system.statusBarHeight + CardTop;
  m_worry = std::make_unique<NimbusHelpUserContentView>(window, m_nimbus);
  m_worry->contentView().left(15).right(15).top(top);
  // While somebody writes, a tap on the worry only closes the keyboard.
  HostView& cover = window.add<HostView>().left(0).right(0).top(top).bottom(0).gone();
  m_editor = window.add<NimbusEditAnswerView>(
      m_nimbus, [this](const std::string& text) { send(text); },
      NimbusEditAnswerView::Look{.placeholder = "20字以上更有机会获得流星奖励"});
  m_editor->left(0).right(0);
  cover.onTap([this] { m_editor->dismissKeyboard(); });
  rideKeyboard(m_nimbus, *m_editor, m_life,
               {.resting = system.isIos() && system.statusBarHeight > 20 ? 25. : 0.,
                .turned = [&cover](bool isUp) { cover.gone(!isUp); }});
}

// The id may come as "feedid" or as "feedId"; the second is the fallback for the first. send comes
// back here when no worry has been loaded yet.
void NimbusAnswerHelpPage::begin() { load(m_nimbus.params().text("feedid", m_nimbus.params().text("feedId"))); }

// Without an id the service chooses.
void NimbusAnswerHelpPage::load(const PostId& feedId, Words words) {
  // Go outweighs Stay. A skip with nothing written asks with Stay; if he then writes, skips again
  // and confirms, the request that is still out turns to Go and its worry replaces his words. A
  // Stay during a Go load changes nothing.
  if (words == Go || !m_isLoading) m_words = words;
  if (std::exchange(m_isLoading, true)) return;  // a second one would take the place of the first while it is read
  m_nimbus.api().call(URLType::HelpFeedContent, {{"feedId", feedId}}, m_life, [this](const ApiReply& reply) {
    m_isLoading = false;
    // A failed or empty reply leaves the page as it was. Under Stay a new worry is dropped once he
    // has begun to write, and text still being composed in an input method counts as begun.
    if (!reply.ok || reply.data.empty() || (m_words == Stay && m_editor->hasBegun())) return;
    m_feedId = reply.data["feedid"].text();
    // The next answer gets a publication of its own, so giving it up later doesn't touch the one
    // already sent for the worry before.
    m_publication = {};
    m_question.reset();
    m_worry->fillData(reply.data);
    m_editor->clearInputContent();
    m_nimbus.page().after(m_nimbus.host().system.isIos() ? 0.5 : 0, m_life, [this] { m_editor->showKeyboard(); });
  });
}

// ---- Sending

// The answer is for the worry that was read, whichever comes next.
void NimbusAnswerHelpPage::send(const std::string& text) {
  if (m_feedId.empty()) return begin();  // there is nobody yet whom it could help
  // Copied, because the question below may stand for a while and the confirmed answer must still
  // go to this worry.
  const std::string worry = m_feedId;
  if (characterCount(text) >= ShortAnswer) return check(text, worry);
  // Taken before the question is shown, so a confirmation sends what stood in the editor at that
  // moment.
  const std::string asWritten = m_editor->getInputContent();
  m_question =
      showNormalRemindAlert(m_nimbus, {.title = "小于5个字无法获得流星奖励\n是否继续发送？",
                                       .confirm = "发送",
                                       .onConfirm = m_life.guard([this, asWritten, worry] { check(asWritten, worry); }),
                                       .onCancel = m_life.guard([this] { m_editor->showKeyboard(); }),
                                       .closesOutside = false});
}

void NimbusAnswerHelpPage::check(const std::string& text, const PostId& feedId) {
  // One answer for each worry may be on its way, so a second tap on the button is dropped while
  // another worry can be answered meanwhile. The id leaves the set when the check refuses or the
  // publish reply comes.
  if (!m_answering.insert(feedId).second) return;
  // The publication is copied now, since m_publication may already be the next worry's when the
  // check replies.
  m_nimbus.api().call(URLType::AttractionPublishCheck, {{"content", text}}, m_life,
                      [this, text, feedId, publication = m_publication](const ApiReply& reply) {
                        if (reply.ok) return publish(text, feedId, publication);
                        m_answering.erase(feedId);
                      });
}

void NimbusAnswerHelpPage::publish(const std::string& text, const PostId& feedId, const Publication& publication) {
  const Value comment = Value::map(
      {{"feedid", feedId}, {"content", commentContent(text)}, {"type", 1}, {"commentid", ""}, {"source", "act"}});
  const Value answer = Value::map({{"content", text},
                                   {"type", 2},
                                   {"refFeedId", feedId},
                                   {"emotion", 0},
                                   {"source", m_nimbus.params().text("source")}});
  // It holds only the host, since the user may have left the page by the time the answer is
  // published.
  const auto tell = [&host = m_nimbus.host()](const ApiReply& reply) {
    if (!reply.ok) return;
    host.events.post("NIMBUS_EMOTIONACTIVE_SUCCESSREQUEST", eventMessage(Value::map(), WebSide));
    if (!worryIdIn(reply.data).text().empty()) host.events.post(Noti::Answered, eventMessage(reply.data));
    host.navigator.toast("发布成功", 1);
  };
  // The request and its news are bound to the host's life, the last callback to the page's.
  // Leaving doesn't silence a published answer, and the page's state is touched only while it
  // exists.
  m_nimbus.api().call(m_isActivity ? URLType::CommentAdd : URLType::HelpPublish, m_isActivity ? comment : answer,
                      m_nimbus.host().life(),
                      publication.unlessGivenUp(m_nimbus, tell, m_isActivity ? std::string_view(feedId) : ""), m_life,
                      [this, feedId, text](const ApiReply& reply) {
                        // Freed before either outcome is handled, so a refused answer can be sent
                        // again.
                        m_answering.erase(feedId);
                        if (reply.ok) return answered(reply.data, feedId, text);
                        refused(reply, feedId);
                      });
}

void NimbusAnswerHelpPage::answered(const Value& data, const PostId& feedId, const std::string& text) {
  const bool hasGoneOn = m_feedId != feedId;  // by himself
  // Whoever is writing something other than what was sent is left alone, even when the count would
  // end the page: a reply for worry 5 must not wipe or close over words for the next one.
  if (m_editor->hasBegun() && (hasGoneOn || !m_editor->stillSays(text))) return;
  // The higher limit holds in the activity only. Elsewhere a woman's page also ends at 9.
  const bool isWoman = m_isActivity && data["user"]["sex"].text() == "F";
  if (data["answerSendNum"].num() == (isWoman ? LastOfWomen : LastAnswer)) return close();
  // The next worry is already on the page or was loaded by a skip, so another load would pass over
  // it.
  if (hasGoneOn) return;
  // load drops the question too, but only when the next worry arrives; until then it would ask
  // about words that are already published.
  m_question.reset();
  m_editor->clearInputContent();  // what is published can't be sent again
  load("");
}

void NimbusAnswerHelpPage::refused(const ApiReply& reply, const PostId& feedId) {
  if (m_isActivity && reply.code == Refusal::Silenced) m_nimbus.open().gotoNoSpeakPage(reply.error["data"].text());
  constexpr int Ends[] = {Refusal::PostGone, Refusal::PostClosed, Refusal::AlreadyAnswered};
  // The page closes only if the refused worry is still the one shown. With other codes he keeps
  // his text and may try again.
  if (m_feedId == feedId && std::ranges::count(Ends, reply.code))
    m_nimbus.page().after(0.5, m_life, [this] { close(); });
}

// ---- Other ways on

void NimbusAnswerHelpPage::leave() {
  m_editor->dismissKeyboard();
  if (!m_editor->hasDraft()) return close();
  m_question = showNormalRemindAlert(m_nimbus, {.title = "发送后可获得30流星，是否放弃发送？",
                                                .cancel = "继续编辑",
                                                .confirm = "放弃",
                                                .onConfirm = m_life.guard([this] {
                                                  // An answer that is already out carries a copy of
                                                  // this publication, so it is given up before the
                                                  // page goes.
                                                  m_publication.giveUp();
                                                  close();
                                                }),
                                                .onCancel = m_life.guard([this] { m_editor->showKeyboard(); }),
                                                .closesOutside = false});
}

void NimbusAnswerHelpPage::skip() {
  click("15822", "top.change");
  // Nothing is lost by a skip here, so no question is asked; Stay protects what he may write
  // before the reply.
  if (!m_editor->hasDraft()) return load("", Stay);  // he may begin to answer this one after all
  m_editor->dismissKeyboard();
  // Once he confirms, the load runs with Go and his words are replaced. Cancelling brings back the
  // keyboard that was closed for the question.
  m_question = showNormalRemindAlert(m_nimbus, {.title = "你写的解答还未发布，确认要换一条吗？",
                                                .onConfirm = m_life.guard([this] { load(""); }),
                                                .onCancel = m_life.guard([this] { m_editor->showKeyboard(); }),
                                                .closesOutside = false});
}

void NimbusAnswerHelpPage::click(std::string_view requireId, std::string_view action) const {
  recordClick(m_nimbus.host(), {.requireId = requireId, .page = AnswerPageName, .action = action});
}

void NimbusAnswerHelpPage::close() {
  m_editor->dismissKeyboard();
  m_nimbus.host().navigator.close(m_nimbus.page(), PageAnimation::None);
}

}  // namespace kx::nimbus
