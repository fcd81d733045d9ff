/*
 * Offers a menu of what the user's role allows with a radio show: edit it, start a vote, end it by
 * force or read the statement. The constructor builds one item for each entry of menuOf, and a tap
 * goes through chosen to a form, a question or a web page. The forms are pages of their own, and
 * the menu stays open beneath them until they post that they have closed.
 */
#include "nimbus/pages/radio/NimbusFMMoreDialog.h"

#include <utility>

#include "foundation/page/PageParams.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "nimbus/core/NimbusSettings.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/NormalRemindAlert.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {
namespace {

constexpr double MenuHeight = 182, Between = 30, ItemWidth = 44;
constexpr std::string_view StatementQuery = "?_bid=1004098&_ui_bg=ffffff";

// Looked up by the value of RadioItem, so the order must be that of its enumerators.
constexpr struct {
  std::string_view icon, text;
} Looks[] = {
    {"nimbus_edit", "编辑"},
    {"nimbus_radio_close", "强制关闭"},
    {"nimbus_radio_statement", "声明"},
    {"nimbus_radio_vote", "发起投票"},
};

}  // namespace

NimbusFMMoreDialog::NimbusFMMoreDialog(PageHost& page, const NimbusSettings& settings) : m_nimbus(page, settings) {
  PopoverContainerView& sheet =
      openSheet(page).ground(black(0.4)).slideTime(0.15).didDisappear(m_life, [&page] { page.close(); });
  HostLinearLayout& panel = sheet.panel().height(MenuHeight).corner(15, Corners::Top).background(Box);
  addText(panel, "更多", 17, Ink, Weight::Medium).centerX().marginTop(16);
  HostLinearLayout& row = panel.add<HostLinearLayout>().across().gap(Between).left(Between).marginTop(30);
  for (const RadioItem item : menuOf(m_nimbus.params().find("role"))) addItem(row, item);
  // The names must be spelled just as the forms post them. The form for editing posts the first
  // one whenever it is dismissed, saved or not, so the menu goes in either case.
  for (std::string_view closed : {"NIMBUS_RATIONSTATION_CREATROOM_COLOSE", "NIMBUS_RATIONSTATION_STARTVOTE_COLOSE"})
    m_nimbus.host().events.on(closed, m_life, [&page](const Value&) { page.close(); });
}

void NimbusFMMoreDialog::addItem(HostView& row, RadioItem item) {
  const auto& look = Looks[std::size_t(item)];
  HostLinearLayout& column = row.add<HostLinearLayout>().width(ItemWidth).gap(8);
  column.onTap([this, item] { chosen(item); });
  column.add<HostImageView>().image(look.icon).size(24, 24).centerX();
  addText(column, look.text, 11, Soft).centerX();
}

// Three of the choices return and leave the menu open. Only the statement falls out of the switch,
// opens its page and closes the menu at once.
void NimbusFMMoreDialog::chosen(RadioItem item) {
  const auto given = [this](std::string_view key) { return m_nimbus.params().text(key); };
  switch (item) {
    case RadioItem::Edit:
      // "editor" makes the form edit a show instead of creating one, and the title and description
      // fill its fields.
      return openForm("NimbusFMRationDialog.vela",
                      Value::map({{"source", "editor"}, {"title", given("title")}, {"desc", given("desc")}}));
    case RadioItem::Vote: return openForm("NimbusFMStartVoteDialog.vela", {});
    case RadioItem::ForceClose: return askToForceClose();
    case RadioItem::Statement: break;
  }
  // The query begins with a question mark, so the address in the settings must not have one of its
  // own.
  const std::string address = m_nimbus.settings().radioStatement + std::string(StatementQuery);
  m_nimbus.app().openGoto(m_nimbus.app().gotoNativeStringPrm("url", address));
  m_nimbus.page().close();
}

void NimbusFMMoreDialog::openForm(std::string_view file, const Value& params) const {
  m_nimbus.app().openGoto(m_nimbus.app().gotoHalfVelaString(file, params, Value::map({{"gotoType", 2}})));
}

void NimbusFMMoreDialog::askToForceClose() {
  showNormalRemindAlert(m_nimbus, {.title = "强制关闭该电台节目？",
                                   .message = "节目会立即结束，所有听众都将离开",
                                   .confirm = "强制关闭",
                                   .onConfirm = [this] { forceClose(); }});
}

void NimbusFMMoreDialog::forceClose() {
  // Only the first confirmation sends a request. The flag is not taken back, as the page closes
  // after whatever answer comes.
  if (std::exchange(m_isEnding, true)) return;
  // Bound to the host's life and free of this page, so the outcome is told even if the menu has
  // gone by then.
  const auto tell = [&host = m_nimbus.host()](const ApiReply& reply) {
    // When the answer is lost nobody knows whether the show has ended, so neither outcome is
    // claimed.
    if (!reply.isLost()) host.navigator.toast(reply.ok ? "电台节目已被强制关闭" : URLType::RadioRoomKill.otherwise, 1);
  };
  m_nimbus.api().call(URLType::RadioRoomKill, {}, m_nimbus.host().life(), tell, m_life,
                      [this](const ApiReply&) { m_nimbus.page().close(); });
}

}  // namespace kx::nimbus
