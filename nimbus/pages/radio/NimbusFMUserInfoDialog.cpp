/*
 * Asks the service for one person's card in a room and shows it as a sheet with a picture, name,
 * description and two buttons. The constructor makes the request, show builds the sheet from the
 * reply, and act carries out the type of the tapped button. Removing somebody takes a second call,
 * and the page then closes when its reply comes; the other known types close it at once.
 */
#include "nimbus/pages/radio/NimbusFMUserInfoDialog.h"

#include <string>
#include <utility>

#include "foundation/page/PageParams.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "nimbus/core/VelaWidgets.h"
#include "nimbus/core/api/NimbReqHandler.h"
#include "nimbus/core/api/URLType.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

// The card sits at the bottom of a region of height Whole and the picture at its top, so the
// picture stands 279 - 257 = 22 above the card and reaches 80 - 22 = 58 into it. The name at 70
// therefore starts 12 below the picture; a change to one of these numbers moves that gap.
constexpr double Whole = 279, PersonHeight = 257, PersonSize = 80, PersonButtonHeight = 55;

// How the buttons look when the service says nothing of them; they do nothing.
Value plainButton(std::string_view text, std::string_view textColor, std::string_view ground) {
  // There is no type in this map, which is why act returns without doing anything for such a
  // button.
  return Value::map({{"text", text}, {"textColor", textColor}, {"bgColor", ground}});
}

}  // namespace

NimbusFMUserInfoDialog::NimbusFMUserInfoDialog(PageHost& page, const NimbusSettings& settings)
    : m_nimbus(page, settings) {
  page.window().onTap([&page] { page.close(); });  // until there is a card, nobody sees what takes his touches
  m_nimbus.api().call(URLType::RadioMiniCard, who(), m_life, [this](const ApiReply& reply) {
    const Value person = reply.reply["data"];
    // A failed call, or a reply without a person, leaves nothing to show, so the page closes
    // without a message.
    if (reply.ok && person.isMap()) return show(person);
    m_nimbus.page().close();
  });
}

Value NimbusFMUserInfoDialog::who() const {
  return Value::map({{"userId", m_nimbus.params().text("userId")}, {"roomId", m_nimbus.params().text("roomId")}});
}

void NimbusFMUserInfoDialog::show(const Value& person) {
  PageHost& page = m_nimbus.page();
  // From here the sheet decides when the page goes: it closes in didDisappear, after the sheet has
  // slid away. The earlier tap handler would close it under the sheet.
  page.window().onTap({});
  PopoverContainerView& sheet =
      openSheet(page).ground(black(0.4)).slideTime(0.15).didDisappear(m_life, [&page] { page.close(); });
  HostView& region = sheet.panel().background(clear()).add<HostView>().width(Dim::match()).height(Whole);
  HostView& card = region.add<HostView>().width(Dim::match()).height(PersonHeight).bottom(0);
  card.corner(15, Corners::Top).background(Box);
  region.add<HostImageView>()
      .image(pictureOf(m_nimbus, person["avatar"].text()))
      .size(PersonSize, PersonSize)
      .corner(PersonSize / 2)
      .border(1.5, white())
      .centerX()
      .top(0);
  addText(card, person["name"].text(), 20, Ink, Weight::Medium).align(Align::Center).left(Side).right(Side).top(70);
  addText(card, person["desc"].text(), 14, Quiet).align(Align::Center).left(Side).right(Side).top(104);
  HostLinearLayout& row =
      card.add<HostLinearLayout>().across().gap(10).height(PersonButtonHeight).left(Side).right(Side);
  row.top(150);
  // A button from the service replaces the plain one as a whole; a key it lacks is not filled in
  // from the plain one.
  const auto given = [&person](std::string_view key, const Value& otherwise) {
    return person[key].isMap() ? person[key] : otherwise;
  };
  addButton(row, given("leftButton", plainButton("踢出电台", "50,51,51", "249,249,249")), person);
  addButton(row, given("rightButton", plainButton("@TA", "255,255,255", "78,127,255")), person);
}

void NimbusFMUserInfoDialog::addButton(HostView& row, const Value& button, const Value& person) {
  HostView& view = row.add<HostView>().weight(1).height(Dim::match()).corner(PersonButtonHeight / 2);
  // Both values are captured by copy, since the tap comes long after the reply they were read
  // from.
  view.background(StringRGB(button["bgColor"].text())).onTap([this, button, person] { act(button, person); });
  // The service's colours belong together in both looks.
  HostLabel& text = addText(view, button["text"].text(), 16, Ink, Weight::Medium).center();
  text.color(StringRGB(button["textColor"].text()));
}

void NimbusFMUserInfoDialog::act(const Value& button, const Value& person) {
  // Types are compared as text: a number 3 becomes an empty type here, and the tap does nothing.
  const std::string type = button["type"].isText() ? button["type"].text() : "";
  // These two return early so that the page stays until the reply, instead of closing at the end
  // of this method.
  if (type == "3") return remove(URLType::RadioMicKick, "已被强制下麦");
  if (type == "4") return remove(URLType::RadioKick, "踢出成功");
  if (type == "1") {
    const Value mention = Value::map({{"userName", person["name"].text()}});
    m_nimbus.host().events.post("KEY_NIM_FM_MESSAGE_TA", eventMessage(mention, ScriptSide | NativeSide));
  } else if (type == "2") {
    m_nimbus.app().openGoto(button["action"].text());
  } else {
    return;
  }
  m_nimbus.page().close();
}

void NimbusFMUserInfoDialog::remove(const Operation& operation, std::string_view done) {
  // The flag is never cleared, because the reply closes the page whether the removal worked or
  // not.
  if (std::exchange(m_isActing, true)) return;
  // done is a view that is read when the reply comes, so callers must pass text that lives that
  // long, as the literals in act do.
  const auto tell = [&host = m_nimbus.host(), done, failed = operation.otherwise](const ApiReply& reply) {
    if (!reply.isLost()) host.navigator.toast(reply.ok ? done : failed, 1);
  };
  m_nimbus.api().call(operation, who(), m_nimbus.host().life(), tell, m_life,
                      [this](const ApiReply&) { m_nimbus.page().close(); });
}

}  // namespace kx::nimbus
