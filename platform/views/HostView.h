#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/Geometry.h"
#include "platform/views/Ref.h"

namespace kx {

class Animator;
class HostView;
class PageWindow;
class Painter;
class TextTarget;
class ViewBackend;

struct Touch {
  enum Phase : std::uint8_t { Begin, Move, End, Cancel };
  Phase phase = Begin;
  Point at;      // inside the view
  Point screen;  // inside the window
};

struct Gradient {
  enum Direction : std::uint8_t { LeftToRight, TopToBottom, TopLeftToBottomRight };
  std::vector<Color> colors;
  Direction direction = LeftToRight;
  friend bool operator==(const Gradient&, const Gradient&) = default;
};

struct Shadow {
  Color color = black(0.3);
  Point offset;
  double blur = 4;
};

struct Corners {
  enum : std::uint8_t {
    TopLeft = 1,
    TopRight = 2,
    BottomRight = 4,
    BottomLeft = 8,
    Top = 3,
    Bottom = 12,
    Left = 9,
    Right = 6,
    All = 15
  };
  double radius = 0;
  std::uint8_t which = All;
};

// The part of a view without its setters: its place in the tree, its layout, touch and painting. Setters live in
// `Chained`, so that each returns the type that it was called on.
class ViewCore : public Counted {
 public:
  ViewCore();
  ~ViewCore() override;

  // A view owns its callbacks: `page.after(1, bubble, [&bubble] { bubble.removeFromParent(); })`. They end when the
  // view is silenced, its page has gone or its last reference goes.
  operator LifeSign() const;

  // ---- The tree. A parent holds its children; the last child is on top, position 0 at the bottom.
  template <class T = HostView, class... Args>
  T& add(Args&&... args) {
    Ref<T> child = makeRef<T>(std::forward<Args>(args)...);
    T& view = *child;
    insert(std::move(child));
    return view;
  }
  void insert(Ref<HostView> child, int position = -1);
  void removeFromParent();
  void removeAll();
  void bringToFront();
  void sendToBack();
  HostView* parent() const { return m_parent; }
  const std::vector<Ref<HostView>>& children() const { return m_children; }
  PageWindow* window() const;
  bool isInside(const HostView& ancestor) const;

  // ---- Results of the last layout. Sizes that depend on other views are 0 until the end of the turn in which the view
  // reached the window; fixed sizes read back at once.
  Rect frame() const;
  Size size() const { return frame().size(); }
  // Through every shift, turn and scale, as painted.
  Point toWindow(Point inside = {}) const;
  Point fromWindow(Point inWindow) const;
  Rect frameInWindow() const;
  // The size of the content alone within the given width.
  Size naturalSize(double maxWidth = Unlimited);
  double naturalWidth() { return naturalSize().width; }
  // Lays out this subtree now; for tests, and for code that must measure within its turn.
  void layoutNow();

  // ---- Changed by animations; no effect on the layout.
  struct Motion {
    Point shift;
    Point scale{1, 1};
    double degrees = 0;
    double flipDegrees = 0;  // about the vertical axis
    Point anchor{0.5, 0.5};  // as a part of the size
    double alpha = 1;
  };
  const Motion& motion() const;
  bool isHidden() const { return m_hidden; }
  bool isGone() const { return m_gone; }
  bool isEnabled() const { return m_enabled; }
  bool isHeld() const;  // a finger is on it, or on something inside

  static constexpr double Unlimited = 1e9;

 protected:
  // ---- For new kinds of views.
  // The size of the content, without padding, when it may be at most so large.
  virtual Size measureContent(Size most);
  // Gives every child its frame; `box` is the own size less padding.
  virtual void placeChildren(Rect box);
  // Paints the own content between background and children. It may only paint, and change nothing.
  virtual void drawContent(Painter& painter, Rect box) const;
  // Paints above the children, such as a scroll bar.
  virtual void drawAbove(Painter& painter, Rect box) const;
  // Scrolled content: children are painted and touched shifted by this much.
  virtual Point contentShift() const { return {}; }
  virtual void attached() {}   // reached a window
  virtual void detached() {}   // left it
  virtual void silenced() {}   // its handlers were dropped: it must drop all other callbacks too
  virtual void pageEnded() {}  // its page has gone: it must release what it keeps besides its children

  // Views that make children by their own size (lists, pagers) call `arrangeSoon` and make them in `arrange`: after a
  // layout, before painting. It may do anything; the layout then runs again.
  void arrangeSoon();
  virtual void arrange() {}

  // ---- Views that scroll. Points are those of the view itself.
  // True: takes touches that no view inside it wants, although it has no handler.
  virtual bool catchesTouches() const { return false; }
  // True: a tap on it does something, also without a handler. On views that only scroll it does nothing.
  virtual bool hearsTaps() const { return catchesTouches(); }
  // Called for every phase of a touch that it has taken, besides the handlers that its page gave it.
  virtual void touched(const Touch& touch) {}
  // A finger landed inside, whichever view takes the touch. True: that stopped a movement, and the touch has no other
  // effect.
  virtual bool pressed() { return false; }
  // The finger has moved `DragSlop` points. The touched view and those above it are asked from the inside out; the
  // first that wants the drag takes the touch over, and the touched view gets a Cancel.
  virtual bool wantsDrag(Point moved) const { return false; }
  virtual void dragged(const Touch& touch) {}  // Begin where the finger landed, then all the rest
  // One step of a mouse wheel. Views are asked from the inside out until one moves.
  virtual bool wheeled(Point delta) { return false; }
  // Text fields give the object into which the keyboard writes.
  virtual TextTarget* textTarget() { return nullptr; }
  virtual void focusChanged(bool focused) {}
  virtual void appearanceChanged() {}  // light or dark: colours follow by themselves, pictures must be found anew

  void layoutChanged();  // the size or place of this view or its content may have changed
  void redraw();         // only its look, or that of its children, has changed

  // ---- For views with a layout of their own. The size that a child takes within this room, without margins; then its
  // place.
  static Size sizeOf(HostView& child, Size room);
  static void place(HostView& child, Rect frame);
  // Where a child of that size stands in a box, by its gravity and margins.
  Rect placeIn(const Rect& box, const HostView& child, Size size) const;
  static const Insets& marginOf(const HostView& child) { return placingOf(child).margin; }

  enum Edge : std::uint8_t { LeftEdge = 1, TopEdge = 2, RightEdge = 4, BottomEdge = 8 };
  struct Placing {
    Dim width = Dim::wrap(), height = Dim::wrap();
    bool widthSet = false, heightSet = false;
    std::uint8_t bound = 0;  // Edges. Two opposite ones stretch a view that has no size of its own.
    bool placed = false;     // at `frame`, whatever else is set
    Gravity own, ofChildren;
    Insets margin, padding;
    Size least, most{Unlimited, Unlimited};
    double weight = 0;
    int priority = 0;
    Rect frame;

    bool matchesWidth() const {
      return widthSet ? width.isMatch() : (bound & (LeftEdge | RightEdge)) == (LeftEdge | RightEdge);
    }
    bool matchesHeight() const {
      return heightSet ? height.isMatch() : (bound & (TopEdge | BottomEdge)) == (TopEdge | BottomEdge);
    }
    bool wrapsWidth() const { return !placed && !width.isFixed() && !matchesWidth(); }
    bool wrapsHeight() const { return !placed && !height.isFixed() && !matchesHeight(); }
  };
  struct Look {
    Color background;
    Gradient gradient;
    Corners corners;
    double borderWidth = 0;
    Color borderColor;
    std::optional<Shadow> shadow;
  };
  struct Handlers {
    std::function<void()> tap, longPress, back;
    std::function<void(const Touch&)> touch;
    bool keepsTouch = false;
  };
  const Placing& placing() const { return m_placing; }
  Placing& changePlacing();
  static const Placing& placingOf(const HostView& view);
  const Look& look() const;
  Look& changeLook();
  Handlers& handlers();
  Motion& moving();

  // The last place that a new child may take; a window keeps its dialogs above all others.
  virtual int topPosition() const { return int(m_children.size()); }

 private:
  template <class Self, class Base>
  friend class Chained;
  friend class Animator;
  friend class ViewBackend;  // what a window does with its views

  void insertAt(Ref<HostView> child, int position);
  Size sizeWithin(Size room);
  Size measured(Size most);
  bool turned() const;
  void attach(PageWindow* window);
  void hide(bool hidden);
  void leave(bool gone);

  std::vector<Ref<HostView>> m_children;
  HostView* m_parent = nullptr;
  PageWindow* m_window = nullptr;
  Placing m_placing;
  Rect m_frame;
  std::unique_ptr<Look> m_look;
  std::unique_ptr<Motion> m_motion;
  std::unique_ptr<Handlers> m_handlers;
  mutable std::unique_ptr<Lifetime> m_life;  // made when first asked for
  // The movements of this view. `silence` ends them through `Animator::drop(view)`, view by view.
  std::shared_ptr<void> m_moves;

  mutable std::optional<Rect> m_reach;  // the area that it and all below it paint; none while stale
  Size m_askedFor, m_answer;            // the last measurement, while `m_isMeasured`
  bool m_isMeasured = false;
  bool m_layoutStale = true;  // a view in here must be placed again
  bool m_lookStale = false;   // its window knows that it must be painted again
  bool m_belowStale = false;  // a view below it must be painted again
  bool m_hidden = false;
  bool m_gone = false;
  bool m_enabled = true;
  bool m_touchable = true;
  bool m_swallows = false;
  bool m_clips = false;
};

// The setters, in any order: `row.add<HostLabel>().top(7).text("0").centerX().font(10)`. Each kind of view
// derives from `Chained<ItsOwnName, HostView>`.
template <class Self, class Base>
class Chained : public Base {
 public:
  using Base::Base;
  using Base::size;  // as it was laid out

  // ---- Size
  Self& width(Dim width);
  Self& height(Dim height);
  Self& size(Dim width, Dim height);
  Self& fill() { return size(Dim::match(), Dim::match()); }
  Self& wrap() { return size(Dim::wrap(), Dim::wrap()); }
  Self& minWidth(double points);
  Self& minHeight(double points);
  Self& maxWidth(double points);
  Self& maxHeight(double points);
  Self& weight(double share);    // of the room left in a HostLinearLayout
  Self& priority(int priority);  // measured before those of lower priority

  // ---- Place. `left`, `top`, `right`, `bottom` bind the view to that edge at that distance.
  Self& left(double distance);
  Self& top(double distance);
  Self& right(double distance);
  Self& bottom(double distance);
  Self& centerX(double shift = 0);
  Self& centerY(double shift = 0);
  Self& center() { return centerX().centerY(); }
  Self& gravity(Gravity own);
  // Margins alone, without binding to an edge; they may be negative.
  Self& margin(Insets around);
  Self& marginLeft(double distance);
  Self& marginTop(double distance);
  Self& marginRight(double distance);
  Self& marginBottom(double distance);
  Self& padding(Insets inside);
  Self& contentGravity(Gravity ofChildren);
  // An absolute place in the parent; wins until a size, margin or gravity is set again.
  Self& placeAt(Rect frame);

  // ---- Look
  Self& background(Color color);
  Self& background(Gradient gradient);
  Self& corner(double radius, std::uint8_t which = Corners::All);
  Self& border(double width, Color color);
  Self& shadow(Shadow shadow);
  Self& clip(bool clips = true);  // children too; a corner alone clips only the view's own background and picture
  Self& alpha(double alpha);
  Self& hidden(bool hidden = true);  // keeps its room
  Self& gone(bool gone = true);      // gives it up; independent of `hidden`
  Self& shift(Point by);
  Self& scale(double both) { return scale(both, both); }
  Self& scale(double x, double y);
  Self& rotate(double degrees);
  Self& anchor(double x, double y);

  // ---- Touch. A view without a handler lets touches through to what lies below.
  Self& onTap(std::function<void()> handler);        // called as a copy, like all below: its captures outlive the view
  Self& onLongPress(std::function<void()> handler);  // after 0.5 s; no tap follows
  // All phases of a touch that begins here. With `keep` no scrolling view above can take the touch over.
  Self& onTouch(std::function<void(const Touch&)> handler, bool keep = false);
  Self& onBack(std::function<void()> handler);   // the back key, unless a view above handles it
  Self& onLeave(std::function<void()> handler);  // for the ground behind a card: a tap beside the card, or the back key
  Self& touchable(bool touchable);               // false: touches pass through this view and all below it
  Self& enabled(bool enabled);                   // false: taps on this view and all below it do nothing
  Self& swallow(bool swallows = true);           // taps end here without effect

 private:
  Self& self() { return static_cast<Self&>(*this); }
};

// A plain container: children overlap, each at its own place.
class HostView : public Chained<HostView, ViewCore> {};

// A view that belongs to a component. When the component ends, the view leaves its parent and all handlers in it are
// dropped, so that no tap reaches an object that has gone.
template <class T = HostView>
class Owned {
 public:
  Owned() = default;
  Owned(T& view) : m_view(&view) {}
  Owned(Ref<T> view) : m_view(std::move(view)) {}
  Owned(Owned&& other) noexcept = default;
  Owned& operator=(Owned&& other) noexcept {
    if (this != &other) {
      end();
      m_view = std::move(other.m_view);
    }
    return *this;
  }
  ~Owned() { end(); }
  T* operator->() const { return m_view.get(); }
  T& operator*() const { return *m_view; }
  T* get() const { return m_view.get(); }
  explicit operator bool() const { return bool(m_view); }
  void reset() { end(); }

 private:
  void end() {
    if (m_view) silence(*m_view);
    m_view = {};
  }
  Ref<T> m_view;
};

// Takes a view out of the tree and drops the handlers and animations of all below it.
void silence(HostView& view);

}  // namespace kx

#include "platform/views/HostViewSetters.h"
