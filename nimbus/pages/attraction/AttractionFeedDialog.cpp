/*
 * Shows one drifted post on a bottom sheet and sends the user's private answer to its author.
 * openDriftDialog adds the view to the window's dialog layer and calls show, which follows the
 * keyboard, slides the sheet in and then opens the keyboard. Keyboard and size changes go through
 * rise, which animates place, the one method that sets the sheet's bottom, height and input margin
 * and remembers them. A sent answer, the throw-back button or, outside PageFrom::Default, a tap
 * beside the sheet ends in dismiss, which removes the view after its animation.
 */
#include "nimbus/pages/attraction/AttractionFeedDialog.h"

#include <algorithm>
#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "foundation/sheet/endDialog.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/driftReply.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/ActionsPopWindow.h"
#include "nimbus/core/widgets/rideKeyboard.h"
#include "nimbus/core/widgets/warnOfLength.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

// With the keyboard up the margin below the input shrinks from 40 to 20 and the sheet from 440 to
// 420, so the post keeps its room: 440 - 50 - 130 = 260 and 420 - 50 - 110 = 260. LeastAbove is
// the gap kept between status bar and sheet.
constexpr double SheetHeight = 440, TitleHeight = 49.5, InputMargin = 40, WritingMargin = 20, LeastAbove = 15;
constexpr int LongestMessage = 50;

// The height of the app's tabs: 85 on iOS with a status bar higher than 20, and 58 everywhere
// else.
double tabsHeight(const HostSystem& system) { return system.isIos() && system.statusBarHeight > 20 ? 85 : 58; }

}  // namespace

// Data that is no map is answered with a toast, and no dialog is made.
void openDriftDialog(NimbusContext& nimbus, const Value& drift, PageFrom from) {
  if (!drift.isMap()) return nimbus.toast("数据异常，请重试");
  nimbus.page().window().above(PageWindow::Above::Dialog).add<AttractionFeedDialog>(nimbus, drift, from).show();
}

AttractionFeedDialog::AttractionFeedDialog(NimbusContext& nimbus, const Value& drift, PageFrom from)
    : m_nimbus(nimbus), m_drift(drift), m_feed(drift["feed"]), m_from(from) {
  fill().background(black(0.4)).swallow().onBack([] {});  // only its buttons close it
  // Where the sheet was not opened with PageFrom::Default, a tap on the dark ground closes it too.
  if (isGravity()) onTap([this] { slideAway(); });
  m_sheet = add<HostLinearLayout>().left(0).right(0).background(Box).corner(10, Corners::Top).swallow();
  buildTitle();
  buildPost();
  buildInput();
  // Needs m_sheet and m_box, so it comes after the build methods. It also sets the values from
  // which the first rise starts.
  place(0, SheetHeight, InputMargin);
}

void AttractionFeedDialog::buildTitle() {
  HostView& bar = m_sheet->add<HostView>().width(Dim::match()).height(TitleHeight);
  addText(bar, "扔回", 15).height(TitleHeight).padding({Side, 0, Side, 0}).left(0).onTap([this] { throwBack(); });
  addText(bar, isGravity() ? "收到1条专属电波" : "收到电波", 17, Ink, Weight::Semibold).center();
  HostView& more = bar.add<HostView>().size(TitleHeight, TitleHeight).right(0).onTap([this] { report(); });
  more.add<HostImageView>().image("more_gray").size(24, 24).center();
  m_sheet->add<HostView>().width(Dim::match()).height(0.5).background(Line);
}

void AttractionFeedDialog::buildPost() {
  // The weight gives the post what title and input leave of the sheet's height, so a lower sheet
  // shortens this part alone and its content scrolls.
  m_scroll = m_sheet->add<HostScrollView>().width(Dim::match()).weight(1).marginLeft(Side).marginRight(Side);
  m_scroll->onTap([this] { m_input->hideKeyboard(); });
  HostLinearLayout& column = m_scroll->add<HostLinearLayout>().width(Dim::match()).padding({0, 10, 0, 10});
  m_author = std::make_unique<InfoView>(column, m_nimbus, [](std::string_view, const Value&) {});
  m_author->setInfo(m_feed, m_drift["userOnlineInfo"]["description"].text());
  m_author->contentView->marginLeft(-Side).marginRight(-Side).touchable(false);  // it brings margins of its own

  const std::string words = m_feed["content"].text(), kind = m_feed["feedTypeEnum"].text();
  if (!words.empty()) addText(column, words, 15).lines(0).marginTop(12);
  // m_picture and m_voice stay null for other kinds of post; preview relies on m_picture and is
  // reached only by a tap on it.
  if (kind == FeedCellType::PIC) {
    m_picture = column.add<HostImageView>().image(m_feed["pics"][0]["small"].text()).size(150, 150).corner(8);
    m_picture->marginTop(12).onTap([this] { preview(); });
  } else if (kind == FeedCellType::AUDIO) {
    m_voice = std::make_unique<AudioView>(column, m_nimbus, [this] { m_nimbus.player().toggle(m_feed); });
    m_voice->contentView().marginTop(12);
    m_voice->setInfo(m_feed);
  }
}

void AttractionFeedDialog::buildInput() {
  m_box = m_sheet->add<HostView>().width(Dim::match()).height(80).margin({Side, 10, Side, InputMargin}).corner(8);
  m_box->background(Panel);
  // The right padding of 70 keeps the text clear of the send button, which takes 54 and stands 8
  // from the edge.
  m_input = m_box->add<HostEditText>().fill().padding({12, 10, 70, 10}).font(16).color(Ink);
  m_input->placeholder("友善的私信更容易得到回复", Quiet).maxLength(LongestMessage).returnKey(ReturnKey::Send);
  m_input->onChange(m_life, [this](const std::string& text) { textChanged(text); });
  m_send = addText(*m_box, "发送", 12, white(), Weight::Bold).align(Align::Center).size(54, 30).corner(15);
  m_send->background(Brand).right(8).bottom(8).hidden().onTap([this] { send(); });
}

// ---- Coming and going

void AttractionFeedDialog::show() {
  PageHost& page = m_nimbus.page();
  // Comes before the animation, whose end may call up the keyboard that has to be followed.
  followKeyboard();
  alpha(0);  // its animation begins a little later
  page.animate(*this).alpha(0, 1).seconds(0.1).after(0.1).start();
  page.animate(*m_sheet)
      .y(SheetHeight, 0)
      .seconds(0.2)
      .after(0.1)
      .onEnd(m_life,
             [this](bool) {
               // Whoever writes goes on: his next letters are no message to a stranger.
               if (!m_isClosing && !m_nimbus.page().window().typing()) m_input->showKeyboard();
             })
      .start();
}

void AttractionFeedDialog::dismiss() {
  // Sets the flag and reads its old value in one step, so a second call does nothing and the view
  // is ended once. The flag also keeps show's animation from opening the keyboard on a sheet that
  // is leaving.
  if (std::exchange(m_isClosing, true)) return;
  enabled(false);
  m_input->hideKeyboard();
  PageHost& page = m_nimbus.page();
  page.animate(*this).alpha({}, 0).seconds(0.1).start();
  page.animate(*m_sheet)
      .y({}, SheetHeight)
      .seconds(0.1)
      .onEnd(m_life, [this](bool) { endDialog(*this, m_life); })
      .start();
}

// The feed has a layer of its own behind the wave of the day.
void AttractionFeedDialog::closeGravity() const {
  if (isGravity()) m_nimbus.host().events.post("NIMBUS_REMOVE_GRAVITY_ALTERVIEW", eventMessage(Value::map()));
}

void AttractionFeedDialog::throwBack() {
  recordClick(m_nimbus.host(), {"13121", "orbelle.drift", "window.throwback", "", aboutPost()});
  recordGravity("16067", "window.close_cancel");
  dismiss();
  closeGravity();
}

void AttractionFeedDialog::slideAway() {
  dismiss();
  recordGravity("16068", "window.close_slide");
  closeGravity();
}

// ---- Keyboard

void AttractionFeedDialog::followKeyboard() {
  PageWindow& window = m_nimbus.page().window();
  window.onKeyboard(m_life, *this, [this](PageWindow::Keyboard now) {
    // Read before rise moves the sheet. A keyboard that merely changes its height is followed in
    // 0.1 seconds, one that comes or goes in 0.15.
    const bool wasUp = m_bottom > 0;
    m_keyboard = believedHeight(m_nimbus, now.height);
    rise(wasUp && now.isUp ? 0.1 : 0.15);
  });
  window.onSizeChanged(m_life, [this](Size) { rise(0.1); });
}

// On a small screen the post gives up some of its room, so that the title stays below the status bar.
void AttractionFeedDialog::rise(double seconds) {
  const HostSystem& system = m_nimbus.host().system;
  const bool isUp = m_keyboard > 0, hasTabs = m_from == PageFrom::MainTabList;
  // The sheet is placed from the page's lower edge. In the main tab list the page ends above the
  // tabs, so the part of the keyboard that covers them must not be counted.
  const double bottom = isUp ? m_keyboard - (hasTabs ? hiddenBelow(m_nimbus, tabsHeight(system)) : 0) : 0;
  const double whole = m_nimbus.page().window().size().height;
  const double writing = SheetHeight - InputMargin + WritingMargin;
  // On a page 667 high with a status bar of 20 and 260 of keyboard above the page's edge, 667 - 20
  // - 260 - 15 = 372 is less than 420, and the post shrinks from 260 to 212. On a page of 812 with
  // 44 and 300 there would be 453, so it stays at 420.
  const double height = isUp ? std::min(writing, whole - system.statusBarHeight - bottom - LeastAbove) : SheetHeight;
  const double margin = isUp ? WritingMargin : InputMargin;
  // The old ride is stopped before the new one captures the present values. It therefore goes on
  // from where the sheet stands, and two animations never pull at it together.
  m_ride.stop();
  m_ride = m_nimbus.page()
               .animate(*m_sheet)
               .onProgress(m_life,
                           [=, this, b = m_bottom, h = m_height, m = m_inputMargin](double part) {
                             place(b + (bottom - b) * part, h + (height - h) * part, m + (margin - m) * part);
                           })
               .seconds(seconds)
               .start();
}

void AttractionFeedDialog::place(double bottom, double height, double inputMargin) {
  m_bottom = bottom;
  m_height = height;
  m_inputMargin = inputMargin;
  m_sheet->bottom(bottom).height(height);
  m_box->marginBottom(inputMargin);
}

// ---- Answering

void AttractionFeedDialog::textChanged(const std::string& text) {
  // Must look at the button before the next statement changes it: it pops up only when the text
  // stops being empty, not at each further letter.
  if (!text.empty() && m_send->isHidden())
    m_nimbus.page().animate(*m_send).scale(0, 1).alpha(0, 1).seconds(0.15).start();
  m_send->hidden(text.empty());
  // The limit is the same 50 that the field takes at most, so the toast comes with the fiftieth
  // character.
  warnOfLength(m_nimbus, text, LongestMessage, TextIsLong);
}

void AttractionFeedDialog::send() {
  recordGravity("16069", "window.reply");
  const std::string text = m_input->text();
  // An empty message stops here, before the loading sign is shown or anything is sent.
  if (text.empty()) return m_nimbus.toast("请编辑内容");
  m_nimbus.page().showLoading();
  m_input->hideKeyboard();
  // Only a message that was sent closes the sheet; after a refusal it stays open for another try.
  // The loading sign goes in both cases.
  sendDriftReply(m_nimbus,
                 {.post = m_feed, .content = text, .source = isGravity() ? SourceFrom::feed : SourceFrom::attraction},
                 m_nimbus.life(), [self = Ref<AttractionFeedDialog>(*this)](bool sent) {
                   self->m_nimbus.page().hideLoading();
                   self->closeGravity();
                   if (sent) self->dismiss();
                 });
  // The flag is tested first, so m_hasCommented stays false where the drift asks for no public
  // comment. It is set before the reply arrives, which keeps a quick second send from commenting
  // twice.
  if (m_drift["driftComment"].flag() && !std::exchange(m_hasCommented, true)) comment(text);
}

void AttractionFeedDialog::comment(const std::string& text) {
  const Value fields = Value::map({{"feedid", m_feed["feedid"].text()},
                                   {"content", commentContent(text)},
                                   {"type", 1},
                                   {"commentid", ""},
                                   {"source", "drift"}});
  const auto answered = [self = Ref<AttractionFeedDialog>(*this)](const ApiReply& reply) {
    // A failed comment clears the flag again, so the next send tries it once more.
    self->m_hasCommented = reply.ok;
    if (!reply.ok && reply.code == Refusal::Silenced) self->m_nimbus.open().gotoNoSpeakPage(reply.error["data"].text());
  };
  m_nimbus.api().call(URLType::CommentAdd, fields, m_nimbus.life(), answered);
}

// ---- The post

void AttractionFeedDialog::preview() {
  // The sheet shows the small picture, the preview loads the original. The frame tells it where on
  // the window the picture stands.
  m_nimbus.open().gotoPhotoPreview(Value::list({m_feed["pics"][0]["origin"]}), placeOf(m_picture->frameInWindow()));
}

void AttractionFeedDialog::report() {
  m_input->hideKeyboard();
  openActionsPopWindow(m_nimbus.page(), {MoreAction::Report}, m_life, [this](MoreAction) {
    recordClick(m_nimbus.host(), {"13120", "orbelle.drift", "window.report", "", aboutPost()});
    m_nimbus.open().gotoReportPage(
        NimbusCommonUtil::ReportType::feed,
        Value::map({{"post_id", m_feed["feedid"].text()}, {"feedOwnerId", m_feed["userId"].text()}}));
  });
}

Value AttractionFeedDialog::aboutPost() const {
  // The post's details for the click records of throwing back and reporting; send_type is 2 for a
  // drift post and 1 for any other.
  return Value::map({{"feedid", m_feed["feedid"].text()},
                     {"ele_wave_type", m_feed["feedTypeEnum"].text()},
                     {"send_type", m_feed["ext"]["busiType"].text() == "drift" ? 2 : 1},
                     {"orvane_id", m_feed["userId"].text()}});
}

void AttractionFeedDialog::recordGravity(std::string_view requireId, std::string_view action) const {
  // Callers need not ask themselves: with PageFrom::Default nothing is recorded.
  if (!isGravity()) return;
  recordClick(m_nimbus.host(),
              {requireId, "orbelle.home_yinli", action, "",
               Value::map({{"ele_wave_id", m_feed["feedid"].text()}, {"orvane_id", m_feed["userId"].text()}})});
}

}  // namespace kx::nimbus
