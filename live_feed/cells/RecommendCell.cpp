/*
 * Draws a row with a strip of rooms side by side and lets the user follow from there. fillData
 * keeps the row's rooms and reloads the strip, whose callbacks give their number and fill an item
 * for a position. A successful follow sets the flag in the room and posts StreamerFollowed, on
 * which the items redraw their buttons.
 */
#include "live_feed/cells/RecommendCell.h"

#include <functional>

#include "foundation/color/darkTwins.h"
#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "live_feed/core/DynamicRequest.h"
#include "live_feed/core/ListRows.h"
#include "live_feed/core/LiveContext.h"
#include "live_feed/core/LiveTraceLog.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"

namespace kx::live {
namespace {

// The strip gets 260 - 46 = 214. In an item, margins, avatar and button take 16 + 60 + 16 + 2 + 16
// + 30 = 140, so 74 remain for two lines of text.
constexpr double CellHeight = 260, StripTop = 46, StripHeight = CellHeight - StripTop;
constexpr double Inset = 3;  // of the line and the title, inside the list's own margin

}  // namespace

RecommendCell::RecommendCell(HostView& cell, LiveContext& live) {
  auto& all = cell.add<HostView>().width(Dim::match()).height(CellHeight);
  m_line = all.add<HostView>().height(0.5).left(Inset).right(Inset).top(0);
  m_line->background(Color::pair({230, 230, 230}, white(0.1)));
  m_title = all.add<HostLabel>().font(12, Weight::Bold).color(textPair(Ink)).left(Inset).top(30);
  m_strip = all.add<HostTableView>().across().left(1).right(1).height(StripHeight).top(StripTop).indicator(false);
  // Both callbacks read m_rooms when they are called, not when they are set. std::ref hands the
  // context on as the reference that the item's constructor takes.
  m_strip->rows<RecommendItemCell>(
      m_life, [this] { return m_rooms.size(); },
      [this, &live](RecommendItemCell& item, int at) {
        item.fillData(m_rooms.part(at));
        live.reports().recordCell({RowKind::Tile, m_rooms.part(at)});
      },
      std::ref(live));
}

void RecommendCell::fillData(const Record& row) {
  m_line->gone(!row["show_line"].flag());
  m_title->text(row["title"].text());
  // Set before the reload, which reads the rooms through the callbacks.
  m_rooms = Record(row).part("lists");
  m_strip->reload();
}

// ---- One room

RecommendItemCell::RecommendItemCell(HostView& cell, LiveContext& live) : m_live(live) {
  // On a width of 375 that is 343 / 3, about 114.3.
  const double width = (live.width() - 32) / 3;  // three fill the strip
  auto& all = cell.add<HostLinearLayout>().size(width, StripHeight).padding({4, 16, 4, 0});
  all.contentGravity({.x = Align::Center}).onTap([this] { m_live.executeGoto(m_room); });
  m_avatar = all.add<HostImageView>().size(60, 60).corner(30).background(Color::pair({240, 240, 240}, black(0.1)));
  m_title = all.add<HostLabel>().font(14).color(textPair(Ink)).marginTop(16);
  m_watch = all.add<HostLabel>().font(12).color(Color::pair({153, 153, 153}, {130, 130, 130})).marginTop(2);
  m_follow = all.add<HostLabel>().font(14).align(Align::Center).size(82, 30).corner(15).marginTop(16);
  m_follow->onTap([this] { follow(); });
  // The id in the event is not compared: showFollow reads the flag of the item's own room, and
  // where that is unchanged it draws the same state again.
  live.events().on<StreamerFollowed>(m_life, [this](const auto&) { showFollow(); });
}

void RecommendItemCell::fillData(const Record& room) {
  m_room = room;
  // The avatar's parent is the layout that carries the tap. An item serves one room after another,
  // so the kanuid is given again with each.
  m_live.page().host().lastTap.guard(*m_avatar->parent(), room["kanuid"].text());
  m_avatar->image(room["cover"].text());
  m_title->text(room["nick"].text());
  m_watch->text(room["text"].text());
  showFollow();
}

void RecommendItemCell::showFollow() {
  if (m_room["follow"].flag()) {
    m_follow->text("已关注").color(Color::pair({170, 170, 170}, {246, 246, 246}));
    m_follow->background(Color::pair({240, 240, 240}, white(0.1)));
  } else {
    m_follow->text("关注").color(Color::pair(white(), white(0.8))).background({255, 45, 85});
  }
}

// The room remembers it, and another button may serve it by then.
void RecommendItemCell::follow() {
  // The button stays in view once the room is followed, so a further tap must not send a second
  // request.
  if (m_room["follow"].flag()) return;
  // The answer works on the captured room, not on this item. The flag is set before the event is
  // posted, as the listeners read it. A failure without a reason gets a general message.
  m_live.api().requestFollow(
      Value::map({{"kanuid", m_room["kanuid"]}, {"followSrc", m_room["src"]}}), m_live.page().life(),
      [&live = m_live, room = m_room]() mutable {
        room.set("follow", true);
        live.events().post(StreamerFollowed{room["kanuid"]});
      },
      [&page = m_live.page()](const std::string& why) { page.toast(why.empty() ? "网络好像有点问题" : why, 1); });
}

}  // namespace kx::live
