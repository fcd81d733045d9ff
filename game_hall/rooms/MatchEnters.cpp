/*
 * Fills three kinds of rows with entrances that can be tapped: games in a grid, games in a
 * scrolling line, and kinds of rooms found by their key. The helpers make the parts they share,
 * and each `fillData` empties its container and builds the entrances anew from the row. A tap
 * hands the entry's own data to the room search together with the place of the list.
 */
#include "game_hall/rooms/MatchEnters.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "foundation/color/palette.h"
#include "game_hall/rooms/findRoom.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::hall {
namespace {

struct Look {
  Gradient ground;
  std::string_view icon;
};
// What the server sends no pictures for.
const struct {
  std::string_view key;
  Look look;
} KeyLooks[] = {
    {"chat", {{{Color::rgb(0x9C8CFF), Color::rgb(0x7A66F0)}}, "game_chat"}},
    {"marry", {{{Color::rgb(0xFF9CB8), Color::rgb(0xF2648F)}}, "game_marry"}},
    {"game", {{{Color::rgb(0x7BC4FF), Color::rgb(0x4A8EF0)}}, "game_mini"}},
    {"auction", {{{Color::rgb(0xFFBE7A), Color::rgb(0xF28A4E)}}, "game_auction"}},
};

// The icon stands at the right edge and is clipped to the round corners. Ground, place and tap are
// left to the caller.
HostView& addEntrance(HostView& parent, Size size, std::string_view icon, double iconSide) {
  HostView& entrance = parent.add<HostView>().size(size.width, size.height).corner(10).clip();
  entrance.add<HostImageView>().image(icon).size(iconSide, iconSide).fit(PictureFit::Fit).right(0).centerY();
  return entrance;
}

HostLabel& addName(HostView& entrance, std::string_view name, double size) {
  return entrance.add<HostLabel>().text(name).font(size, Weight::Bold).color(white()).left(12).centerY();
}

// A game that was drawn without a picture of its own ground gets one of these in turn.
void showGround(HostView& entrance, const Value& game, int at) {
  const std::string picture = game["bg"].text();
  // The gradients repeat after four, so game 4 looks like game 0. The picture is added after the
  // icon and has to be sent to the back, or it would cover it.
  entrance.background(KeyLooks[std::size_t(at) % std::size(KeyLooks)].look.ground);
  if (!picture.empty()) entrance.add<HostImageView>().image(picture).fill().sendToBack();
}

void placeInGrid(HostView& entrance, int at, Size size, Size gap) {
  // Even places go left, odd ones right, with a new line after every two. With entrances of 176 by
  // 70 and gaps of 8, place 3 lies at 184 from the left and 78 from the top.
  entrance.left(at % 2 * (size.width + gap.width)).top(at / 2 * (size.height + gap.height));
}

Size sizeInGrid(const HallContext& hall, Size gap) {
  // The 30 are the side margins of `addBox`; the two must change together. A width of 390 with a
  // gap of 8 gives 176. Rounding down keeps both columns within the box.
  return {std::floor((hall.width() - 30 - gap.width) / 2), std::floor(70 * hall.scale())};
}

Ref<HostView> addBox(HostView& cell) { return cell.add<HostView>().left(15).right(15).top(10).bottom(0); }

}  // namespace

// ---- Games

GameEntersCell::GameEntersCell(HostView& cell, const ListPlace& place) : m_place(place), m_box(addBox(cell)) {}

void GameEntersCell::fillData(const Value& row) {
  constexpr Size Gap{8, 8};
  // A cell can be filled again for other data, so the old entrances have to go first.
  m_box->removeAll();
  const Size size = sizeInGrid(m_place.hall, Gap);
  int at = 0;
  for (const Value& game : row["list"].items()) {
    HostView& entrance = addEntrance(*m_box, size, game["icon"].text(), 70);
    showGround(entrance, game, at);
    addName(entrance, game["name"].text("x"), 15);
    placeInGrid(entrance, at++, size, Gap);
    // The entry is captured by value because the tap comes long after the loop has ended.
    // `m_place` is only a reference and must outlive the cell.
    entrance.onTap([this, game] { findGameRoom(m_place, game); });
  }
}

// The title and the scroll view are made once, outside `m_line`, so that refilling clears the
// games alone.
MoreGamesCell::MoreGamesCell(HostView& cell, const ListPlace& place) : m_place(place) {
  cell.add<HostLabel>().text("更多好玩").font(12, Weight::Bold).color(Ink).height(34).left(15).top(10);
  HostScrollView& scroll = cell.add<HostScrollView>().across().indicator(false).left(15).right(15).top(49).bottom(0);
  m_line = scroll.add<HostLinearLayout>().across().gap(7.5).height(Dim::match());
}

void MoreGamesCell::fillData(const Value& row) {
  const double scale = m_place.hall.scale();
  m_line->removeAll();
  int at = 0;
  for (const Value& game : row["list"].items()) {
    HostView& entrance = addEntrance(*m_line, {110 * scale, 56 * scale}, game["icon"].text(), std::floor(50 * scale));
    // The line places its children itself, so the count serves only to choose the gradient.
    showGround(entrance, game, at++);
    addName(entrance, game["name"].text("x"), 14).lines(0).width(58).left(10);
    entrance.onTap([this, game] { findGameRoom(m_place, game); });
  }
}

// ---- By key

HomeEntersCell::HomeEntersCell(HostView& cell, const ListPlace& place) : m_place(place), m_box(addBox(cell)) {}

void HomeEntersCell::fillData(const Value& row) {
  constexpr Size Gap{15, 10};
  m_box->removeAll();
  const Size size = sizeInGrid(m_place.hall, Gap);
  int at = 0;
  for (const Value& kind : row["data"].items()) {
    // A key that is not in the table gives an empty look: the entrance then has neither icon nor
    // gradient, but keeps its words and its tap.
    const auto found = std::ranges::find(KeyLooks, kind["keyName"].text(), [](const auto& look) { return look.key; });
    const Look look = found == std::end(KeyLooks) ? Look{} : found->look;
    HostView& entrance = addEntrance(*m_box, size, look.icon, size.height);
    if (!look.icon.empty()) entrance.background(look.ground);
    addName(entrance, kind["name"].text(), 15).centerY(-9);
    // The second line sits 12 below the middle, the name 9 above it. The right margin holds long
    // words back from the icon, which is a square as high as the entrance.
    entrance.add<HostLabel>()
        .text(kind["desc"].text())
        .font(11)
        .color(white(0.85))
        .left(12)
        .marginRight(size.height - 4)
        .centerY(12);
    placeInGrid(entrance, at++, size, Gap);
    entrance.onTap([this, kind] { findRoomByKey(m_place, kind); });
  }
}

}  // namespace kx::hall
