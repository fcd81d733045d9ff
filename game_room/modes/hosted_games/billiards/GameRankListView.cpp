/*
 * Fills a table with billiards games or a ranking, page by page, and puts an invitation to play in
 * its place when there is nothing to list. m_list drives it: it calls ask() for rows, ask() brings
 * the service's reply into the form that m_list expects, and show() is its notice that something
 * changed. The owner builds the view, calls loadData() for the first rows and reads own() again
 * whenever `changed` fires.
 */
#include "game_room/modes/hosted_games/billiards/GameRankListView.h"

#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/widgets/boardParts.h"
#include "game_room/modes/hosted_games/billiards/gameRows.h"

namespace kx::room {
namespace {

constexpr int PageSize = 20;

// Comes back gone; show() decides when it is seen, so it doesn't cover the table while the first
// rows are awaited.
HostView& addEmptyView(HostView& place, double scale, std::string_view words, std::function<void()> play) {
  HostLinearLayout& column = place.add<HostLinearLayout>().width(Dim::match()).top(50 * scale);
  column.contentGravity({Align::Center, Align::Start}).swallow().gone();
  column.add<HostImageView>().image("empty_list").size(95 * scale, 95 * scale);
  column.add<HostLabel>().text("暂无数据").font(17, Weight::Bold).color(Ink).marginTop(10);
  column.add<HostLabel>().text(words).font(14).color(Muted).marginTop(8);
  HostLabel& button = addBlueButton(column, "去玩游戏").size(200 * scale, 50 * scale).corner(25 * scale);
  button.marginTop(24).onTap(std::move(play));
  return column;
}

}  // namespace

// Records have no id: those of the same two people are many.
GameRankListView::GameRankListView(HostView& place, RoomContext& room, Type type, std::function<void()> play)
    : m_room(room),
      m_type(type),
      m_list(
          type == Records ? "" : "kanuid",
          [this](std::int64_t index, const PagedList::Done& done) { ask(index, done); }, [this] { show(); }) {
  m_table = place.add<HostTableView>().fill().indicator(false);
  makeRows<GameScoreItemView, GameRankItemView>();
  m_list.showIn(*m_table);
  const std::string_view words = type == Records ? "快去来一局游戏吧" : "快成为第一个上榜的人吧";
  m_empty = addEmptyView(place, room.screen().scale, words, std::move(play));
}

void GameRankListView::loadData() {
  m_list.loadFirst();
  m_table->scrollToTop();
}

// Besides tying the gesture to reload(), the flag limits show(): from then on it decides about the
// empty view only for a new list.
void GameRankListView::offerRefresh() {
  m_refreshes = true;
  m_table->onRefresh(m_life, [this] { m_list.reload(); });
}

void GameRankListView::ask(std::int64_t index, const PagedList::Done& done) {
  const Operation& operation = op::getGameRankList[m_type];
  m_room.api().call(operation, {{"index", index}, {"num", PageSize}}, m_life, [=, this](const ApiReply& reply) {
    // A reply without an index yields -1, and then the index that was asked for is kept: asked at
    // 20, an answer of 40 gives 40 and a missing one gives 20.
    const std::int64_t next = reply.data["index"].whole(-1);
    // Must come before done(), which hands over the rows and may turn m_list into a loaded one.
    // Once it is loaded, replies leave m_own as it is.
    if (reply.ok && !m_list.isLoaded()) m_own = reply.data["botInfo"];
    done({.ok = reply.ok && reply.reply["data"],
          .rows = reply.data["list"] ? reply.data["list"] : reply.data["infos"],
          .next = next < 0 ? index : next,
          .more = reply.data["remain"].num() > 0});
  });
}

void GameRankListView::show() {
  // exchange() gives back what the previous call saw and stores what this one sees. If isLoaded()
  // is false, true, true in three calls, isNew is true, true, false.
  const bool isNew = !std::exchange(m_wasShown, m_list.isLoaded());
  // A list whose last row has gone while it was pulled stays bare, so that it can be pulled again.
  if (isNew || !m_refreshes) m_empty->gone(!m_list.isEmpty());
  changed.fire();
}

}  // namespace kx::room
