/*
 * Draws a bar with a title and an arrow between two stars and two lines, and turns a tap into a
 * change of the fold state. That state lives in the row as isFold; the arrow's angle is derived
 * from it, both when the row is filled in and when it is toggled. The rows themselves are left to
 * whoever listens for FoldChanged.
 */
#include "live_feed/cells/FoldCell.h"

#include "foundation/events/EventBus.h"
#include "live_feed/core/LiveContext.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::live {
namespace {

constexpr double BarHeight = 47, TitleWidth = 135, Star = 9;
constexpr double Folded = 0, Unfolded = 180;  // the arrow points down to what can be shown

double angleOf(const Value& row) { return row["isFold"].flag() ? Folded : Unfolded; }

}  // namespace

FoldCell::FoldCell(HostView& cell, LiveContext& live) : m_live(live) {
  auto& all = cell.add<HostLinearLayout>().across().width(Dim::match()).height(BarHeight).onTap([this] { toggle(); });
  const auto addLine = [&all] {
    // Equal weights split the spare width between both lines, which keeps the title in the middle.
    all.add<HostView>().height(1).weight(1).centerY().background(Color::pair({170, 170, 170, 0.2}, white(0.2)));
  };
  const auto addStar = [&all] { all.add<HostImageView>().image("fold_star").size(Star, Star).centerY(); };
  addLine();
  addStar();
  auto& title = all.add<HostView>().width(TitleWidth).height(17).centerY();
  auto& words = title.add<HostLinearLayout>().across().gap(2).center();
  m_title = words.add<HostLabel>().font(12, Weight::Medium).centerY();
  m_title->color(Color::pair({170, 170, 170, 0.4}, white(0.4)));
  m_arrow = words.add<HostImageView>().image("fold_arrow").size(12, 12).centerY();
  addStar();
  addLine();
}

void FoldCell::fillData(const Record& row) {
  m_row = row;
  m_title->text(row["title"].text());
  m_arrow->rotate(angleOf(row));
}

void FoldCell::toggle() {
  // Must be read before isFold changes. A folded row turns the arrow from 0 to 180 and posts
  // false.
  const double before = angleOf(m_row);
  const bool isFold = !m_row["isFold"].flag();
  m_row.set("isFold", isFold);
  m_live.page().animate(*m_arrow).rotate(before, angleOf(m_row)).seconds(0.5).start();
  m_live.events().post(FoldChanged{isFold});
}

}  // namespace kx::live
