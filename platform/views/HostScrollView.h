#pragma once
#include <array>
#include <functional>
#include <utility>

#include "platform/time/Lifetime.h"
#include "platform/time/Listeners.h"
#include "platform/views/HostView.h"
#include "platform/views/ScrollDrag.h"

namespace kx {

class SharedScroll;

// The part of scrolling views without their setters. All lengths are points along the axis.
class ScrollCore : public HostView {
 public:
  ScrollCore();
  ~ScrollCore() override;

  // How far the content has moved up. 0 shows its start; less while it is pulled down, or by the start's inset.
  double offset() const { return m_offset; }
  // The least and greatest offset at rest. A list that has not measured its last row yet estimates the second.
  virtual double firstOffset() const;
  virtual double lastOffset() const;
  bool isAtStart(double slack = 0.5) const { return offset() <= firstOffset() + slack; }
  bool isAtEnd(double slack = 0.5) const { return offset() >= lastOffset() - slack; }

  // Goes no further than the ends, also if this turn has changed them.
  void scrollTo(double offset, bool animated = false);
  void scrollToStart(bool animated = false) { scrollTo(-Unlimited, animated); }
  void scrollToEnd(bool animated = false) { scrollTo(Unlimited, animated); }
  void stopScrolling();
  bool stopGlide();  // true: one could see it glide
  bool isDragged() const { return m_drag.phase() == ScrollDrag::Held; }
  bool isScrolling() const {
    return m_drag.phase() != ScrollDrag::Resting;
  }  // dragged, gliding or on its way to a place

  // One step of a mouse wheel or of two fingers on a pad; positive moves towards the end. True: it moved.
  bool wheel(Point delta);

 protected:
  struct Options {
    Insets inset;
    bool across = false;
    bool enabled = true;
    bool bounces = true;
    bool indicator = true;
  };
  Options m_scroll;
  void setOptions(const Options& options);

  enum Report : std::uint8_t { Moved, DragBegun, DragEnded, Rested };
  void hear(Report report, const LifeSign& owner, std::function<void(double)> handler);

  // ---- For lists
  double along(Size size) const { return m_scroll.across ? size.width : size.height; }
  double along(Point point) const { return m_scroll.across ? point.x : point.y; }
  double before(const Insets& room) const { return m_scroll.across ? room.left : room.top; }
  double after(const Insets& room) const { return m_scroll.across ? room.right : room.bottom; }
  virtual double contentLength() const { return m_length; }  // with its padding
  virtual bool canGo(double way) const;                      // without stretching
  virtual void grabbed() {}                                  // a finger or a wheel begins to move it
  virtual void released() {}   // a finger has left it; called before it returns or glides on
  void moveTo(double offset);  // also beyond an end
  void shiftPlace(double by);  // for content that grows before the window: nothing moves on the screen
  // The goal is asked again until it is reached, as rows may move on the way.
  void go(std::function<double()> goal, bool animated);
  bool jump();  // true: it had to jump, and stands as close as is known

  Size measureContent(Size most) override;
  void placeChildren(Rect box) override;
  void drawAbove(Painter& painter, Rect box) const override;
  Point contentShift() const override;
  void arrange() override;
  void attached() override { arrangeSoon(); }
  void detached() override;
  void silenced() override;

  bool catchesTouches() const override { return m_scroll.enabled; }
  bool hearsTaps() const override { return false; }
  bool pressed() override;
  bool wantsDrag(Point moved) const override;
  void dragged(const Touch& touch) override;
  bool wheeled(Point delta) override { return wheel(delta); }

 private:
  double now() const;
  double clamped(double offset) const;
  double moveWithin(double way);
  void follow(double way);
  void hold(double finger);
  void letGo();
  void goOn();
  void rest();
  void frame(double now);
  void tell(Report report);
  void tellMoved();
  SharedScroll* header() const;
  Size reach(Size room) const;

  double m_offset = 0;
  double m_told = 0;  // the offset that listeners know
  double m_length = 0;
  std::function<double()> m_goal;
  double m_target = 0;  // the offset to which `scrollTo` goes
  double m_lastFrame = 0;
  bool m_jumps = false;     // to the goal, when the layout is known
  bool m_rested = false;    // listeners have not been told yet
  bool m_showsBar = false;  // also a moment after it came to rest
  ScrollDrag m_drag;
  std::array<Listeners<double>, 4> m_heard;
  Lifetime m_frames, m_bar, m_wheel;
};

// The setters of all views that scroll.
template <class Self, class Base>
class ChainedScroll : public Chained<Self, Base> {
 public:
  Self& across(bool horizontal = true) { return change(&Options::across, horizontal); }  // downwards unless told
  Self& scrollEnabled(bool enabled = true) {
    return change(&Options::enabled, enabled);
  }  // for the finger and the wheel; code always can
  Self& bounce(bool bounces = true) { return change(&Options::bounces, bounces); }  // on by default
  Self& indicator(bool shown = true) {
    return change(&Options::indicator, shown);
  }  // the thin bar while it moves; on by default
  Self& contentInset(Insets room) {
    return change(&Options::inset, room);
  }  // free room around the content, scrolled with it

  // Any number may listen, each as long as its owner lives.
  // onScroll: at every change of the offset, by a finger or by code.
  // onScrollEnd: when it rests after a drag, a glide or an animated scrollTo.
  Self& onScroll(const LifeSign& owner, std::function<void(double offset)> handler) {
    this->hear(ScrollCore::Moved, owner, std::move(handler));
    return self();
  }
  Self& onDragBegin(const LifeSign& owner, std::function<void()> handler) {
    return on(ScrollCore::DragBegun, owner, std::move(handler));
  }
  Self& onDragEnd(const LifeSign& owner, std::function<void()> handler) {
    return on(ScrollCore::DragEnded, owner, std::move(handler));
  }
  Self& onScrollEnd(const LifeSign& owner, std::function<void()> handler) {
    return on(ScrollCore::Rested, owner, std::move(handler));
  }

 private:
  using Options = ScrollCore::Options;
  Self& self() { return static_cast<Self&>(*this); }
  template <class T>
  Self& change(T Options::*option, T value) {
    Options changed = this->m_scroll;
    changed.*option = value;
    this->setOptions(changed);
    return self();
  }
  Self& on(ScrollCore::Report report, const LifeSign& owner, std::function<void()> handler) {
    this->hear(report, owner, [handler = std::move(handler)](double) { handler(); });
    return self();
  }
};

// Content larger than its window. Its children lie in a plain container that is as long as they need.
class HostScrollView : public ChainedScroll<HostScrollView, ScrollCore> {};

}  // namespace kx
