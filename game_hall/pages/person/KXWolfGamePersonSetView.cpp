/*
 * Shows the user's settings as switches, with a row for the company gift below them. The
 * constructor asks how they stand, and showRows makes or refreshes a row for each entry of
 * Settings that the answer names. A tap goes through change to the server, and changed shows the
 * new value only after a good reply. Settings and m_switches share one index, so their sizes and
 * order must agree.
 */
#include "game_hall/pages/person/KXWolfGamePersonSetView.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/widgets/NavigationBar.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/core/api/PersonRows.h"
#include "game_hall/core/widgets/pagePictures.h"
#include "game_hall/pages/person/chooseCompanyGift.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/TextStore.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

// isOn and value undo each other. With hides set, as for iswealth, "1" reads as off and switching
// on sends "0"; without it, "1" is on. A text other than "1" counts as "0".
constexpr struct Setting {
  std::string_view key, title;
  std::string_view saved;  // where the phone keeps it for other pages; empty: none of them asks
  bool hides = false;      // "1" hides what the switch shows
  bool isOn(std::string_view value) const { return (value == "1") != hides; }
  std::string_view value(bool on) const { return on != hides ? "1" : "0"; }
} Settings[] = {
    {"iswealth", "财富值展示", "changeIsWealth", true},
    {"isMask", "蒙面人特权", "isMask"},
    {"isColor", "炫彩昵称", "isColor"},
    {"is_accompany", "陪伴礼物开关", "is_accompany"},
};

}  // namespace

KXWolfGamePersonSetView::KXWolfGamePersonSetView(PageHost& page, const HallSettings& settings)
    : m_hall(page, settings), m_switches(std::size(Settings)) {
  addFootPicture(page.window());
  page.window().add<NavigationBar>(page, "设置");
  m_rows = page.window().add<HostLinearLayout>().width(Dim::match()).top(NavigationBar::heightOn(page));
  requestRows();
}

// The restart drops an earlier question, so that one answer at a time can reach showRows.
// m_isAsking falls on failure too; the rows then stay as they were.
void KXWolfGamePersonSetView::requestRows() {
  m_question.restart();
  m_isAsking = true;
  m_hall.api().call(op::fetchUserSetStatus, {}, m_question, [this](const ApiReply& reply) {
    m_isAsking = false;
    if (reply.ok) showRows(reply.data);
  });
}

void KXWolfGamePersonSetView::showRows(const Value& data) {
  for (std::size_t at = 0; at < m_switches.size(); ++at) {
    const Value value = data[Settings[at].key];
    // A key that is absent from a later answer leaves its existing row untouched.
    if (!value) continue;
    // The row hands over a state and the opposite is asked for. The copy of at ties each handler
    // to its own setting.
    const auto tapped = [=, this](bool isOn) { change(at, !isOn); };
    if (!m_switches[at])
      m_switches[at] = m_rows->add<SwitchRow>(m_hall.page(), Settings[at].title, tapped, SwitchRow::Large);
    m_switches[at]->show(Settings[at].isOn(value.text()));
  }
  m_gift = data["accompany_gift"];
  m_hasCompany = data["is_accompany"].num() == 1;
  // Must come before showGiftRow, which uses both views unchecked. changed may call that too,
  // since no switch can be tapped before this has run.
  if (!m_giftRow) addGiftRow();
  showGiftRow();
}

// ---- Switches

void KXWolfGamePersonSetView::change(std::size_t at, bool on) {
  const std::string_view key = Settings[at].key, value = Settings[at].value(on);
  if (key == "isMask")
    m_hall.appLogClick(on ? "click_mysteryButton_selfset_open" : "click_mysteryButton_selfset_close");
  Record fields = Value::map({{key, value}});
  if (const std::string room = m_hall.roomBelow(); !room.empty()) fields.set("cid", room);
  m_hall.page().showLoading();
  // Takes the value that the server returns for the key, or the one sent if the reply doesn't
  // carry it.
  const auto now = [key, value = std::string(value)](const ApiReply& reply) { return reply.data[key].text(value); };
  // A room below hears of it also when this page has gone.
  const auto tell = [&host = m_hall.host(), at, key, now](const ApiReply& reply) {
    if (!reply.ok) return;
    // Stored before the events go out, so a listener that reads the preference finds the new
    // value.
    if (!Settings[at].saved.empty()) host.preferences.set(Settings[at].saved, now(reply));
    if (key == "iswealth") host.events.post("NTF_KX_WEALTH_CHANGE", eventMessage(Value::map({{key, now(reply)}})));
    if (key == "isMask") host.events.post("MaskStateChange", eventMessage());
  };
  // tell lives as long as the host and therefore captures no this; the second handler touches the
  // page's views and is bound to m_life.
  m_hall.api().call(op::requestUserUpdate, fields, m_hall.host().life(), tell, m_life,
                    [this, at, now](const ApiReply& reply) {
                      m_hall.page().hideLoading();
                      if (reply.ok) changed(at, now(reply));
                    });
}

void KXWolfGamePersonSetView::changed(std::size_t at, std::string_view value) {
  m_switches[at]->show(Settings[at].isOn(value));
  if (Settings[at].key == "is_accompany") m_hasCompany = value == "1";
  showGiftRow();
  if (m_isAsking) requestRows();  // the answer that is still on its way is older
}

// ---- The gift

void KXWolfGamePersonSetView::addGiftRow() {
  m_giftRow = m_rows->add<HostView>().width(Dim::match()).height(50).onTap([this] { choose(); });
  m_giftRow->add<HostLabel>().text("陪伴礼物设置").font(16).color(Ink).left(SwitchRow::Large.nameLeft).centerY();
  // The arrow covers 15 to 33 from the right edge, so 37 leaves a gap of 4.
  m_giftIcon = m_giftRow->add<HostImageView>().fit(PictureFit::Fit).size(32, 32).right(37).centerY();
  m_giftRow->add<HostImageView>().image("arrow_right_gray").size(18, 18).right(15).centerY();
}

void KXWolfGamePersonSetView::showGiftRow() const {
  m_giftRow->gone(!m_hasCompany || m_gift.empty());
  m_giftIcon->image(m_gift["icon"].text());
}

void KXWolfGamePersonSetView::choose() {
  // A second tap does nothing while the list loads or the card is open. The closing callback below
  // lowers the flag, also when no card could be opened.
  if (std::exchange(m_isChoosing, true)) return;
  const auto chosen = [this](const Value& gift) {
    m_gift = gift;
    showGiftRow();
  };
  chooseCompanyGift(m_hall, m_life, {m_gift, chosen, [this] { m_isChoosing = false; }});
}

}  // namespace kx::hall
