/*
 * Draws one section of the panel as a collection of cells, each with a plate, an icon, a name, a
 * red dot and two badges. The section's kind decides both the layout and the look of the cells.
 * The collection asks for the number of items and their contents through callbacks that read
 * m_items, so new items are stored first and then reloaded. A tap hands a copy of the touched item
 * to the callback given at construction.
 */
#include "game_room/parts/settings/KXWolfRoomCpnSetView.h"

#include <cmath>
#include <utility>

#include "game_room/core/defs/RoomColors.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

using enum BottomCellType;

constexpr double GridMargin = 20, Gap = 15;
constexpr int ItemColumns = 4;
constexpr Size RowCell{50, 58};
constexpr double GridCellHeight = 67;
constexpr Color Dot{255, 70, 70}, SwitchedOff{196, 200, 212};

// What lies behind the icons of each kind, and how large these are.
struct CellLook {
  Dim plateWidth;
  double plateHeight;
  Size icon;
  double corner = 0, shade = 0, chosenShade = 0;
  double glyph = 0;  // of our own icons on their discs
};
// The values are given by position, so the order of CellLook's fields matters. For the grid kind
// the corner of 22 is half the plate's height of 44, which rounds its ends, and a chosen item
// looks like the others since both shades are 0.03.
CellLook lookOf(BottomCellType kind) {
  switch (kind) {
    case cellType_GamePlay: return {Dim::match(), 44, {36, 36}, 22, 0.03, 0.03, 28};
    case cellType_GameTemplate: return {50, 35, {50, 28}, 12, 0.02, 0.1, 28};
    case cellType_InteractionTools: return {50, 36, {36, 36}, 0, 0, 0, 36};
    default: return {50, 35, {50, 35}, 0, 0, 0, 20};
  }
}

class KXWolfRoomCpnSetCellView {
 public:
  KXWolfRoomCpnSetCellView(HostView& cell, BottomCellType kind) : m_look(lookOf(kind)) {
    m_plate = cell.add<HostView>().size(m_look.plateWidth, m_look.plateHeight).centerX().top(0).corner(m_look.corner);
    m_disc = m_plate->add<HostView>().size(35, 35).corner(17.5).center();
    m_icon = m_plate->add<HostImageView>().fit(PictureFit::Fit).center();
    m_name = cell.add<HostLabel>().font(11).color(SETTING_ITEM_INFO_TITLE).align(Align::Center);
    // Reaches 4 beyond the cell on both sides: in a cell of 50 a name has 58.
    m_name->height(16).left(-4).right(-4).top(m_look.plateHeight + 8);
    m_red = cell.add<HostView>().size(8, 8).corner(4).background(Dot).top(0).right(4);
    m_number = addBadge(cell, 40).background(Dot).font(11);
    m_tag = addBadge(cell, 30).background(Gradient{{{255, 176, 92}, {255, 84, 140}}}).font(9, Weight::Semibold);
  }

  // Sets each changing property for both outcomes, so that a cell filled again keeps nothing of
  // its former item.
  void fillData(const PanelItem& item) {
    // An icon counts as ours if it has a disc or if its name holds no slash, as in "a"; it is then
    // drawn as a square of the glyph's size, others in the size of the look.
    const bool ours = !item.disc.isClear() || item.icon.find('/') == item.icon.npos;
    const Color disc = item.off ? SwitchedOff : item.disc;
    m_plate->background(black(item.chosen ? m_look.chosenShade : m_look.shade));
    // Whether there is a disc depends on the item's own colour: switching an item off greys its
    // disc but gives none to an item without.
    m_disc->gone(item.disc.isClear()).background(disc);
    m_icon->image(item.icon).size(ours ? m_look.glyph : m_look.icon.width, ours ? m_look.glyph : m_look.icon.height);
    m_name->text(item.name);
    m_red->hidden(!item.red_show);
    show(*m_number, item.number);
    show(*m_tag, item.tag);
  }

 private:
  static HostLabel& addBadge(HostView& cell, double left) {
    constexpr double Height = 16;
    HostLabel& badge = cell.add<HostLabel>().color(white()).align(Align::Center);
    return badge.height(Height).left(left).top(0).corner(Height / 2).padding({5, 0, 5, 0});
  }
  // As wide as its text, beyond the cell's edge.
  static void show(HostLabel& badge, const std::string& text) {
    // The width is measured after the text is set, or it would fit the former text.
    badge.text(text).gone(text.empty()).width(badge.naturalWidth());
  }

  const CellLook m_look;
  Ref<HostView> m_plate, m_disc, m_red;
  Ref<HostImageView> m_icon;
  Ref<HostLabel> m_name, m_number, m_tag;
};

}  // namespace

KXWolfRoomCpnSetView::KXWolfRoomCpnSetView(HostView& parent, BottomCellType kind, Touched touched)
    : m_kind(kind), m_touched(std::move(touched)), m_view(parent.add<HostCollectionView>()) {
  constexpr Insets Beside{GridMargin, 0, GridMargin, 0};
  m_view->width(Dim::match()).indicator(false);
  if (kind == cellType_GamePlay) {
    m_view->grid({.span = ItemColumns, .itemGap = Gap, .lineGap = Gap, .inset = Beside});
    m_view->itemSize(Dim::wrap(), GridCellHeight).scrollEnabled(false);
  } else {
    m_view->across().grid({.span = 1, .lineGap = Gap, .inset = Beside});
    m_view->itemSize(RowCell.width, RowCell.height).height(RowCell.height);
  }
  m_view->rows<KXWolfRoomCpnSetCellView>(
      m_life, [this] { return int(m_items.size()); },
      [this](KXWolfRoomCpnSetCellView& cell, int at) { cell.fillData(m_items[std::size_t(at)]); }, kind);
  m_view->onRowTap(m_life, [this](int row) {
    const PanelItem item = m_items[std::size_t(row)];  // a touch may bring other items
    m_touched(item);
  });
}

void KXWolfRoomCpnSetView::updateCollectionView(std::vector<PanelItem> items) {
  m_items = std::move(items);
  if (m_kind == cellType_GamePlay) {
    // Nine items make ceil(9 / 4) = 3 lines and a height of 3 * (67 + 15) - 15 = 231. Without
    // items the formula gives -15, hence the lower bound of 0. The division must be done in
    // doubles, or a line begun would be lost.
    const double lines = std::ceil(double(m_items.size()) / ItemColumns);
    m_view->height(std::max(0., lines * (GridCellHeight + Gap) - Gap));
  }
  m_view->reload();
}

}  // namespace kx::room
