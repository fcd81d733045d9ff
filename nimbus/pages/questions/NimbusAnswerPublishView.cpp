/*
 * Puts a small panel over the page in which a worry is answered, with one of two emotions if the
 * user likes. sendAnswer has the text checked and then published, and published decides whether
 * the panel may go. The user can close it while the answer is out, so the publish request and what
 * follows from it are bound to longer lives than the panel's, and m_publication remembers whether
 * he gave the words up. Closing runs through dismiss, which acts once.
 */
#include "nimbus/pages/questions/NimbusAnswerPublishView.h"

#include <algorithm>
#include <utility>

#include "foundation/page/leadOn.h"
#include "foundation/sheet/endDialog.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NormalRemindAlert.h"
#include "nimbus/core/widgets/ZoomCard.h"
#include "nimbus/core/widgets/feedOverlays.h"
#include "nimbus/core/widgets/rideKeyboard.h"
#include "nimbus/core/widgets/warnOfLength.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostStatistics.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view Hint = "友善的表达见解和建议，即有机会获得流星感谢";
// Zoom is the length of the animations in seconds, Small the scale they start from or end at, and
// Dimmed the alpha of an emotion that isn't chosen.
constexpr double PanelHeight = 255, TabBar = 58, Zoom = 0.2, Small = 0.4, Dimmed = 0.4;

// Entering and leaving are recorded with the same values, so that the two can be matched.
Value pageRecord() { return Value::map({{"require_id", "15501"}, {"page", "orbelle.answer_publishment"}}); }

}  // namespace

void openAnswerComposer(NimbusContext& nimbus, const InPageViews::Answer& answer) {
  nimbus.page().window().above(PageWindow::Above::Dialog).add<NimbusAnswerPublishView>(nimbus, answer).show();
}

NimbusAnswerPublishView::NimbusAnswerPublishView(NimbusContext& nimbus, const InPageViews::Answer& answer)
    : m_nimbus(nimbus), m_feedId(answer.feedId) {
  const auto leave = [this] { confirmDismiss(); };
  fill().background(black(0.5)).onBack(leave);
  // It is added before the panel and so lies under it. The panel swallows its own taps, which
  // keeps a touch between its parts from asking to close.
  add<HostView>().fill().onTap(leave);  // a tap beside the panel asks at once
  m_panel = add<HostLinearLayout>().left(10).right(10).corner(10).background(Box).clip().swallow();
  buildTitle();
  buildInput(answer);
  buildEmotions();
  // select dims both halves, so buildEmotions must have made them by now.
  select(EmojiSelect(answer.emotion));

  const HostSystem& system = nimbus.host().system;
  // Where the app's tabs lie below the page, they lie below the keyboard too.
  const bool hasTabs = system.isAndroid() && answer.from == PageFrom::MainTabList;
  // 58 is the height of the tabs; everywhere but in the main tab list on Android the panel isn't
  // lowered.
  const double tabs = hasTabs ? hiddenBelow(nimbus, TabBar) : 0;
  rideKeyboard(nimbus, *m_panel, m_life, {.centred = PanelHeight, .lowered = tabs});
}

// ---- Its parts

void NimbusAnswerPublishView::buildTitle() {
  HostView& bar = m_panel->add<HostView>().width(Dim::match()).height(50);
  const auto button = [&bar](std::string_view text) -> HostLabel& {
    return addText(bar, text, 16).height(50).padding({15, 0, 15, 0});
  };
  button("取消").left(0).onTap([this] { confirmDismiss(); });
  addText(bar, "回复烦恼", 17, Ink, Weight::Semibold).center();
  // buildInput colours this button as soon as it runs, so the title has to be built before it.
  m_publish = button("发布").right(0).onTap([this] { sendAnswer(); });
  m_panel->add<HostView>().width(Dim::match()).height(0.5).background(Line);
}

// With an emotion the words to begin with are the answer's own; without one they only invite.
void NimbusAnswerPublishView::buildInput(const InPageViews::Answer& answer) {
  const std::string_view words = answer.text.empty() ? Hint : std::string_view(answer.text);
  const bool hasEmotion = answer.emotion != int(EmojiSelect::Default);
  m_input = m_panel->add<HostEditText>().width(Dim::match()).minHeight(50).maxHeight(200).marginTop(12);
  m_input->marginLeft(15).marginRight(15).marginBottom(12);
  m_input->font(18).color(Ink).cursorColor(Brand).maxLength(LongestAnswer).returnKey(ReturnKey::Send);
  const auto recolor = [this] { m_publish->color(written().empty() ? Quiet : Brand); };
  // The words go either into the text or into the placeholder, never both: as text they would be
  // sent, as placeholder they vanish with the first letter.
  m_input->placeholder(hasEmotion ? "" : words, Quiet).text(hasEmotion ? words : "");
  // Called once by hand, because the change handler is attached only afterwards and wouldn't hear
  // of the text just set.
  recolor();
  m_input->onReturn(m_life, [this] { sendAnswer(); }).onChange(m_life, [this, recolor](const std::string& text) {
    recolor();
    warnOfLength(m_nimbus, text, LongestAnswer);
  });
}

void NimbusAnswerPublishView::buildEmotions() {
  HostView& row = m_panel->add<HostView>().width(Dim::match()).height(45);
  HostLinearLayout& bar =
      row.add<HostLinearLayout>().across().size(165, 32).right(15).top(0).corner(16).background(Panel);
  const auto button = [this, &bar](std::string_view icon, std::string_view text, EmojiSelect emotion) {
    HostView& half = bar.add<HostView>().weight(1).height(32);
    // A tap on the chosen emotion takes it back, a tap on the other one replaces it. With Praise
    // chosen, Praise leads to Default and Angry to Angry, so both are never set.
    half.onTap([this, emotion] { select(m_emotion == emotion ? EmojiSelect::Default : emotion); });
    HostLinearLayout& words = half.add<HostLinearLayout>().across().gap(5).center();
    words.add<HostImageView>().image(icon).size(18, 18).centerY();
    addText(words, text, 13).centerY();
    return Ref<HostView>(half);
  };
  m_praise = button("nimbus_praise", "摸头", EmojiSelect::Praise);
  bar.add<HostView>().size(0.5, 14).centerY().background(Faint);
  m_angry = button("nimbus_angry", "气愤", EmojiSelect::Angry);
}

// Default matches neither half, so both are dimmed.
void NimbusAnswerPublishView::select(EmojiSelect emotion) {
  m_emotion = emotion;
  m_praise->alpha(emotion == EmojiSelect::Praise ? 1 : Dimmed);
  m_angry->alpha(emotion == EmojiSelect::Angry ? 1 : Dimmed);
}

// Spaces at the ends don't count: a text of spaces alone is empty for the button's colour, for
// sending and for the question on closing, and a space added at the end after sending is no
// change.
std::string NimbusAnswerPublishView::written() const { return trimmed(m_input->text()); }

// ---- Sending

void NimbusAnswerPublishView::sendAnswer() {
  const std::string text = written();
  // The button and the return key both lead here, so a second press while the first is under way
  // has to be dropped.
  if (text.empty() || m_isSending || m_isClosing) return;
  m_isSending = true;
  // Another emotion may be chosen while the text is looked at.
  const Value fields =
      Value::map({{"content", text}, {"type", 2}, {"refFeedId", m_feedId}, {"emotion", int(m_emotion)}});
  // The check is bound to the panel's own life: when the panel is gone before it replies, nothing
  // is published.
  m_nimbus.api().call(
      URLType::AttractionPublishCheck, {{"content", text}}, m_life, [this, fields](const ApiReply& reply) {
        // A passed check leaves the flag set, so the button stays without effect until the publish
        // reply; a refusal frees it at once.
        m_isSending = reply.ok;
        if (!reply.ok) return;
        // Once it is on its way pages must hear of it, also when the user has closed this one meanwhile.
        const auto tell = [&host = m_nimbus.host()](const ApiReply& answer) {
          if (!answer.ok) return;
          host.navigator.toast("发布成功", 1);
          const Value data = answer.reply["data"];
          host.events.post(Noti::Answered, eventMessage(data.isMap() ? data : Value::map()));
        };
        // published gets the text that was sent, to compare with what stands in the input by then.
        // It is bound to m_nimbus's life and not the panel's, because an invitation may follow
        // even when the panel has been closed.
        m_nimbus.api().call(URLType::HelpPublish, fields, m_nimbus.host().life(),
                            m_publication.unlessGivenUp(m_nimbus, tell), m_nimbus.life(),
                            [self = Ref<NimbusAnswerPublishView>(*this), text = fields["content"].text()](
                                const ApiReply& answer) { self->published(answer, text); });
      });
  m_input->hideKeyboard();
}

void NimbusAnswerPublishView::published(const ApiReply& reply, const std::string& text) {
  m_isSending = false;
  if (!reply.ok || m_publication.isGivenUp()) return;                     // refused words stay for another try
  if (!m_isClosing && written() != text) return;                          // and so do those that he has added since
  // Worked out before dismiss, which sets m_isClosing and would make an open panel look like one
  // the user had closed.
  const bool mayInvite = !m_isClosing || isUndisturbed(m_nimbus.page());  // he may have closed it and gone on
  // Does nothing if he has closed the panel himself; the invitation is still considered after it.
  dismiss();
  if (mayInvite && reply.data["popWindow"].flag()) gotoEmotionAlterView(m_nimbus, reply.data["activityGoto"].text());
}

// ---- Coming and going

void NimbusAnswerPublishView::show() {
  PageHost& page = m_nimbus.page();
  // The statistics hooks may be unset, so each is tested before it is called.
  if (const auto& enter = m_nimbus.host().statistics.pageEnter) enter(pageRecord());
  page.animate(*this).alpha(0, 1).seconds(Zoom).curve(Curve::Accel).start();
  page.animate(*m_panel).scale(Small, 1).alpha(0, 1).seconds(Zoom).curve(Curve::Accel).start();
  // The zoom takes 0.2 seconds and the keyboard waits for 0.4. By then he may have asked to leave,
  // and it must not come up over the question or a closing panel.
  page.after(0.4, m_life, [this] {
    if (!m_question && !m_isClosing) m_input->showKeyboard();
  });
}

void NimbusAnswerPublishView::confirmDismiss() {
  if (m_isClosing) return;
  m_input->hideKeyboard();
  // With nothing written there is nothing to lose, so the panel closes without a question.
  if (written().empty()) return dismiss();
  m_question = showProfileAlert(m_nimbus, {.title = "提示",
                                           .message = "要放弃写的内容吗？",
                                           .cancel = "继续编辑",
                                           .confirm = "放弃",
                                           .onConfirm = m_life.guard([this] {
                                             // Given up before closing, because the answer may be
                                             // on its way already: published then stops at once
                                             // and invites to nothing.
                                             m_publication.giveUp();
                                             dismiss();
                                           }),
                                           .onCancel = m_life.guard([this] { m_input->showKeyboard(); }),
                                           .closesOutside = false});
}

void NimbusAnswerPublishView::dismiss() {
  // The answer's success and the user's own tap may both lead here. The first one wins, so the
  // exit is recorded once and a single animation is started.
  if (std::exchange(m_isClosing, true)) return;
  if (m_question) m_question->dismiss();  // the answer may be out while it stands
  m_input->hideKeyboard();
  if (const auto& leave = m_nimbus.host().statistics.pageExit) leave(pageRecord());
  PageHost& page = m_nimbus.page();
  page.animate(*m_panel).scale(1, Small).alpha({}, 0).seconds(Zoom).start();
  // The view is removed when this fade ends, also if it was interrupted, since the end handler
  // takes no notice of how it went.
  page.animate(*this).alpha({}, 0).seconds(Zoom).onEnd(m_life, [this](bool) { endDialog(*this, m_life); }).start();
}

}  // namespace kx::nimbus
