/*
 * Asks the server for the room's backgrounds and shows them as a grid on a sheet. A tap marks a
 * picture and posts an event with its address, which changes nothing on the server. The request
 * that sets the background goes out when the user touches outside the sheet, and then only after a
 * try. Reset goes its own way: it sends a request at once and closes the sheet.
 */
#include "game_room/parts/settings/KXWolfRoomBgVIew.h"

#include <string>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/page/leadOn.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SettingRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/RoomColors.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/roomBackground.h"
#include "game_room/parts/settings/SettingsPage.h"
#include "platform/views/HostCollectionView.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double ColumnGap = 3, LineGap = 15, BarHeight = 50;
constexpr int PictureColumns = 3;
constexpr Color Chosen{62, 136, 255};
// Sent as text in the request's "type"; only Set comes with addresses.
enum Change : std::uint8_t { Set = 1, Reset = 2 };

// The room knows its background by either address.
bool isShown(const Value& background, const std::string& address) {
  // An entry may lack one of its two addresses. Without the test for an empty one, a room with no
  // background would match such an entry.
  return !address.empty() && (background["bigUrl"].text() == address || background["svgaUrl"].text() == address);
}

struct BackgroundCell {
  BackgroundCell(HostView& cell, double side) {
    picture = cell.add<HostImageView>().size(side, side).corner(6).background(LINE_COL);
    frame = cell.add<HostView>().size(side, side).corner(6).border(1.5, Chosen);
    HostView& mark = frame->add<HostView>().size(18, 18).corner(9).right(5).top(5).background(Chosen);
    mark.add<HostImageView>().image("check").size(12, 12).center();
    name = cell.add<HostLabel>().font(12).color(SETTING_ITEM_TITLE).align(Align::Center).left(0).right(0).top(side + 5);
  }
  Ref<HostImageView> picture;
  Ref<HostView> frame;
  Ref<HostLabel> name;
};

class KXWolfRoomBgVIew : public Chained<KXWolfRoomBgVIew, HostView> {
 public:
  KXWolfRoomBgVIew(RoomContext& room, PopoverContainerView& sheet, const Value& reply)
      : m_room(room), m_sheet(sheet), m_list(reply["list"]), m_canChange(reply["canChange"].num() == 1) {
    const std::string current = ownBackground(room);
    // If several entries match, the last one wins; if none does, m_selected stays -1 and no cell
    // gets a frame.
    for (int i = 0; i < m_list.size(); ++i) {
      if (isShown(m_list[i], current)) m_selected = i;
    }
    addBar();
    addGrid();
    sheet.hookDismissOnTouchOutside([this] {
      // m_selected may still be -1 here. m_hasTried is set only together with a tapped row, so it
      // also guards the index.
      if (m_hasTried) setBgView(m_list[m_selected]);
      m_sheet.dismiss();
    });
  }

 private:
  void addBar() {
    add<HostLabel>().text("房间背景").font(17, Weight::Semibold).color(TITLE_COL).centerX().height(BarHeight).top(0);
    HostLabel& reset = add<HostLabel>().text("重置").font(15).color(AFFIRM_COL).align(Align::Center);
    reset.size(64, BarHeight).right(0).top(0).onTap([this] {
      m_room.api().call(op::setRoomBg, {{"type", std::to_string(Reset)}});
      m_sheet.dismiss();
    });
    add<HostView>().height(0.5).left(0).right(0).top(BarHeight).background(LINE_COL);
  }

  void addGrid() {
    // With a column of 375 and a margin of 15, the side would be (375 - 30 - 6) / 3 = 113 and the
    // cell 137 high, the rest being room for the name.
    const double side =
        (m_room.screen().column - 2 * SettingsPage::Margin - (PictureColumns - 1) * ColumnGap) / PictureColumns;
    const double cellHeight = side * 137 / 113;
    // Up to six entries get two lines, more get three. Cells 137 high give 2 * 137 + 3 * 15 = 319,
    // or 471 for three lines.
    const int lines = m_list.size() <= 2 * PictureColumns ? 2 : 3;
    const double height = lines * cellHeight + (lines + 1) * LineGap;
    m_grid = add<HostCollectionView>().grid({.span = PictureColumns,
                                             .itemGap = ColumnGap,
                                             .lineGap = LineGap,
                                             .inset = {SettingsPage::Margin, LineGap, SettingsPage::Margin, LineGap}});
    m_grid->width(m_room.screen().column).centerX().height(height).top(BarHeight + 0.5).itemSize(side, cellHeight);
    m_grid->rows<BackgroundCell>(
        m_life, [this] { return m_list.size(); }, [this](BackgroundCell& cell, int at) { fillCell(cell, at); }, side);
    m_grid->onRowTap(m_life, [this](int at) { tryOn(at); });
    size(Dim::match(), BarHeight + 0.5 + height + m_room.bridge().windowBottomMargin());
  }

  // Sets the frame both ways, as a reload fills cells again after the choice has moved.
  void fillCell(BackgroundCell& cell, int at) const {
    cell.picture->image(m_list[at]["smallUrl"].text());
    cell.name->text(m_list[at]["name"].text());
    cell.frame->hidden(at != m_selected);
  }

  void tryOn(int at) {
    // Leaves before m_hasTried is set, so closing the sheet sends nothing for a user who may not
    // change the background.
    if (!m_canChange) return m_room.toast("房间任务专属 具体查看房间任务规则", 2);
    m_selected = at;
    m_hasTried = true;
    m_grid->reload();
    // The svga address goes first; the big picture stands in when there is none.
    const std::string svga = m_list[at]["svgaUrl"].text();
    m_room.events().post(RefreshRoomBackground{svga.empty() ? m_list[at]["bigUrl"].text() : svga});
  }

  // The room may have got another one since the sheet was opened.
  void setBgView(const Value& chosen) const {
    if (isShown(chosen, ownBackground(m_room))) return;
    m_room.api().call(op::setRoomBg,
                      {{"type", std::to_string(Set)}, {"bgUrl", chosen["bigUrl"]}, {"svgaUrl", chosen["svgaUrl"]}});
  }

  RoomContext& m_room;
  PopoverContainerView& m_sheet;
  const Value m_list;
  const bool m_canChange;
  int m_selected = -1;
  bool m_hasTried = false;
  Ref<HostCollectionView> m_grid;
  // Declared last and so destroyed first: the grid's callbacks end before the members they use.
  Lifetime m_life;
};

}  // namespace

void showRoomBackgrounds(RoomContext& room, const LifeSign& owner) {
  room.api().call(op::roomBgList, {}, owner, [&room](const ApiReply& reply) {
    // A failed answer, or one that finds the page busy, is dropped without a word to the user.
    if (!reply.ok || !isUndisturbed(room.page())) return;
    PopoverContainerView& sheet = openSheet(room.page(), &room.layers().getLayerView(LAYER::MIDDLE_LEVEL));
    sheet.panel().corner(16, Corners::Top).add<KXWolfRoomBgVIew>(room, sheet, reply.data);
  });
}

}  // namespace kx::room
