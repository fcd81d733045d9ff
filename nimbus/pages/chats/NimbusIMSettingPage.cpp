/*
 * Shows a person's card with rows to rename, pin, clear or report the chat. The constructor
 * listens first and then loads the profile, which showRows turns into rows; without a user id or a
 * usable answer an error view offers to load again. Pinning and clearing go through functions of
 * the app's bridge, any of which may be unset, and a row is offered only where its function
 * exists. Later messages from the host update the name, the switch and the loading state in place.
 */
#include "nimbus/pages/chats/NimbusIMSettingPage.h"

#include <cmath>
#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "foundation/page/PageParams.h"
#include "nimbus/core/FeatureUser.h"
#include "nimbus/core/FeedConfig.h"
#include "nimbus/core/NimbusCommonUtil.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/FeedNormalAlert.h"
#include "nimbus/core/widgets/NavView.h"
#include "nimbus/core/widgets/NoResultView.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double LongestClearing = 8;
constexpr std::string_view RemarkExperiment = "nimbus_remark_vela";

// The limit itself counts: on Android, 8090 passes a limit of 8090 and 8089 does not.
bool isFrom(const HostSystem& system, int ios, int android) {
  return system.appVersion >= (system.isIos() ? ios : android);
}

}  // namespace

// m_userId is read from m_nimbus, so m_nimbus must stay declared before it in the class.
NimbusIMSettingPage::NimbusIMSettingPage(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings), m_userId(m_nimbus.params().text("userId")) {
  PageWindow& window = page.window();
  window.background(Paper).statusBarByLook();
  HostLinearLayout& column = window.add<HostLinearLayout>().fill();
  column.add<NavView>(page).titleText("聊天设置");
  m_rows = column.add<HostLinearLayout>().width(Dim::match());
  listen();
  load();
}

void NimbusIMSettingPage::listen() {
  auto& events = m_nimbus.host().events;
  // Restarting m_clearing drops the timeout that clear() has set. Otherwise it could fire later
  // and hide a loading display that belongs to something else.
  events.on("event_clear_msg_success", m_life, [this](const Value&) {
    m_clearing.restart();
    m_nimbus.page().hideLoading();
  });
  // The message itself is not read; the app is asked afresh. Before there is a switch, askIfPinned
  // does nothing.
  events.on("event_up_session", m_life,
            [this](const Value&) { askIfPinned([this](bool isPinned) { m_pin->setOn(isPinned); }); });
  for (const std::string_view name : {Noti::RemarkName, std::string_view("NIMBUS_CHAT_REMARKS_NAME_VELA")})
    events.on(name, m_life, [this](const Value& message) { remarked(payloadOf(message)); });
}

void NimbusIMSettingPage::load() {
  if (m_userId.empty()) return showError();
  m_nimbus.page().showLoading();
  m_nimbus.api().call(URLType::needed(URLType::UserProfile), {{"userId", m_userId}}, m_life,
                      [this](const ApiReply& reply) {
                        m_nimbus.page().hideLoading();
                        if (!reply.ok) return;
                        // An answer such as "data": "none" is an error. A map without a profile is
                        // not: it gives an empty profile, and the rows still appear.
                        if (!reply.reply["data"].isMap()) return showError();
                        // A copy of the page's own, because remarked() writes new remarks into it.
                        m_profile = reply.data["profile"].isMap() ? reply.data["profile"].copy() : Value::map();
                        showRows();
                      });
}

void NimbusIMSettingPage::showError() {
  const HostSystem& system = m_nimbus.host().system;
  m_nimbus.toast("获取用户信息失败，请重试");
  m_rows->removeAll();
  // Takes two thirds of the height below the status bar and the navigation bar, rounded down: of
  // 700 left, 1400 / 3 gives 466.
  m_rows->add<NoResultView>()
      .width(Dim::match())
      .height(std::floor((system.screen.height - system.statusBarHeight - NavView::Height) * 2 / 3))
      .blockClickRefresh([this] { load(); });
}

// ---- Rows

void NimbusIMSettingPage::showRows() {
  const Host& host = m_nimbus.host();
  m_rows->removeAll();
  // The old switch went with the rows, and this time there may be no pin row to set a new one.
  // askIfPinned relies on m_pin being empty then.
  m_pin = {};
  m_header = m_rows->add<HeaderView>(m_nimbus, m_profile).onTap([this] {
    m_nimbus.open().gotoMiniProfile(m_userId, "nimbus_im_setting");
  });
  m_rows->add<HostView>().height(0.5).left(Side).right(Side).background(Line);
  if (isFrom(host.system, 3962, 7972)) addRow("备注", [this] { openRemarks(); });
  // Both conditions are needed: Android 8089 gets no pin row even if the app has getPinned, nor
  // does 9000 without it.
  if (isFrom(host.system, 4042, 8090) && host.nimbus.getPinned) addPinRow();
  if (host.nimbus.clearChat) addRow("清空聊天记录", [this] { askToClear(); });
  addRow("举报", [this] { report(); });
}

HostView& NimbusIMSettingPage::addRow(std::string_view title, std::function<void()> tapped) {
  HostView& row = m_rows->add<HostView>().width(Dim::match()).height(56);
  addText(row, title, 16).left(Side).centerY();
  // The arrow marks rows that lead somewhere. The pin row passes no function and puts its switch
  // in that place. The test must come before tapped is moved away below.
  if (tapped) row.add<HostImageView>().image("arrow_right_gray").size(14, 14).right(Side).centerY();
  return row.onTap(std::move(tapped));
}

void NimbusIMSettingPage::addPinRow() {
  m_pin = addRow("置顶聊天").add<SwitchButton>(m_nimbus.page(), [this](bool) { togglePin(); }).right(Side).centerY();
  askIfPinned([this](bool isPinned) { m_pin->setOn(isPinned); });
}

// ---- What they do

void NimbusIMSettingPage::openRemarks() const {
  // The function may be unset, which counts as not being in the experiment: the app's native page
  // is opened then.
  const auto& inExperiment = m_nimbus.host().nimbus.inExperiment;
  if (inExperiment && inExperiment(RemarkExperiment)) {
    m_nimbus.open().gotoProfileAndIMRemarks(m_userId, m_profile["name"].text(), m_profile["remark"].text());
  } else {
    const Value whom = Value::map({{"userId", m_userId}});
    m_nimbus.app().openGoto(m_nimbus.app().gotoNativeString("goto_nimbus_remarks", whom));
  }
}

// Whoever takes a remark back sees the person's own name again.
void NimbusIMSettingPage::remarked(const Value& news) {
  // Drops messages about other people, those without a name field, and those that come before the
  // card exists. An empty name is let through, since it means that the remark was removed.
  if (!news.has("data") || !sameId(news["uid"], m_userId) || !m_header) return;
  m_profile.set("remark", news["data"].text());
  m_header->updateName(nameOf(m_profile));
}

// Without a switch or the app's function, then is never called. The switch is handed over as the
// owner of the answer, so callers may use m_pin in it.
void NimbusIMSettingPage::askIfPinned(std::function<void(bool isPinned)> then) {
  const auto& ask = m_nimbus.host().nimbus.getPinned;
  if (m_pin && ask) ask(m_userId, *m_pin, std::move(then));
}

// The app knows best whether the chat is pinned: the switch follows it. A second tap waits for the answer to the first.
void NimbusIMSettingPage::togglePin() {
  // exchange returns the former value: the first tap gets false and goes on, a second gets true
  // and stops here until the answer resets it.
  if (std::exchange(m_isPinning, true)) return;
  askIfPinned([this](bool wasPinned) {
    m_isPinning = false;
    // The new state is the opposite of the app's answer, not of what the switch showed. If the
    // chat was unpinned elsewhere, the answer is false, and the tap pins it and records "open".
    m_pin->setOn(!wasPinned);
    if (const auto& set = m_nimbus.host().nimbus.setPinned) set(m_userId, !wasPinned);
    recordClick(m_nimbus.host(),
                {.requireId = "14055",
                 .page = "orbelle.im_page",
                 .action = "content.topping",
                 .args = Value::map({{"orvane_id", m_userId}, {"status", wasPinned ? "close" : "open"}})});
  });
}

void NimbusIMSettingPage::askToClear() {
  FeedAlertLook look = PaperAlert;
  look.ground = black(0.4);
  showFeedNormalAlert(m_nimbus.page(),
                      {.title = "提示",
                       .message = "删除后，将永久清空聊天记录，请谨慎操作",
                       .confirm = "删除",
                       .onConfirm = [this] { clear(); }},
                      look);
}

// The app says when it is done. Should it forget to, the page is free again all the same.
void NimbusIMSettingPage::clear() {
  const Value args = Value::map({{"bedone_orvane_id", m_userId}, {"do_orvane_id", m_nimbus.user().id()}});
  recordClick(m_nimbus.host(),
              {.requireId = "12662", .page = "orbelle.set_up", .action = "window.delete", .args = args});
  m_nimbus.page().showLoading();
  // The loading display and its timeout are set before the app is called. Were the app to report
  // success within the call, the listener would still find both and end them; in the other order
  // the page would stay blocked for 8 seconds.
  m_nimbus.page().after(LongestClearing, m_clearing, [this] { m_nimbus.page().hideLoading(); });
  m_nimbus.host().nimbus.clearChat(m_userId);
}

void NimbusIMSettingPage::report() const {
  recordClick(m_nimbus.host(), {.requireId = "12471",
                                .page = "orbelle.im_page",
                                .action = "window.report",
                                .args = Value::map({{"remote_uid", m_userId}})});
  m_nimbus.open().gotoReportPage(NimbusCommonUtil::ReportType::im, Value::map({{"kanuid", m_userId}}));
}

}  // namespace kx::nimbus
