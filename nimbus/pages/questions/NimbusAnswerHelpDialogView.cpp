/*
 * Shows one received worry on a sheet over the page and sends the user's answer in public,
 * privately or both ways, as the drift data says. openReceivedWorry adds the view to the window
 * and starts its entry; the editor hands its text to send, which picks the ways. One flag holds
 * back a second send while a request is out, another makes closing happen once and stops further
 * sends. The requests run on longer lives than the sheet, so closing it doesn't cut off an answer
 * that is already under way.
 */
#include "nimbus/pages/questions/NimbusAnswerHelpDialogView.h"

#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "foundation/sheet/endDialog.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/driftReply.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/ActionsPopWindow.h"
#include "nimbus/core/widgets/rideKeyboard.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

// Above is the strip left free over the card. The slide in and out is reckoned from it as well, so
// the card's place and its path change together.
constexpr double Above = 85, TitleHeight = 50, BelowTitle = 60, Slide = 0.3, PartOfScreen = 0.67;
constexpr double FadeHeight = 35, LinePadding = 12.5;
constexpr Color WorryPaper = Color::pair(black(0.04), white(0.06));

}  // namespace

// Without a map there is neither a post to show nor a way to answer, so the user gets a toast and
// no sheet is built.
void openReceivedWorry(NimbusContext& nimbus, const Value& drift) {
  if (!drift.isMap()) return nimbus.toast("数据异常，请重试");
  nimbus.page()
      .window()
      .above(PageWindow::Above::Dialog)
      .add<NimbusAnswerHelpDialogView>(nimbus, drift)
      .showHelpDialog();
}

// The feed and the way are taken out of `drift` first, because the title, the worry and the input
// built below all work from these members. The input comes after the worry, so that its cover can
// take the taps meant for the worry.
NimbusAnswerHelpDialogView::NimbusAnswerHelpDialogView(NimbusContext& nimbus, const Value& drift)
    : m_nimbus(nimbus), m_feed(drift["feed"]), m_way(drift["helpMd5Group"].text()) {
  fill().background(black(0.4)).swallow().onBack([] {});  // only its buttons close it
  m_card = add<HostView>().left(0).right(0).top(Above).bottom(0).corner(10, Corners::Top).background(Box).swallow();
  buildTitle();
  m_worry = std::make_unique<NimbusHelpUserContentView>(*m_card, nimbus, PartOfScreen, WorryPaper);
  m_worry->contentView().left(Side).right(Side).top(BelowTitle);
  m_worry->fillData(m_feed);
  buildInput();
}

void NimbusAnswerHelpDialogView::buildTitle() {
  HostView& bar = m_card->add<HostView>().width(Dim::match()).height(TitleHeight);
  addText(bar, "扔回", 15).height(TitleHeight).padding({Side, 0, Side, 0}).left(0).onTap([this] { throwBack(); });
  addText(bar, "收到烦恼电波", 17, Ink, Weight::Semibold).center();
  HostView& more = bar.add<HostView>().size(TitleHeight, TitleHeight).right(0).onTap([this] { report(); });
  more.add<HostImageView>().image("more_gray").size(24, 24).center();
  bar.add<HostView>().width(Dim::match()).height(0.5).bottom(0).background(Line);
}

void NimbusAnswerHelpDialogView::buildInput() {
  // Hidden until the keyboard is up. It then lies over the worry, and a tap there closes the
  // keyboard and does nothing else.
  HostView& cover = m_card->add<HostView>().left(0).right(0).top(BelowTitle).bottom(0).gone();
  m_editor = m_card->add<NimbusEditAnswerView>(
      m_nimbus, [this](const std::string& text) { send(text); },
      NimbusEditAnswerView::Look{.placeholder = "说点什么吧...",
                                 .button = m_way == "B" ? "发布" : "发送",
                                 .highest = 80,
                                 .keySends = false,
                                 .faint = 0});
  // The fade below hangs above the editor: it starts at -35 - 12.5 = -47.5 and is 35 high, so it
  // ends 12.5 over the editor's top edge. It takes no touches, so the worry under it can still be
  // reached.
  m_editor->left(0).right(0).background(Box);
  // The worry fades out above the line in which it is answered.
  HostView& fade = m_editor->add<HostView>().left(-Side).right(-Side).top(-FadeHeight - LinePadding).height(FadeHeight);
  fade.background(Gradient{{Box.withAlpha(0), Box}, Gradient::TopToBottom}).touchable(false);
  cover.onTap([this] { m_editor->dismissKeyboard(); });
  const HostSystem& system = m_nimbus.host().system;
  // On iOS a status bar of 44 gives a resting distance of 25, while one of exactly 20 gives 0, as
  // does any other system. The callback keeps a reference to the cover, which belongs to the card,
  // and is tied to m_life.
  rideKeyboard(m_nimbus, *m_editor, m_life,
               {.resting = system.isIos() && system.statusBarHeight > 20 ? 25. : 0.,
                .turned = [&cover](bool isUp) { cover.gone(!isUp); }});
}

// ---- Its buttons

void NimbusAnswerHelpDialogView::throwBack() {
  // With an answer on its way the worry isn't really thrown back, so the sheet closes without
  // saying so.
  if (!m_isSending) m_nimbus.toast("已扔回", 1);
  dismissHelpDialog();
}

// The click is recorded when Report is picked, not when the menu opens. Whoever opens the menu and
// leaves it again is not counted.
void NimbusAnswerHelpDialogView::report() {
  m_editor->dismissKeyboard();
  openActionsPopWindow(m_nimbus.page(), {MoreAction::Report}, m_life, [this](MoreAction) {
    const PostId feedId = m_feed["feedid"].text(), author = m_feed["userId"].text();
    recordClick(m_nimbus.host(),
                {.requireId = "13120",
                 .page = "orbelle.drift",
                 .action = "window.report",
                 .args = Value::map({{"feedid", feedId},
                                     {"ele_wave_type", m_feed["feedTypeEnum"].text()},
                                     {"send_type", m_feed["ext"]["busiType"].text() == "drift" ? 2 : 1},
                                     {"orvane_id", author}})});
    m_nimbus.open().gotoReportPage(NimbusCommonUtil::ReportType::feed,
                                   Value::map({{"post_id", feedId}, {"feedOwnerId", author}}));
  });
}

// ---- Answering

void NimbusAnswerHelpDialogView::send(const std::string& text) {
  if (m_isSending || m_isClosing) return;
  if (m_way == "B" || m_way == "C") sendPublic(text);
  if (m_way == "A" || (m_way == "C" && !m_hasTold)) sendPrivate(text);
}

// Throwing the worry back doesn't take back what was answered.
void NimbusAnswerHelpDialogView::sendPublic(const std::string& text) {
  m_isSending = true;
  const Value fields =
      Value::map({{"content", text}, {"type", 2}, {"refFeedId", m_feed["feedid"].text()}, {"emotion", 0}});
  // It takes the host and a flag by themselves, not the view, because it may run when the sheet is
  // gone. Success is announced here for "B" alone.
  const auto tell = [&host = m_nimbus.host(), isOnly = m_way == "B"](const ApiReply& answer) {
    if (answer.ok && isOnly) host.navigator.toast("你的解答发布成功", 1);
  };
  m_nimbus.api().callChecked(
      {URLType::AttractionPublishCheck, Value::map({{"content", text}}), URLType::HelpPublish, fields},
      m_nimbus.host().life(), tell, m_life, [this, text](const ApiReply& answer) {
        m_isSending = false;
        // Words changed since the send keep the sheet open, and so does a failure, which leaves
        // the text there for another try.
        if (answer.ok && m_editor->stillSays(text)) dismissHelpDialog();
      });
}

// The sheet may be gone before its message has arrived: the user hears of it all the same.
void NimbusAnswerHelpDialogView::sendPrivate(const std::string& text) {
  // m_hasTold is set before the reply, so that a second "C" answer can't send the message again
  // while the first is still out.
  m_isSending = m_hasTold = true;
  sendDriftReply(m_nimbus, {.post = m_feed, .content = text}, m_nimbus.life(),
                 [self = Ref<NimbusAnswerHelpDialogView>(*this), text](bool sent) {
                   // A failed message puts the flag back, and the next "C" answer tries it again.
                   self->m_hasTold = sent;
                   // For "C" the public reply clears m_isSending and closes the sheet; doing it
                   // here too would allow a new send while that one is still out.
                   if (self->m_way != "A") return;
                   self->m_isSending = false;
                   if (sent && self->m_editor->stillSays(text)) self->dismissHelpDialog();
                 });
}

// ---- Coming and going

void NimbusAnswerHelpDialogView::showHelpDialog() {
  PageHost& page = m_nimbus.page();
  page.animate(*this).alpha(0, 1).seconds(Slide).curve(Curve::Decel).start();
  // In a window 800 high the card starts 800 - 85 = 715 lower, which is its own height, so it
  // comes up from just under the bottom edge.
  page.animate(*m_card)
      .y(page.window().size().height - Above, 0)
      .seconds(Slide)
      .onEnd(m_life,
             [this](bool isWhole) {
               // The keyboard stays away if the entry was cut short, or if something in the window
               // is being typed in already.
               if (isWhole && !m_nimbus.page().window().typing()) m_editor->showKeyboard();
             })
      .start();
}

void NimbusAnswerHelpDialogView::dismissHelpDialog() {
  // A button and a late reply may both ask to close; the second finds the flag set and does
  // nothing. The same flag makes send refuse text during the slide out.
  if (std::exchange(m_isClosing, true)) return;
  m_editor->dismissKeyboard();
  PageHost& page = m_nimbus.page();
  page.animate(*this).alpha({}, 0).seconds(Slide).start();
  // The view is removed when the card's slide ends, whether it ran whole or was interrupted, so a
  // broken animation can't leave the dark layer over the page.
  page.animate(*m_card)
      .y({}, page.window().size().height - Above)
      .seconds(Slide)
      .onEnd(m_life, [this](bool) { endDialog(*this, m_life); })
      .start();
}

}  // namespace kx::nimbus
