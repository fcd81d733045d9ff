/*
 * Fills one row of the room list with a line of cards that scrolls sideways, acting as the adapter
 * of its own table. fillData() takes the entries and reloads; the table then asks for widths and
 * has cards created and filled from m_entries. The number of entries decides the layout: one gets
 * a full-width card with a button, two share the width, and more get a fixed width that grows with
 * the hall's scale. The arrow hands the same entries to a page of their own.
 */
#include "game_hall/rooms/AttentionThingsPresent.h"

#include "foundation/color/palette.h"
#include "foundation/page/AppBridge.h"
#include "game_hall/core/widgets/AvatarView.h"
#include "game_hall/rooms/followed.h"
#include "platform/Host.h"
#include "platform/views/LastTap.h"

namespace kx::hall {

struct AttentionThingsPresent::Card {
  explicit Card(HostView& cell) {
    box = cell.add<HostView>().height(73).top(0).corner(10).background(
        Gradient{{Color{240, 243, 255}, Color{250, 247, 255}}});
    ground = box->add<HostImageView>().image("game").size(63, 63).alpha(0.08).right(5).centerY();
    avatar = box->add<AvatarView>(55).left(10).centerY();
    avatar->picture().border(1.375, white());
    name = box->add<HostLabel>().font(16, Weight::Bold).color(Ink).left(78).right(8).top(15);
    video = box->add<HostImageView>().image("camera_dark").size(16, 16).left(78).top(40);
    desc = box->add<HostLabel>().font(12).color(Ink.withAlpha(0.5)).right(8).top(41);
    enter = box->add<HostLabel>()
                .text("进入")
                .font(16, Weight::Bold)
                .color(Ink)
                .background(white())
                .corner(15)
                .padding({15, 0, 15, 0});
    enter->height(30).align(Align::Center).right(15).centerY();
  }
  Ref<HostView> box;
  Ref<AvatarView> avatar;
  Ref<HostImageView> ground, video;
  Ref<HostLabel> name, desc, enter;
};

AttentionThingsPresent::AttentionThingsPresent(HostView& cell, const ListPlace& place) : m_hall(place.hall) {
  HostView& head = cell.add<HostView>().height(34).left(15).right(15).top(15);
  m_title = head.add<HostLabel>().font(12, Weight::Bold).color(Ink).left(0).centerY();
  m_more = head.add<HostView>().size(36, 34).right(0).centerY().onTap([this] { openAll(); });
  m_more->add<HostImageView>().image("arrow_right_gray").size(16, 16).right(0).centerY();
  m_line =
      cell.add<HostTableView>().across().indicator(false).width(Dim::match()).height(73).top(49).adapter(m_life, *this);
}

void AttentionThingsPresent::fillData(const Value& row) {
  const bool playing = row["focusInfo"]["type"].num() == 2;
  m_title->text(playing ? "TA们正在玩" : "关注的人和房间");
  m_more->gone(playing);
  // Must be set before the reload, because rows(), width() and fill() read m_entries.
  m_entries = withoutRepeats(row["list"]);
  m_line->reload();
  m_line->scrollToTop();
}

double AttentionThingsPresent::cardWidth() const {
  const double whole = m_hall.width();
  // At a width of 375 one card takes 345. Two take 168.75 each: 15 + 168.75 + 7.5 + 168.75 + 15
  // fills the line.
  return m_entries.size() == 1 ? whole - 30 : m_entries.size() == 2 ? (whole - 37.5) / 2 : 162.5 * m_hall.scale();
}

Dim AttentionThingsPresent::width(RowAt at) {
  const bool isLast = at.row + 1 == int(m_entries.size());
  // The gap belongs to the cell, to the left of its card, and the last cell adds the right edge.
  return marginBefore(at.row) + cardWidth() + (isLast ? 15 : 0);
}

void AttentionThingsPresent::create(HostCell& cell) { cell.make<Card>(); }

void AttentionThingsPresent::fill(HostCell& cell, RowAt at) {
  Card& card = cell.as<Card>();
  const Value& entry = m_entries[std::size_t(at.row)];
  const bool isVideo = entry["gameinfo"]["mode"].num() == VideoMode, isPerson = entry["type"].num() == 1;
  // Cells are used again for other entries, so what depends on the entry is set both ways here,
  // not just switched on.
  card.box->width(cardWidth()).left(marginBefore(at.row));
  // The gender mark is meant for people, type 1, whose maskState isn't 1.
  card.avatar->avatar(m_hall.app().pictureUrl(entry["icon"].text()))
      .gender(entry["sex"], isPerson && entry["maskState"].num() != 1);
  card.name->text(entry["name"].text());
  // Makes room for the camera: 78 + 16 for the picture + 3 of gap = 97.
  card.desc->text(entry["gameinfo"]["desc"].text()).left(isVideo ? 97 : 78);
  card.video->hidden(!isVideo);
  m_hall.host().lastTap.guard(cell, entry["gotoStr"].text());
  const bool isAlone = m_entries.size() == 1;
  // A card on its own keeps 85 free on the right for the button.
  for (HostLabel* line : {card.name.get(), card.desc.get()}) line->right(isAlone ? 85 : 8);
  card.enter->gone(!isAlone);
  card.ground->gone(!isAlone);
}

void AttentionThingsPresent::selected(HostCell&, RowAt at) {
  m_hall.open(m_entries[std::size_t(at.row)]["gotoStr"].text());
}

void AttentionThingsPresent::openAll() {
  Record focus = Value::list();
  for (const Value& entry : m_entries) focus.add(entry);
  m_hall.gotoPage("attention_things", Value::map({{"index", m_hall.known.tab}, {"focus", focus}}));
  m_hall.appLogClick("hall002");
}

}  // namespace kx::hall
