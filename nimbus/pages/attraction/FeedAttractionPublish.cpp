/*
 * Shows a card on which the user writes one short line and sends it off as a wave. The constructor
 * builds the title, the user's name and the input; show() brings the card in and then raises the
 * keyboard. Each edit runs through textChanged(), while the button and the return key both lead to
 * send(). A successful send, the back key or a tap outside ends in dismiss(), which shrinks the
 * card before the view is taken away.
 */
#include "nimbus/pages/attraction/FeedAttractionPublish.h"

#include <utility>

#include "foundation/api/sayLate.h"
#include "foundation/sheet/endDialog.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/rideKeyboard.h"
#include "nimbus/core/widgets/warnOfLength.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Text.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double Height = 255, Zoom = 0.2, Small = 0.4;
constexpr int LongestPost = 21;

// Five characters give "5/21".
std::string countText(int characters) { return std::to_string(characters) + '/' + std::to_string(LongestPost); }

}  // namespace

FeedAttractionPublish::FeedAttractionPublish(NimbusContext& nimbus, const Prompt& prompt)
    : m_nimbus(nimbus), m_promptId(prompt.id) {
  const HostSystem& system = nimbus.host().system;
  fill().background(Color::pair(black(0.4), white(0.1))).swallow();
  onTap([this] { tappedOutside(); }).onBack([this] { dismiss(); });
  const Color ground = Color::pair(white(), {46, 46, 46});  // in the dark it stands out from what lies behind it
  m_card = add<HostLinearLayout>().left(Side).right(Side).height(Height).corner(20).background(ground).swallow();
  buildTitle();
  buildUser();
  buildInput(prompt.text.empty() ? "有什么想对云穹说..." : prompt.text);
  // The card moves with the keyboard. On Android the offset is minus the status bar, so a bar of
  // 24 gives -24; elsewhere it is 0. The callback keeps m_isUp current, which tappedOutside()
  // relies on.
  rideKeyboard(nimbus, *m_card, m_life,
               {.centred = Height,
                .lowered = system.isAndroid() ? -system.statusBarHeight : 0,
                .turned = [this](bool isUp) { m_isUp = isUp; }});
}

void FeedAttractionPublish::buildTitle() {
  HostView& bar = m_card->add<HostView>().width(Dim::match()).height(50);
  addText(bar, "发布电波", 17, Ink, Weight::Semibold).center();
  m_send = addText(bar, "发送", 15, Quiet).height(50).padding({Side, 0, Side, 0}).right(0).onTap([this] { send(); });
  m_card->add<HostView>().width(Dim::match()).height(0.5).background(Line);
}

void FeedAttractionPublish::buildUser() {
  const Value user = m_nimbus.user().info();
  const std::string name = user["nickName"].text();
  HostLinearLayout& row = m_card->add<HostLinearLayout>().across().margin({Side, 15, Side, 0});
  row.add<HostImageView>()
      .image(pictureOf(m_nimbus, user["userAvatar"].text()))
      .size(40, 40)
      .corner(20)
      .background(Line);
  addText(row, name.empty() ? "我" : name + "（我）", 15, Ink, Weight::Medium).marginLeft(10).centerY();
}

void FeedAttractionPublish::buildInput(const std::string& placeholder) {
  m_input = m_card->add<HostEditText>().width(Dim::match()).height(80).padding({Side, 12, Side, 0}).font(18).color(Ink);
  m_input->placeholder(placeholder, Quiet).cursorColor(Brand).maxLength(LongestPost).returnKey(ReturnKey::Send);
  m_input->onChange(m_life, [this](const std::string& text) { textChanged(text); });
  m_input->onReturn(m_life, [this] { send(); });
  HostView& below = m_card->add<HostView>().width(Dim::match()).weight(1);
  m_count = addText(below, countText(0), 13, Quiet).right(Side).bottom(Side);
}

// Three spaces count as 3/21 but leave the send button quiet, since the button goes by the trimmed
// text, as send() does.
void FeedAttractionPublish::textChanged(const std::string& text) {
  const int count = characterCount(text);
  m_send->color(trimmed(text).empty() ? Quiet : Brand);
  m_count->text(countText(count));
  if (count > 0) m_count->color(count >= LongestPost ? Ink : Quiet);
  if (count >= LongestPost) m_nimbus.page().toast(FieldIsFull);
}

// ---- Sending

void FeedAttractionPublish::send() {
  const std::string text = trimmed(m_input->text());
  if (text.empty()) return;
  // The check gets the plain text, the publishing call the form that commentContent() makes of it.
  const Value fields = Value::map({{"content", commentContent(text)}, {"isDrift", 1}, {"driftDescId", m_promptId}});
  const Host& host = m_nimbus.host();
  // Neither closing the card nor leaving the page takes the words back.
  m_nimbus.api().callChecked(
      {URLType::AttractionPublishCheck, Value::map({{"content", text}}), URLType::AttractionPublish, fields},
      host.life(), sayLate(host, m_nimbus.life(), "发送成功"), m_nimbus.life(),
      [self = Ref<FeedAttractionPublish>(*this), text](const ApiReply& reply) {
        // After a refusal the card stays with its text, so that it can be sent again. The Ref in
        // the capture keeps the card's object for this answer even when the card has been closed
        // meanwhile.
        if (!reply.ok) return;
        self->m_nimbus.page().toast("发送成功");
        if (trimmed(self->m_input->text()) == text) self->dismiss();  // else he has gone on writing
      });
  m_input->hideKeyboard();
}

// ---- Coming and going

void FeedAttractionPublish::show() {
  PageHost& page = m_nimbus.page();
  page.animate(*this).alpha(0, 1).seconds(Zoom).curve(Curve::Accel).start();
  page.animate(*m_card).scale(Small, 1).alpha(0, 1).seconds(Zoom).curve(Curve::Accel).start();
  // The entrance takes 0.2 s, so the keyboard comes up only once the card has its full size; a
  // card closed by then must not raise it.
  page.after(0.4, m_life, [this] {
    if (!m_isClosing) m_input->showKeyboard();
  });
}

void FeedAttractionPublish::tappedOutside() {
  // With the keyboard up, the first tap only hides it and a second one closes the card.
  if (m_isUp) return m_input->hideKeyboard();
  dismiss();
}

void FeedAttractionPublish::dismiss() {
  // A tap, the back key and a late answer can each get here; only the first may start the closing.
  if (std::exchange(m_isClosing, true)) return;
  enabled(false);
  m_input->hideKeyboard();
  PageHost& page = m_nimbus.page();
  page.animate(*this).alpha({}, 0).seconds(Zoom).start();
  page.animate(*m_card)
      .scale({}, Small)
      .seconds(Zoom)
      .onEnd(m_life, [this](bool) { endDialog(*this, m_life); })
      .start();
}

}  // namespace kx::nimbus
