/*
 * Fills a sheet with games, of which one is chosen, and asks the server for a room of it. A tap on
 * a row moves m_selected and reloads the list; the button reads the choice from there. The request
 * has two callbacks: one, bound to hall.wayIn, leads into the room or to the sheet for a new one,
 * and the other, bound to m_life, closes this sheet. The first can therefore still act when the
 * sheet is gone, which is why it captures the hall and not this.
 */
#include "game_hall/rooms/create/WolfCreateCardPresent.h"

#include <algorithm>
#include <iterator>

#include "foundation/color/palette.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/page/leadOn.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_hall/core/api/HomeRows.h"
#include "game_hall/core/api/HttpRequestManager.h"
#include "game_hall/rooms/create/openCreateRoom.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {
namespace {

// Two small games are marked as new until somebody has played them. Empty: the game has no mark.
std::string newMarkKey(const Value& mode, const Value& subMode) {
  const std::int64_t game = subMode.whole();
  // Mode 107 with subMode 2 gives "SudGameSubMode2"; with subMode 3 it gives no key.
  return mode.num() == 107 && (game == 1 || game == 2) ? "SudGameSubMode" + std::to_string(game) : "";
}

bool isNew(const HallContext& hall, const Value& option) {
  const std::string key = newMarkKey(option["mode"], option["subMode"]);
  // A missing preference counts as "1", so a game is new until play() has stored "0".
  return !key.empty() && Value(hall.host().preferences.get(key, "1")).num(1) != 0;
}

}  // namespace

struct WolfCreateCardPresent::WolfCard {
  explicit WolfCard(HostView& cell) {
    HostView& card = cell.add<HostView>().height(70).top(0).left(0).right(0).corner(10).border(0.5, Hairline);
    // The ring is 3 wider than the icon, which leaves 1.5 all round for the border of the chosen
    // game.
    ring = card.add<HostView>().size(57, 57).corner(28.5).left(10).centerY();
    icon = ring->add<HostImageView>().size(54, 54).corner(27).center().background(Color{243, 245, 255});
    name = card.add<HostLabel>().font(15).color(Ink).left(79).centerY(-11);
    badge = card.add<HostLabel>()
                .text("NEW")
                .font(9, Weight::Bold)
                .color(white())
                .align(Align::Center)
                .size(27, 12)
                .corner(6);
    badge->background(Color{255, 84, 112}).centerY(-11);
    desc = card.add<HostLabel>().font(13).color(Color{50, 51, 51, 0.4}).left(79).marginRight(48).centerY(12);
    mark = card.add<HostImageView>().size(24, 24).right(12).centerY();
  }
  Ref<HostView> ring;
  Ref<HostImageView> icon, mark;
  Ref<HostLabel> name, badge, desc;
};

WolfCreateCardPresent::WolfCreateCardPresent(HallContext& hall, PopoverContainerView& sheet, Value options)
    : m_hall(hall), m_sheet(sheet), m_options(std::move(options)) {
  HostView& card = sheet.panel().corner(15, Corners::Top).add<HostView>().width(Dim::match()).height(500);
  card.add<HostLabel>().text("创建房间").font(17, Weight::Bold).color(Ink).height(50).centerX().top(0);
  card.add<HostView>().height(0.5).left(15).right(15).top(50).background(Ink.withAlpha(0.06));
  // The button reaches up to 35 + 55 = 90 and the list down to 45, so 45 of the list lies under
  // it; the inset of 50 clears that by 5.
  m_list = card.add<HostTableView>().indicator(false).left(15).right(15).top(65).bottom(45).adapter(m_life, *this);
  m_list->contentInset({0, 0, 0, 50});  // the last game comes out from below the button
  HostLabel& button = card.add<HostLabel>().text("创建房间").font(14, Weight::Bold).color(white()).align(Align::Center);
  button.height(55).corner(27.5).left(15).right(15).bottom(35).background(Blue).onTap([this] { play(); });
}

void WolfCreateCardPresent::create(HostCell& cell) { cell.make<WolfCard>(); }

void WolfCreateCardPresent::fill(HostCell& cell, RowAt at) {
  const WolfCard& card = cell.as<WolfCard>();
  const Value option = m_options[at.row];
  const bool chosen = at.row == m_selected;
  // Set for rows that are not chosen too, so that a cell filled again loses its old border.
  card.ring->border(1.5, chosen ? Blue : clear());
  card.icon->image(option["icon"].text());
  card.name->text(option["name"].text());
  // Needs the new name in place, as the badge stands behind it: a name 60 wide puts it at 79 + 60
  // + 6 = 145.
  card.badge->gone(!isNew(m_hall, option)).left(79 + card.name->naturalWidth() + 6);
  card.desc->text(option["desc"].text());
  card.mark->image(chosen ? "check_round" : "check_empty");
}

void WolfCreateCardPresent::selected(HostCell&, RowAt at) {
  m_selected = at.row;
  // The whole list, since the row chosen before must lose its mark.
  m_list->reload();
}

// Options of older servers name no game: their place does.
Value WolfCreateCardPresent::chosenMode() const {
  constexpr int ByPlace[] = {105, 101, 102, 103, 104};
  const Value mode = m_options[m_selected]["mode"];
  // The second option gives 101; the seventh, past the end of the table, gives 104 like the fifth.
  return mode ? mode : Value(ByPlace[std::min(m_selected, int(std::size(ByPlace)) - 1)]);
}

void WolfCreateCardPresent::play() {
  // A mode taken from the place goes without a subMode, even if the option has one.
  const Value option = m_options[m_selected], mode = chosenMode(),
              subMode = option["mode"] ? option["subMode"] : Value();
  // Closing the sheet takes nothing back, but going elsewhere does.
  const auto play = [&hall = m_hall, mode, subMode](const ApiReply& reply) {
    // An answer that finds another page on top leads nowhere, and the game stays marked as new.
    if (!reply.ok || !reply.reply["data"].isMap() || !isOnTop(hall.page())) return;
    const std::string room = reply.data["gotoUrl"].text();
    if (room.empty()) {
      openCreateRoomFor(hall, mode, subMode);
    } else {
      hall.open(room);
    }
    if (const std::string key = newMarkKey(mode, subMode); !key.empty()) hall.host().preferences.set(key, "0");
  };
  m_hall.wayIn.restart();
  m_hall.api().call(op::playDavoRureGame, {{"mode", mode.text()}, {"subMode", subMode.text("nil")}}, m_hall.wayIn, play,
                    m_life, [this](const ApiReply& reply) {
                      // A success without a map of data leaves the sheet open; a failure closes
                      // it, as a usable answer does.
                      if (reply.ok && !reply.reply["data"].isMap()) return;
                      m_hall.page().after(0.2, m_life, [this] { m_sheet.dismiss(); });
                    });
  recordClick(m_hall.host(), {"18394", "wolf.home", "content.create_game_room", "",
                              Value::map({{"room_type", mode}, {"game_type", option["kxId"].text()}})});
}

}  // namespace kx::hall
