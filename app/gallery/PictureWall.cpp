/*
 * Shows three cards: a night scene painted on a canvas, the decorations a view can have, and one
 * picture placed in different ways. The scene is computed from the size of its box and fixed
 * numbers, with no stored state, so each redraw gives the same image. The tiles of the other two
 * cards come from one helper, which returns the inner square for the caller to dress.
 */
#include "app/gallery/PictureWall.h"

#include <cmath>
#include <string>

#include "app/gallery/look.h"
#include "platform/views/HostCanvasView.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/Painter.h"

namespace kx::gallery {
namespace {

// Fills the area under a sine line, in steps of 4. The loop goes 4 beyond the width so that the
// last step reaches the right edge: at 311 wide it ends at 312. The line stays within wave of top.
void drawHill(Painter& painter, Rect box, double top, double wave, double phase, Color color) {
  Path hill;
  hill.moveTo({0, box.height});
  for (double x = 0; x <= box.width + 4; x += 4) hill.lineTo({x, top + wave * std::sin(x / 46 + phase)});
  painter.fill(hill.lineTo({box.width, box.height}).close(), color);
}

// A moon that is a circle without another one, stars, and hills in front.
void drawNight(Painter& painter, Rect box) {
  painter.fill(box, {12}, Gradient{{{32, 40, 110}, {118, 74, 160}, {243, 140, 121}}, Gradient::TopToBottom});
  // Remainders scatter the stars without a random source. At a height of 160 they stay above y 96,
  // clear of the hills, whose highest point is 102. Each fifth star is larger, each third one
  // brighter.
  for (int i = 1; i < 36; ++i) {
    const double x = std::fmod(i * 83.7, box.width), y = std::fmod(i * 37.3, box.height * 0.6);
    painter.fill(Path().circle({x, y}, i % 5 == 0 ? 1.5 : 0.8), white(i % 3 ? 0.5 : 0.9));
  }
  const Point moon{box.width - 64, 46};
  painter.fill(Path().circle(moon, 34), white(0.08));
  painter.fill(Path().circle(moon, 22), {255, 241, 205});
  // The hills have square corners and may pass the right edge, so they are clipped to the rounded
  // shape of the sky; restore lifts the clip again.
  painter.save();
  painter.clip(box, {12});
  drawHill(painter, box, 112, 10, 0, {62, 45, 112});
  // Painted second to lie in front. Its line runs from 124 to 140, below the first hill's 102 to
  // 122, so a strip of that one stays visible.
  drawHill(painter, box, 132, 8, 2, {34, 28, 78});
  painter.restore();
}

void addCaption(HostView& tile, std::string_view text) {
  tile.add<HostLabel>().text(text).font(12).color(Quiet).centerX().top(84);
}

// Returns the 72 by 72 square and not the tile, so a chained background or corner leaves the
// caption alone.
HostView& addTile(HostView& row, std::string_view caption) {
  HostView& tile = row.add<HostView>().weight(1).height(102);
  addCaption(tile, caption);
  return tile.add<HostView>().size(72, 72).centerX().top(2);
}

}  // namespace

PictureWall::PictureWall(HostView& in, PageHost&) {
  HostView& column = addWall(in);
  addCard(column, "画布").add<HostCanvasView>().width(Dim::match()).height(160).onDraw(drawNight);

  HostLinearLayout& worn = addCard(column, "视图的衣裳").add<HostLinearLayout>().across().width(Dim::match());
  addTile(worn, "渐变").background(Gradient{{Sky, Pink}, Gradient::TopLeftToBottomRight}).corner(36);
  addTile(worn, "边框").background(Dusk).corner(16).border(3, Gold);
  addTile(worn, "阴影").background(Pink).corner(16).shadow({Pink.withAlpha(0.6), {0, 6}, 16});
  addTile(worn, "转角").background(Mint).corner(28, Corners::TopLeft | Corners::BottomRight);

  HostLinearLayout& fits = addCard(column, "图片的放法").add<HostLinearLayout>().across().width(Dim::match());
  // The first element spells out std::pair so that the type of the list can be deduced; the other
  // two follow it.
  for (const auto& [name, fit] :
       {std::pair{"填满", PictureFit::Fill}, {"放全", PictureFit::Fit}, {"拉伸", PictureFit::Stretch}})
    addTile(fits, name)
        .background(black(0.25))
        .corner(12)
        .add<HostImageView>()
        .image("gallery_cat")
        .fit(fit)
        .fill()
        .corner(12);
  addTile(fits, "没有").add<HostImageView>().image("nowhere").fill().corner(12);
}

}  // namespace kx::gallery
