/*
 * Decides whether a mini card may show a pair with their wolf baby, and builds the banner for it.
 * coupleOf reads the card's reply and returns either an empty CardCouple or the record together
 * with whether the viewer is one of the two. addCoupleBanner expects a filled one and adds the
 * background picture first, then both faces and the baby over it. Its tap handlers hold the page
 * `in` by reference, so the page must outlive the banner.
 */
#include "game_room/parts/card/coupleBanner.h"

#include <utility>

#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

constexpr double Side = 25, FaceSize = 55, BabySize = 92;
constexpr Color Leaf{180, 233, 150}, PaleLeaf{211, 255, 211};

HostImageView& addFace(HostView& banner, const MiniCardPage& in, const Value& user) {
  const std::string picture = in.pictureUrl(user["avatar"].text());
  return banner.add<HostImageView>()
      .image(picture)
      .size(FaceSize, FaceSize)
      .corner(FaceSize / 2)
      .border(1.5, Leaf)
      .centerY();
}

void addBaby(HostView& banner, PageHost& page, const Value& baby) {
  HostSvgaPlayer& movie = banner.add<HostSvgaPlayer>(page).size(BabySize, BabySize).centerX().bottom(5);
  if (const std::string source = baby["svgaResource"].text(); !source.empty()) movie.play(source);
  HostLinearLayout& plate = banner.add<HostLinearLayout>().across().gap(3).size(82, 23).centerX().bottom(6.5);
  plate.contentGravity({Align::Center, Align::Center}).corner(11.5).background({46, 110, 74, 0.9});
  for (const std::string& text : {"LV." + baby["level"].text(), baby["name"].text()}) {
    plate.add<HostLabel>().text(text).font(11, Weight::Semibold).color(PaleLeaf).maxWidth(46).centerY();
  }
}

}  // namespace

CardCouple coupleOf(const MiniCardData& card, const std::string& viewer) {
  const Value couple = card.reply["wolf_baby_cp"], partner = couple["cpProperty"];
  const bool isRoomCard = card.type == TYPE_ROOM || card.type == TYPE_HALL || card.type == TYPE_ROOM_RANK;
  // An empty result means no banner: another kind of card, a relationState other than 1, or a
  // missing partner or baby.
  if (!isRoomCard || couple["relationState"].num() != 1 || partner.empty() || couple["babyProperty"].empty()) return {};
  const bool isOwn = viewer == couple["kanuid"].text() || viewer == partner["kanuid"].text();
  // With "hide" at 1 a stranger gets the empty result, while either of the two still gets the
  // record with isOwn true.
  return couple["hide"].num() == 1 && !isOwn ? CardCouple{} : CardCouple{couple, isOwn};
}

HostView& addCoupleBanner(HostView& column, const MiniCardPage& in, const CardCouple& couple, double scale,
                          std::function<void()> left) {
  const Value partner = couple.record["cpProperty"], baby = couple.record["babyProperty"];
  HostView& banner = column.add<HostView>().width(Dim::match()).margin({Side * scale, 7.5, Side * scale, 7.5});
  // At scale 1 the height is (375 - 2 * 25) * 16 / 65 = 80.
  banner.height((375 - 2 * Side) * scale * 16 / 65).corner(12).background(Gradient{{{142, 214, 150}, {88, 178, 140}}});
  banner.add<HostImageView>().image(baby["personalCardBgResource"].text()).fill().corner(12);
  addFace(banner, in, couple.record).left(40).swallow();
  HostImageView& face = addFace(banner, in, partner).right(40);
  addBaby(banner, in.page, baby);

  if (partner["hide"].num() == 0) {
    // `left` is copied here, since the banner's own handler further down moves it away; swapping
    // the two blocks would leave this one with a moved-from function.
    face.onTap([&in, left, kanuid = partner["kanuid"].text()] {
      if (!in.openCard(kanuid)) return;
      in.clickLog("zlkcp_clk");
      left();
    });
  }
  if (couple.isOwn) {
    banner.onTap([&in, left = std::move(left)] {
      if (in.showWolfBaby()) left();
    });
  }
  return banner;
}

}  // namespace kx::room
