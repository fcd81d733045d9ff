/*
 * Draws a row of shortcuts from the entries in a row's data, and builds it anew whenever data or
 * an OwnRoomMade event comes. The keyName of an entry is looked up in a fixed table, which gives
 * the icon, a name to fall back on and the member function that a tap calls. The way to the user's
 * own room is read once per rebuild, so the label and the tap agree until the next one.
 */
#include "game_hall/rooms/WolfKingKongDistrictLayout.h"

#include <algorithm>
#include <iterator>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/rooms/create/openCreateRoom.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::hall {

struct WolfKingKongDistrictLayout::Shortcut {
  std::string_view key, name, icon;
  void (WolfKingKongDistrictLayout::*open)(const std::string& name);
};

WolfKingKongDistrictLayout::WolfKingKongDistrictLayout(HostView& cell, const ListPlace& place) : m_place(place) {
  m_row = cell.add<HostLinearLayout>().across().height(38).left(15).right(15).top(15).corner(10).background(
      Color(212, 212, 212, 0.2));
  place.hall.events().on<OwnRoomMade>(m_life, [this](const OwnRoomMade&) { showShortcuts(); });
}

void WolfKingKongDistrictLayout::fillData(const Value& row) {
  // Kept because OwnRoomMade brings no entries: the row is then drawn again from these.
  m_entries = row["data"];
  showShortcuts();
}

void WolfKingKongDistrictLayout::showShortcuts() {
  // An empty name marks the shortcut whose label depends on whether the user's own room is known.
  constexpr Shortcut Shortcuts[] = {
      {"benefitsCenter", "福利中心", "welfare", &WolfKingKongDistrictLayout::openWelfare},
      {"rank", "排行榜", "hall_rank", &WolfKingKongDistrictLayout::openRanks},
      {"myRoom", "", "hall_home", &WolfKingKongDistrictLayout::openOwnRoom},
  };
  m_row->removeAll();
  m_ownRoom = m_place.hall.known.own["gotoStr"].text();
  for (int i = 0; i < m_entries.size(); ++i) {
    if (i > 0) m_row->add<HostView>().size(1, 12).corner(1).background(black(0.05)).centerY();
    const auto found = std::ranges::find(Shortcuts, m_entries[i]["keyName"].text(), &Shortcut::key);
    if (found == std::end(Shortcuts)) continue;
    const std::string_view room = m_ownRoom.empty() ? "创建房间" : "我的房间";
    // For "myRoom" the entry's own name is ignored; "rank" takes it and has 排行榜 as its default.
    add(*found, found->name.empty() ? std::string(room) : m_entries[i]["name"].text(found->name));
  }
}

void WolfKingKongDistrictLayout::add(const Shortcut& shortcut, const std::string& name) {
  HostView& box = m_row->add<HostView>().weight(1).height(38);
  HostLinearLayout& pair = box.add<HostLinearLayout>().across().gap(6).center();
  pair.add<HostImageView>().image(shortcut.icon).size(22, 22).centerY();
  pair.add<HostLabel>().text(name).font(14, Weight::Bold).color(Ink).centerY();
  // The tap comes after this call has ended, so name and the member pointer are copied: the table
  // is a local of showShortcuts.
  box.onTap([this, name, &box, open = shortcut.open] {
    safeClick(m_place.hall.page(), box);
    (this->*open)(name);
  });
}

// ---- What they open

void WolfKingKongDistrictLayout::openWelfare(const std::string& name) {
  const std::string welfare = m_place.hall.known.welfareGoto;
  // Until a way is known, a tap opens, posts and records nothing.
  if (welfare.empty()) return;
  m_place.hall.open(welfare);
  m_place.hall.events().post(WelfareSeen{});
  record(name);
}

void WolfKingKongDistrictLayout::openRanks(const std::string& name) {
  m_place.hall.gotoPage("rank_page");
  record(name);
}

void WolfKingKongDistrictLayout::openOwnRoom(const std::string& name) {
  // Decided by the way read at the last rebuild, as the label was.
  if (m_ownRoom.empty()) {
    openCreateRoom(m_place.hall);
  } else {
    m_place.hall.open(m_ownRoom);
  }
  record(name);
}

void WolfKingKongDistrictLayout::record(const std::string& name) const {
  recordClick(
      m_place.hall.host(),
      {"18653", "wolf.hall", "head.button", "",
       Value::map({{"button_name", name}, {"first_tab", m_place.firstTab}, {"second_tab", m_place.secondTab}})});
}

}  // namespace kx::hall
