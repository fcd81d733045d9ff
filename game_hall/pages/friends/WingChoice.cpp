/*
 * Keeps which of a friend's wings is chosen and draws them, small in a row of cells and one large
 * in the preview. The row calls showWing whenever a cell is to show a wing; a tap on it calls
 * choose, which moves the border and changes the preview. m_cells links the two: it knows which
 * cell shows which wing at the moment.
 */
#include "game_hall/pages/friends/WingChoice.h"

#include <algorithm>
#include <utility>

#include "foundation/color/palette.h"
#include "game_hall/core/HallContext.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/time/dateText.h"
#include "platform/views/HostCollectionView.h"

namespace kx::hall {
namespace {

bool isMovie(const Value& wing) { return wing["previewType"].text() == "2"; }

struct Cell {
  explicit Cell(HostView& view) : view(view) {}
  HostView& view;
};

}  // namespace

std::string wingExpiry(const Value& milliseconds, int secondsEastOfUtc) {
  // A missing time counts as -1, thus as forever. Otherwise the offset is added to the seconds:
  // 86400000 at 28800 east gives 86400 + 28800 = 115200.
  if (milliseconds.num(-1) == -1) return "永久";
  return dateText(milliseconds.num() / 1000 + secondsEastOfUtc, "%m-%d %H-%M") + "到期";
}

WingChoice::WingChoice(HallContext& hall, const Value& friend_, Preview preview)
    : m_hall(hall), m_wings(friend_["wings"]), m_preview(std::move(preview)), m_cells(std::size_t(m_wings.size())) {
  // Counting down lets the lowest selected wing win: of 1 and 3, 1 stays. If none is selected,
  // m_chosen remains -1.
  for (int wing = count(); wing-- > 0;) {
    if (m_wings[wing]["selected"].num() == 1) m_chosen = wing;
  }
  // The parameter hides the method of the same name, hence this.
  this->preview(0);
}

void WingChoice::preview(int wing) const {
  const Value shown = m_wings[wing];
  const std::string source = shown["resourceMini"].text();
  const auto& [picture, movie, name] = m_preview;
  name->text(shown["name"].text());
  // Picture and movie share the place, so one is gone while the other shows, and the one not
  // needed is emptied or stopped.
  picture->gone(isMovie(shown)).image(isMovie(shown) ? "" : source);
  movie->gone(!isMovie(shown)).loops(3).keepLastFrame();
  if (isMovie(shown)) return movie->play(source);
  movie->stop();
}

void WingChoice::showWing(HostView& cell, int wing) {
  const Value shown = m_wings[wing];
  cell.removeAll();
  cell.corner(10).background(Color{246, 247, 250}).onTap([this, wing] { choose(wing); });
  if (isMovie(shown)) {
    cell.add<HostSvgaPlayer>(m_hall.page()).size(60, 60).centerX().top(8).play(shown["resourceMini"].text());
  } else {
    cell.add<HostImageView>().image(shown["resourceMini"].text()).fit(PictureFit::Fit).size(60, 60).centerX().top(8);
  }
  const int east = m_hall.host().system.secondsEastOfUtc;
  cell.add<HostLabel>().text(shown["name"].text()).font(13).color(Ink).maxWidth(80).centerX().top(74);
  cell.add<HostLabel>().text(wingExpiry(shown["expireTime"], east)).font(9).color(Quiet).maxWidth(88).centerX().top(97);
  cell.border(wing == m_chosen ? 1.5 : 0, Blue);
  // Cells are used again. If one that showed wing 0 now shows wing 4, the old link must go, or
  // choosing wing 0 would put its border around wing 4.
  for (Ref<HostView>& each : m_cells) {
    if (each && &*each == &cell) each = {};
  }
  m_cells[std::size_t(wing)] = cell;
}

void WingChoice::choose(int wing) {
  m_chosen = wing;
  for (int each = 0; each < count(); ++each) {
    // A wing without a cell is skipped; showWing gives it the right border when it comes into
    // view.
    if (const auto& cell = m_cells[std::size_t(each)]) cell->border(each == wing ? 1.5 : 0, Blue);
  }
  preview(wing);
}

HostView& addWingRow(HostView& parent, WingChoice& wings, double width) {
  constexpr double Gap = 5, Height = 120.5, SideRoom = 45;
  HostCollectionView& row =
      parent.add<HostCollectionView>().across().indicator(false).grid({.span = 1, .lineGap = Gap});
  // At a width of 375 a cell is (375 - 45) / 3 = 110 wide. Three with their two gaps take 340, so
  // 35 of the fourth shows that the row goes on.
  row.itemSize((width - SideRoom) / 3, Height).width(Dim::match()).height(Height);
  // Both callbacks hold wings by reference, so it has to outlive the row.
  return row.rows<Cell>([&wings] { return wings.count(); },
                        [&wings](Cell& cell, int wing) { wings.showWing(cell.view, wing); });
}

}  // namespace kx::hall
