/*
 * Builds a card of a square cover and two lines of text once, then fills it from one row after
 * another.
 */
#include "live_feed/cells/RoomCard.h"

#include "foundation/color/darkTwins.h"
#include "foundation/color/palette.h"
#include "live_feed/cells/look.h"
#include "live_feed/core/LiveContext.h"

namespace kx::live {
namespace {

// Holds the margins of 10 above the cover and 5 above the title; 45 remain for the two lines.
constexpr double Below = 60;

}  // namespace

RoomCard::RoomCard(HostView& cell, LiveContext& live) {
  // Three cards share the width: on 375 it is (375 - 14 - 30) / 3, about 110.3.
  const double side = (live.width() - 2 * Outside - 4 * Gap) / 3;
  auto& all = cell.add<HostLinearLayout>().width(Dim::match()).height(side + Below);
  auto& box = all.add<HostView>().size(side, side).marginTop(10);
  m_cover = box.add<HostImageView>().fill().corner(TileCorner).background(Color::pair({240, 240, 240}, black(0.1)));
  addDarkMask(box, TileCorner);
  m_tag = box.add<TagLabelView>(Gradient::TopToBottom);
  m_title = all.add<HostLabel>().font(13, Weight::Bold).color(textPair(Ink)).marginTop(5);
  m_subTitle = all.add<HostLabel>().font(12).color(textPair({150, 150, 150}));
}

void RoomCard::fillData(const Record& row) {
  m_cover->image(row["cover"].text());
  m_tag->fillData(row["tag"]);
  m_title->text(row["first_title"].text());
  m_subTitle->text(row["second_title"].text());
}

}  // namespace kx::live
