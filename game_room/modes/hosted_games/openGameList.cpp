/*
 * Fills a sheet with a grid of games and hands the tapped one to the callback. The grid starts
 * empty while the room API is asked for the list; the reply goes into m_games, which the row
 * count, the cells and the tap handler all read, so it has to be set before the grid reloads. A
 * tap leaves the sheet open, and the opener gets the sheet back to dismiss it.
 */
#include "game_room/modes/hosted_games/openGameList.h"

#include <cmath>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/MiniGameRows.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "platform/views/HostCollectionView.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double SheetHeight = 500, BarHeight = 50, Beside = 10, CellGap = 5, NameHeight = 30;
constexpr int InLine = 4;

struct GameCell {
  // The frame is added first and lies under the icon, which begins 3.5 further in (4.5 against 1),
  // so the border stays visible around the picture.
  GameCell(HostView& cell, double side) {
    frame = cell.add<HostView>().size(side - 2, side - 2).left(1).top(1).corner(16.5).border(2, Blue);
    frame->background(white());
    icon = cell.add<HostImageView>().size(side - 9, side - 9).left(4.5).top(4.5).corner(16);
    mark = cell.add<HostLabel>().text("当前").font(11).color(white()).align(Align::Center);
    mark->size(36, 20).right(0).top(0).corner(10).background(Blue).border(2, white());
    name = cell.add<HostLabel>().font(12).color(Ink).align(Align::Center).left(0).right(0).top(side + 5);
  }
  // Sets both the marked and the unmarked state, so a cell that is filled again for another game
  // keeps nothing of the former one.
  void show(const Value& game) {
    const bool isCurrent = game["status"].num() == 1;
    frame->hidden(!isCurrent);
    mark->hidden(!isCurrent);
    icon->image(game["gameIcon"].text());
    name->text(game["gameName"].text());
  }
  Ref<HostView> frame;
  Ref<HostImageView> icon;
  Ref<HostLabel> mark, name;
};

class GameList : public Chained<GameList, HostView> {
 public:
  GameList(RoomContext& room, std::function<void(const Value& game)> chosen) : m_chosen(std::move(chosen)) {
    size(Dim::match(), SheetHeight);
    add<HostLabel>().text("玩法列表").font(16).color(black()).height(BarHeight).top(0).centerX();
    add<HostView>().height(0.5).left(15).right(15).top(BarHeight).background(Hairline);
    // Hidden until a successful reply brings an empty list, so the notice does not flash while the
    // request runs. A failed request shows neither games nor notice.
    m_empty = add<HostView>().size(Dim::match(), 110).top(180).hidden();
    m_empty->add<HostImageView>().image("empty_list").size(95, 95).top(0).centerX();
    m_empty->add<HostLabel>()
        .text("当前没有任何游戏哦")
        .font(16, Weight::Bold)
        .color(Color{55, 55, 55})
        .bottom(0)
        .centerX();
    addGrid(room.screen().column);
    room.api().call(op::getGameList, {{"cid", room.store().getRoomId()}}, m_life, [this](const ApiReply& reply) {
      if (!reply.ok) return;
      m_games = reply.data["list"];
      m_empty->hidden(!m_games.empty());
      m_grid->reload();
    });
  }

 private:
  void addGrid(double column) {
    // Rounded down so that four cells and three gaps never exceed the grid's width. A column of
    // 390 leaves 355 for the cells, 88.75 each, so side is 88 and the line takes 367 of 370.
    const double side = std::floor((column - 2 * Beside - (InLine - 1) * CellGap) / InLine);
    m_grid =
        add<HostCollectionView>().grid({.span = InLine, .itemGap = CellGap, .lineGap = CellGap, .inset = {0, 5, 0, 5}});
    m_grid->width(column - 2 * Beside).centerX().top(BarHeight + 10).bottom(0).itemSize(side, side + NameHeight);
    m_grid->rows<GameCell>(
        m_life, [this] { return m_games.size(); }, [this](GameCell& cell, int at) { cell.show(m_games[at]); }, side);
    m_grid->onRowTap(m_life, [this](int at) { m_chosen(m_games[at]); });
  }

  const std::function<void(const Value& game)> m_chosen;
  Value m_games = Value::list();
  Ref<HostView> m_empty;
  Ref<HostCollectionView> m_grid;
  // Declared last and so destroyed first, before the list and the views that the callbacks bound
  // to it use.
  Lifetime m_life;
};

}  // namespace

PopoverContainerView& openGameList(RoomContext& room, std::function<void(const Value& game)> chosen) {
  PopoverContainerView& sheet = openSheet(room.page(), &room.layers().getLayerView(LAYER::MIDDLE_LEVEL));
  sheet.ground(clear())
      .panel()
      .background(Color{250, 250, 250})
      .corner(10, Corners::Top)
      .add<GameList>(room, std::move(chosen));
  return sheet;
}

}  // namespace kx::room
