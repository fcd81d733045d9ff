/*
 * Flies a wire cube over a floor grid, drawn with plain 2D strokes. tick() moves the engine on;
 * the flight reports each new pose, which is kept in m_cube; the scene's onTick then writes the
 * position and refreshes the canvas, and draw() projects the cube through the engine's camera. The
 * end of a touch becomes an engine click, whose handler casts a ray and starts a flight to the
 * point it hits. When a flight ends, the next round starts from where the cube is.
 */
#include "app/gallery/SpaceWall.h"

#include <cmath>

#include "app/gallery/look.h"
#include "engine_script_support/script/bind.h"
#include "engine_script_support/values/text.h"
#include "engine_script_support/values/vectorMath.h"
#include "platform/PageHost.h"
#include "platform/views/HostCanvasView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"
#include "platform/views/Painter.h"

namespace kx::gallery {
namespace {

using namespace engine;

// The rounds go down to -0.7 and a corner is at most 0.87 from the cube's middle, so at the points
// of the path the cube stays above the floor at -1.6.
constexpr double Frame = 1. / 60, Height = 360, Floor = -1.6;

// Looks at the middle from a little above: x to the right, y up, z away.
XMATRIX4 cameraFor(double width) {
  constexpr double Focus = 360, Near = 1, Far = 20, Away = 7;
  XMATRIX4 tilt, move;
  tilt.RotateX(-0.3);
  move.Translate(0, 0, Away);
  const double depth = Far / (Far - Near);
  // Points are rows that multiply from the left, so the tilt acts first, then the move, then this
  // lens. Its 1 copies z into w, and the division by w makes far things small: x ends at width / 2
  // + 360 * x / z. The world's middle, 7 away, lands in the middle of the canvas, and one unit
  // beside it is about 51 wide. The minus turns y over, as it grows downwards on the canvas.
  const XMATRIX4 lens(Focus, 0, 0, 0, 0, -Focus, 0, 0, width / 2, Height / 2, depth, 1, 0, 0, -Near * depth, 0);
  return tilt * move * lens;
}

XMATRIX4 placed(const XVECTOR3& place, double turn) {
  XMATRIX4 result;
  result.RotateAxis(Normalize(XVECTOR3(1, 2, 0.5)).second, turn);
  // Set after the rotation, so the cube turns about its own middle and not about that of the
  // world.
  result.SetTransPart(place);
  return result;
}

// Corners by the bits of their number: x, y, z.
XVECTOR3 corner(int number) { return {number & 1 ? .5 : -.5, number & 2 ? .5 : -.5, number & 4 ? .5 : -.5}; }

// Projects both ends and joins them with a flat stroke, which is enough because perspective keeps
// straight lines straight. It holds references, so it should not outlive the draw call that makes
// it.
class Lines {
 public:
  Lines(Painter& painter, const XMATRIX4& camera) : m_painter(painter), m_camera(camera) {}
  void draw(const XVECTOR3& from, const XVECTOR3& to, double width, Color color) const {
    m_painter.stroke(Path().moveTo(seen(from)).lineTo(seen(to)), width, color);
  }
  Point seen(const XVECTOR3& point) const {
    const XVECTOR3 onScreen = m_camera.TransformCoord(point);
    return {onScreen.x, onScreen.y};
  }

 private:
  Painter& m_painter;
  const XMATRIX4& m_camera;
};

void drawFloor(const Lines& lines) {
  constexpr double End = 2;
  // Steps of 0.5 are exact in binary, so the loop really reaches 2 and draws nine lines each way.
  for (double at = -End; at <= End; at += 0.5) {
    lines.draw({at, Floor, -End}, {at, Floor, End}, 1, white(0.14));
    lines.draw({-End, Floor, at}, {End, Floor, at}, 1, white(0.14));
  }
}

}  // namespace

// Defined here because the header only declares the canvas and label types that the members refer
// to.
SpaceWall::~SpaceWall() = default;

SpaceWall::SpaceWall(HostView& in, PageHost& page) : m_page(page), m_flight(std::make_shared<FlyController>(m_engine)) {
  HostLinearLayout& card = addCard(addWall(in), "点一下，方块就飞过去");
  const double width = page.window().size().width - 2 * Side - 32;
  // Uses the same width as the canvas below; otherwise the middle of the picture would be off.
  m_engine.viewport->camera = cameraFor(width);
  m_engine.warn = [&page](std::string_view words) {  // also of errors in callbacks, which would else stay unheard
    page.loop().run([words] { throw ScriptError(std::string(words)); });
  };
  m_canvas = card.add<HostCanvasView>().size(width, Height);
  m_canvas->onDraw([this](Painter& painter, Rect box) { draw(painter, box); }).onTouch([this](const Touch& touch) {
    if (touch.phase == Touch::End) m_engine.click(XVECTOR3(touch.at.x, touch.at.y, 0));
  });
  m_place = addText(card, "", 12, Quiet);
  // The order counts: direct() gives the flight its world and callback, goRound() then starts it,
  // and tick() sets time going. The label and canvas are made earlier because onTick uses both.
  direct();
  goRound();
  tick();
}

void SpaceWall::direct() {
  const auto scene = std::make_shared<QNWorldController>(m_engine, "cube");
  m_scripts.director().PushWorldController(scene);
  m_flight->init(scene->GetWorld());
  m_flight->setFlyTickCallback([this](const XMATRIX4& matrix, double percent, FlyController&) {
    // Stored before goRound(), whose path begins at m_cube. Flights to a tapped place end here
    // too, so the cube goes back to its rounds afterwards.
    m_cube = matrix;
    if (percent >= 1) goRound();
  });
  scene->set("onTick", function([this] {
               m_place->text(toText(eachOf(m_cube.GetTransPart(), [](double x) { return std::round(x * 10) / 10; })));
               m_canvas->refresh();
             }));
  m_scripts.gestures().On(GestureManager::CLICK, function([this](const Any&, const Any& at) {
                            const Results ray = m_scripts.call("XG_CastRay", {m_engine.viewport, at});
                            const auto start = read<XVECTOR3>(ray[0]), end = read<XVECTOR3>(ray[1]);
                            // The share of the way at which z becomes 0: from z -6 to 13 it is -6
                            // / -19, about 0.32. The divisor is not 0 for a point on the canvas,
                            // as the camera is tilted too little for such a ray to run parallel to
                            // that plane.
                            flyTo(LERPVec(start, end, start.z / (start.z - end.z)));  // where z is 0
                          }));
}

void SpaceWall::goRound() {
  // Starts at the present pose, so there is no jump. Twelve points follow, 30 degrees apart: the
  // third is at (1.4, 0, 0), the last at (0, 0, 1.4), where the next round takes over. Height runs
  // through two waves per round.
  std::vector<XMATRIX4> path{m_cube};
  for (int i = 1; i <= 12; ++i) {
    const double turn = i * std::acos(-1) / 6;
    path.push_back(placed({1.4 * std::sin(turn), 0.7 * std::sin(2 * turn), 1.4 * std::cos(turn)}, turn * 2));
  }
  m_flight->flyWithPath(path, {}, FlyCurve::FAT_LINEAR, 9);
}

void SpaceWall::flyTo(const XVECTOR3& place) {
  m_flight->flyWithPath({m_cube, placed(place, 2)}, {}, FlyCurve::FAT_ATAN, 1.2);
}

void SpaceWall::tick() {
  // A fixed step, not measured time: late timers slow the flight down and do not make it jump.
  m_engine.tick(Frame);
  m_page.after(Frame, m_life, [this] { tick(); });
}

void SpaceWall::draw(Painter& painter, Rect) const {
  const Lines lines(painter, m_engine.viewport->camera);
  drawFloor(lines);
  const auto shadow = [](XVECTOR3 point) { return XVECTOR3(point.x, Floor, point.z); };
  // Shadows go first, so that the cube is painted over them.
  for (const bool onFloor : {true, false})
    for (int from = 0; from < 8; ++from)
      for (const int side : {1, 2, 4}) {
        // An edge joins two corners whose numbers differ in one bit. Starting only where that bit
        // is clear draws each of the 12 edges once: corner 0 starts three, corner 5 only the one
        // to 7. The bit also picks the colour, one for each axis.
        if (from & side) continue;
        const XVECTOR3 a = corner(from) * m_cube, b = corner(from | side) * m_cube;
        if (onFloor)
          lines.draw(shadow(a), shadow(b), 3, black(0.25));
        else
          lines.draw(a, b, 2.5, side == 1 ? Pink : side == 2 ? Gold : Sky);
      }
}

}  // namespace kx::gallery
