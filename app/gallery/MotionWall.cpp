/*
 * Shows six faces that run the same way in the same second along different curves, and three
 * shapes that move without end. The runners are kept in the order of the curve table, so one index
 * finds both the face and its curve. The endless animations are started once while their card is
 * built and need no further call.
 */
#include "app/gallery/MotionWall.h"

#include "app/gallery/look.h"
#include "platform/PageHost.h"
#include "platform/views/HostCanvasView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/Painter.h"

namespace kx::gallery {
namespace {

constexpr std::pair<std::string_view, Curve> Curves[] = {{"起落", Curve::AccelDecel}, {"匀速", Curve::Linear},
                                                         {"渐快", Curve::Accel},      {"渐慢", Curve::Decel},
                                                         {"冲过", Curve::Overshoot},  {"弹跳", Curve::Bounce}};
constexpr double Way = 210;

// Two circles make the upper lobes and a four-cornered shape fills the rest. All measures come
// from a quarter of the width: at 52 wide, r is 13, the circles centre on x 13 and 39, and the tip
// lies at (26, 46.41). The outer corners sit on the circles where their slope is 45 degrees, and
// the lower edges run at 45 degrees too, so the outline has no notch there.
void drawHeart(Painter& painter, Rect box) {
  const double r = box.width / 4;
  Path heart;
  heart.moveTo({box.width / 2, box.height * 0.94}).lineTo({r * 0.3, box.height * 0.5});
  painter.fill(Path().circle({r, r * 1.15}, r), Pink);
  painter.fill(Path().circle({3 * r, r * 1.15}, r), Pink);
  painter.fill(Path()
                   .moveTo({r * 0.29, r * 1.86})
                   .lineTo({2 * r, r * 1.1})
                   .lineTo({box.width - r * 0.29, r * 1.86})
                   .lineTo({2 * r, r * 3.57})
                   .close(),
               Pink);
}

}  // namespace

MotionWall::MotionWall(HostView& in, PageHost& page) : m_page(page) {
  HostView& column = addWall(in);
  buildCurves(addCard(column, "六条路，同一秒"));
  buildEndless(addCard(column, "停不下来"));
}

void MotionWall::buildCurves(HostView& card) {
  for (std::size_t i = 0; i < std::size(Curves); ++i) {
    HostView& row = card.add<HostView>().width(Dim::match()).height(28);
    addText(row, Curves[i].first, 13, Quiet).left(0).centerY();
    // The track is 210 + 24 = 234 wide: the way a face runs plus the width of the face itself.
    row.add<HostView>().height(2).left(56).width(Way + 24).centerY().background(white(0.1)).corner(1).left(56);
    m_runners.push_back(addFace(row, 24).left(56).centerY());
    showFace(*m_runners.back(), "", int(i));
  }
  addPill(card, "再跑一次").centerX().onTap([this] { race(); });
  // Has to follow the loop, as race moves only the runners gathered so far.
  race();
}

void MotionWall::race() {
  for (std::size_t i = 0; i < m_runners.size(); ++i)
    m_page.animate(*m_runners[i]).x(0, Way).seconds(1).curve(Curves[i].second).start();
}

void MotionWall::buildEndless(HostView& card) {
  HostLinearLayout& row = card.add<HostLinearLayout>().across().width(Dim::match()).height(84);
  // Equal weights give the three stages the same width, so each shape is centred in a third of the
  // row.
  auto addStage = [&]() -> HostView& { return row.add<HostView>().weight(1).height(84); };

  HostView& heart = addStage().add<HostCanvasView>().size(52, 52).center().onDraw(drawHeart);
  m_page.animate(heart).scale(0.85, 1.1).seconds(0.45).andBack().times(HostAnimation::Forever).start();

  HostView& disc = addStage().add<HostView>().size(64, 64).center().corner(32).background(
      Gradient{{Sky, Dusk}, Gradient::TopLeftToBottomRight});
  disc.add<HostView>().size(18, 18).center().corner(9).background(Night);
  // Sits off the centre; without this dot the turning would hardly show on a round disc.
  disc.add<HostView>().size(6, 6).centerX().top(7).corner(3).background(white(0.8));
  // A full turn ends where it began, so it repeats without going back, and the linear curve keeps
  // the speed even across the seam.
  m_page.animate(disc).rotate(0, 360).seconds(3).curve(Curve::Linear).times(HostAnimation::Forever).start();

  HostView& cardFace = addStage().add<HostView>().size(46, 64).center().corner(8).background(
      Gradient{{Gold, {255, 138, 128}}, Gradient::TopToBottom});
  cardFace.add<HostLabel>().text("狼").font(22, Weight::Bold).color(white()).center();
  m_page.animate(cardFace).flip(0, 180).seconds(1.2).andBack().times(HostAnimation::Forever).start();
}

}  // namespace kx::gallery
