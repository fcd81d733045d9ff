#pragma once
#include <functional>

#include "platform/views/Damage.h"
#include "platform/views/HostView.h"
#include "platform/views/Matrix.h"

namespace kx {

// What a window does with its views: paints them, finds the one under a finger, passes touches on. Pages don't need
// this.
class ViewBackend {
 public:
  // `part` is the area to paint, in the coordinates of the parent.
  static void paint(const ViewCore& view, Painter& painter, const Rect& part);
  // All that the view and those below it paint, in window points.
  static Rect reach(const ViewCore& view);
  // The areas of all views that asked for painting since the last call, in the coordinates of the parent.
  static Damage takeStale(ViewCore& view);
  // The areas that must be painted again since the last call, in the points of the screen.
  static Damage takeDamage(PageWindow& window);
  // From the view's own points to the window's; `inverse` of the matrix leads back.
  static Matrix toWindow(const ViewCore& view);
  static Matrix toParent(const ViewCore& view);
  static Rect common(const Rect& a, const Rect& b);

  // The view that takes a touch at this point of the parent; nothing when all views let it through.
  static HostView* takerAt(HostView& view, Point inParent);
  // Visits all views at this point, from the uppermost up to the window, with or without handlers; stops when `visit`
  // returns true.
  static bool visitAt(HostView& view, Point inParent, const std::function<bool(HostView&)>& visit);

  // The uppermost view that handles the back key: one with a handler, or the field in which the user writes.
  static HostView* backTakerIn(HostView& view, const HostView* writes = nullptr);

  static const ViewCore::Handlers* handlersOf(const HostView& view) { return view.m_handlers.get(); }
  static bool isAir(const HostView& view);
  static bool hears(const HostView& view);        // handles a touch, and doesn't only swallow it
  static bool hearsTaps(const HostView& view);    // and doesn't only scroll
  static bool isGround(const HostView& view);     // of a card: it takes the taps beside it, or the back key
  static bool hearsWithin(const HostView& view);  // this view or one below it

  static void makeRoot(HostView& root, PageWindow* window) { root.m_window = window; }
  static void insertAt(HostView& parent, Ref<HostView> child, int position) {
    parent.insertAt(std::move(child), position);
  }
  static void layOut(HostView& root, Size size);
  // What `ask` finds when the view is placed otherwise.
  static Size sizeIf(ViewCore& view, const ViewCore::Placing& placing, Size (ViewCore::*ask)(Size room), Size room);
  // The size of a view that fits its content, when it takes the whole width of this room.
  static Size sizeAcross(HostView& view, Size room);
  static bool isStale(const HostView& view) { return view.m_layoutStale; }
  static void arrange(HostView& view) { view.arrange(); }

  static void touched(HostView& view, const Touch& touch) { view.touched(touch); }
  static bool pressed(HostView& view) { return view.pressed(); }
  static bool wantsDrag(const HostView& view, Point moved) { return view.wantsDrag(moved); }
  static void dragged(HostView& view, const Touch& touch) { view.dragged(touch); }
  static bool wheeled(HostView& view, Point delta) { return view.wheeled(delta); }
  static TextTarget* textTarget(HostView& view) { return view.textTarget(); }
  static void focusChanged(HostView& view, bool focused) { view.focusChanged(focused); }
  static void appearanceChanged(HostView& view);
  static void silence(HostView& view);  // all handlers of it and of those below it
  // Takes apart the views of a page that has gone, so that a reference to one view keeps no others alive.
  static void end(HostView& view);

 private:
  static void paintInside(const ViewCore& view, Painter& painter, const Rect& part);
  static void paintOwn(const ViewCore& view, Painter& painter, const Rect& box);
  static Rect boxOf(const ViewCore& view);
  static Rect ownReach(const ViewCore& view);
  static Rect wholeReach(const ViewCore& view);
  static Rect outOf(const ViewCore& view, Rect inside);
  static void forgetStale(ViewCore& view);
  static Matrix insideToParent(const ViewCore& view);
};

}  // namespace kx
