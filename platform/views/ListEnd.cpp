/*
 * Shows either a ring, in part or turning without end, or a few centered words. The public calls
 * all go through the private `show`, which sets ring, text and turning flag together, so that
 * words empty the ring and a ring clears the words. The rotation needs a page to run on, so it
 * starts in `attached` and is cleared in `detached`.
 */
#include "platform/views/ListEnd.h"

#include <utility>

#include "platform/PageHost.h"
#include "platform/views/HostAnimation.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"
#include "platform/views/Painter.h"

namespace kx {
namespace {

const Color Quiet = Color::pair({150, 150, 158}, {130, 130, 138});
constexpr double Side = 20, Thickness = 2, WholeRing = 300, SecondsATurn = 0.9;

}  // namespace

class ListEnd::Ring : public Chained<Ring, HostView> {
 public:
  void part(double part) {
    if (std::exchange(m_part, part) != part) redraw();
  }

 protected:
  void drawContent(Painter& painter, Rect box) const override {
    // The radius is (20 - 2) / 2 = 9, so the outer edge of the stroke just touches the box.
    if (m_part > 0)
      painter.stroke(Path().arc(box.center(), (Side - Thickness) / 2, -90, WholeRing * m_part), Thickness, Quiet);
  }

 private:
  double m_part = 0;
};

ListEnd::ListEnd() {
  m_ring = add<Ring>().size(Side, Side).center();
  m_words = add<HostLabel>().font(12).color(Quiet).align(Align::Center).lines(0).center();
}

ListEnd::~ListEnd() = default;

void ListEnd::show(double part) { show(part, false, ""); }
void ListEnd::turn() { show(1, true, ""); }
void ListEnd::say(std::string_view words) { show(0, false, words); }

void ListEnd::show(double part, bool turns, std::string_view words) {
  m_ring->part(part);
  m_words->text(words);
  // A second `turn` stops here and leaves the running rotation alone, which would otherwise jump
  // back to its start.
  if (std::exchange(m_turns, turns) == turns) return;
  clearAnimations(*m_ring);
  m_ring->rotate(0);
  // Without a window nothing can run yet; `attached` then finds `m_turns` already set.
  if (window()) attached();
}

void ListEnd::attached() {
  if (!m_turns) return;
  window()
      ->page()
      .animate(*m_ring)
      .rotate(0, 360)
      .seconds(SecondsATurn)
      .curve(Curve::Linear)
      .times(HostAnimation::Forever)
      .start();
}

void ListEnd::detached() { clearAnimations(*m_ring); }

}  // namespace kx
